#include <gtest/gtest.h>

#include <thread>

#include "engine/basics/random.h"
#include "framework/core/behaviour/source_item.h"
#include "framework/core/comm_utils.h"
#include "framework/core/name.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/cache_queue.h"
#include "framework/core/storage/security_number.h"

using namespace Pellam;

TEST(CacheQueue, ReleasesTheLeastRecentlyUsed) {
    std::string released;
    CacheQueue<std::string> cache(2, "Images", [&](ResourceType, std::string& image) { released += image; });
    cache.Enqueue("A", ResourceType::File, "a", "m");
    cache.Enqueue("B", ResourceType::File, "b");
    EXPECT_EQ(*cache.Get("a"), "A");
    EXPECT_EQ(cache.Get("x"), nullptr);
    cache.Enqueue("C", ResourceType::File, "c", "m");
    EXPECT_EQ(released, "B");
    EXPECT_FALSE(cache.Contain(ResourceType::Asset, "a"));
    cache.Release("m");
    EXPECT_EQ(released, "BCA") << "the newest first";
    cache.Enqueue("D", ResourceType::File, "d");
    cache.Remove("d");
    EXPECT_EQ(cache.Count(), 0u);
    EXPECT_EQ(released, "BCA");
}

TEST(SecurityNumber, ReadsBackWhatWasSet) {
    for (const int number : {0, 1, 46341, 1'000'003, 2147483646, 2147483647}) {
        EXPECT_EQ(SecurityNumberInt(number).Get(), number);
        EXPECT_NE(SecurityNumberInt(number).Number, number);
    }
    EXPECT_EQ(SecurityNumberInt(-5).Get(), 5);
    EXPECT_EQ(SecurityNumberLong(-1000).Get(), -1000);
    EXPECT_EQ(SecurityAlgorithm::Encryption(9, static_cast<AlgorithmType>(7)), 9);
}

TEST(Names, TablesAreWhole) {
    EXPECT_EQ(Name::Boys().size(), 1000u);
    EXPECT_EQ(Name::Girls().size(), 1000u);
    EXPECT_EQ(Name::Boys().front() + Name::Boys().back(), "NoahAntoine");
    EXPECT_EQ(Name::Girls().front() + Name::Girls().back(), "EmmaAlianna");
    EXPECT_FALSE(CommUtils::GenerateName().empty());
}

TEST(CommUtils, DifferentRandomNumbers) {
    const auto all = CommUtils::Random(0, 10, 10);
    EXPECT_EQ(all.size(), 10u);
    EXPECT_EQ(*all.rbegin(), 9);
    EXPECT_TRUE(CommUtils::Random(5, 5, 0).empty());
    EXPECT_THROW(CommUtils::Random(0, 3, 4), std::invalid_argument);
}

TEST(SingleInstance, IsMadeOnceAlsoWhenThreadsRace) {
    static std::atomic<int> made = 0;
    struct Manager : SingleInstanceBase<Manager> {
        Manager() {
            if (++made == 1) throw std::runtime_error("first try fails");
        }
    };
    EXPECT_THROW(Manager::Instance(), std::runtime_error);
    std::vector<std::thread> threads;
    for (int i = 0; i < 8; ++i) threads.emplace_back([] { Manager::Instance(); });
    for (auto& thread : threads) thread.join();
    EXPECT_EQ(made, 2);
}

TEST(AotSafe, WalksListsOfUnknownType) {
    int sum = 0;
    const auto add = [&](int number) { sum += number; };
    AotSafe::ForEach<int>(Args{1, 2, 3}, add);
    AotSafe::ForEach<int>({}, add);
    EXPECT_EQ(sum, 6);
    EXPECT_THROW(AotSafe::ForEach<int>(std::string("1,2"), add), std::invalid_argument);
}
