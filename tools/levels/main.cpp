/*
 * Runs the level tool from the command line: it builds levels from the plan, plays the stored
 * ones, or draws their boards. Building and checking both go through ForEachPlan, which works on
 * several threads and prints one line per level in the order of the plan. A level that fails puts
 * its error in place of its line and doesn't stop the others. The exit code is 0 for success, 1
 * for a failure and 2 for wrong arguments.
 */
#include <iostream>

#include "engine/platform/paths.h"
#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"
#include "tools/common/fingerprint.h"
#include "tools/common/workers.h"
#include "tools/levels/laws.h"
#include "tools/levels/sheet.h"
#include "tools/levels/tables.h"
#include "tools/levels/trial.h"

using namespace Game;
using namespace Tools;

namespace {

constexpr const char* Usage =
    "levels build RESOURCES [FIRST LAST]   makes the levels of the plan, or only some of them, and prints "
    "how they play\n"
    "levels check RESOURCES [GAMES]        plays all levels and prints how often they are won\n"
    "levels sheet RESOURCES PNG            draws all boards\n";

std::string Report(const LevelPlan& plan, const DesignedLevel& level, const Trial& trial) {
    const auto percent = [](float rate) { return Fmt("{0:F0}", rate * 100); };
    std::string kinds;
    for (const auto& [kind, count] : plan.kinds) kinds += Fmt(" {0} {1}", EnumName(kind), count);
    // The columns must keep the order of ReportHead. The hand is the stock plus the one waste
    // card, and the intended rate gets a decimal, unlike the others.
    return Fmt("{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}\t{7}\t{8}\t{9}\t{10}", plan.number,
               level.layout.DesktopNodeCount, level.layout.StockNodeCount + 1, percent(plan.winRate),
               percent(trial.ordinary.Rate()), percent(trial.close.Rate()), percent(trial.careful.Rate()),
               percent(trial.careless.Rate()), Fmt("{0:F1}", trial.intended.Rate() * 100), plan.name, kinds);
}
constexpr const char* ReportHead =
    "level\tdesk\thand\tplan\tordinary\tclose\tcareful\tcareless\tintended\tname\tkinds\n";

// Runs `work` for every plan on several threads and prints its answers in order.
template <class Work>
bool ForEachPlan(const std::vector<LevelPlan>& plans, Work work) {
    // Sized beforehand, so every thread writes to an element of its own and needs no lock.
    // Printing starts when all the work is done.
    std::vector<std::string> answers(plans.size());
    const auto failures = Tools::ForEachIndex(plans.size(), [&](size_t i) { answers[i] = work(plans[i]); });
    std::cout << ReportHead;
    bool done = true;
    for (size_t i = 0; i < plans.size(); ++i) {
        const std::string& line = failures[i].empty() ? answers[i] : failures[i];
        // An empty answer prints nothing; Build gives one for levels outside the wanted range.
        if (!line.empty()) std::cout << line << "\n";
        done = done && failures[i].empty();
    }
    return done;
}

void RequireLaws(const DesignedLevel& level) {
    // Only the first broken law is shown, as the exception carries a single message.
    if (const auto broken = BrokenLaws(level); !broken.empty()) throw std::runtime_error(broken.front());
}

int Build(const std::filesystem::path& resources, int first, int last) {
    const auto plans = ReadPlan(resources / "level_plan.txt");
    const auto routes = MakeRoutes();
    const bool done = ForEachPlan(plans, [&](const LevelPlan& plan) -> std::string {
        if (plan.number < first || plan.number > last) return "";
        const auto streaks = StreaksOf(plan.number, resources);
        const DesignedLevel level = Design(plan, {routes, streaks});
        // Comes before writing, so a level that breaks a law never replaces the stored one.
        RequireLaws(level);
        WriteLevel(level, resources);
        return Report(plan, level, TryLevel(level, streaks, 10));
    });
    // Levels that succeeded are already written by now, but the routes and the configuration stay
    // as they were if any level failed.
    if (!done) return 1;
    WriteRoutes(routes, resources);
    // Reads back every level of the plan, also those not built this time, because the
    // configuration is updated for the whole plan. Building a range therefore needs the other
    // levels to be stored already.
    std::vector<DesignedLevel> levels;
    for (const LevelPlan& plan : plans) levels.push_back(ReadLevel(plan.number, resources));
    UpdateLevelConf(plans, levels, resources);
    return 0;
}

int Check(const std::filesystem::path& resources, int rounds) {
    // ForEachPlan answers true for success, so the negation gives exit code 0.
    return !ForEachPlan(ReadPlan(resources / "level_plan.txt"), [&](const LevelPlan& plan) {
        const DesignedLevel level = ReadLevel(plan.number, resources);
        RequireLaws(level);
        return Report(plan, level, TryLevel(level, StreaksOf(plan.number, resources), rounds));
    });
}

int DrawBoards(const std::filesystem::path& resources, const std::string& output) {
    std::vector<Board> boards;
    for (const LevelPlan& plan : ReadPlan(resources / "level_plan.txt")) {
        const DesignedLevel level = ReadLevel(plan.number, resources);
        // A fixed seed for each level deals the same cards, and so draws the same picture, on
        // every run.
        Random dice(1);
        ActiveLevel dealt = Deal(level.layout, level.templates[0], level.sequences[0], 0, dice);
        // The numbers are dealt in desk order, and a Larger card takes two. Common, Larger, Common
        // use numbers 0, then 1 and 2, then 3.
        size_t next = 0;
        for (const CardDataPtr& card : dealt.LevelData.GetDeskCards())
            if (GameEx::IsNumberCard(*card)) {
                card->Number = dealt.CardNumbers[next++];
                if (card->CardType == CardType::Larger) card->Number2 = dealt.CardNumbers[next++];
            }
        boards.push_back({Fmt("{0} {1}", plan.number, plan.name), dealt.LevelData});
    }
    DrawSheet(boards, 10, Paths::Resources() / "pictures", output);
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> args(arguments + 1, arguments + count);
    const auto number = [&](size_t index, int otherwise) {
        return index < args.size() ? ExtensionHelper::ToIntWithException(args[index]) : otherwise;
    };
    GameContext::Orientation = ScreenOrientation::Portrait;
    try {
        // Without a range all numbers from 1 to 9999 are built. A first number alone means from
        // there to the end: 5 builds level 5 and all after it.
        if (args.size() >= 2 && args[0] == "build") return Build(args[1], number(2, 1), number(3, 9999));
        if (args.size() >= 2 && args[0] == "check") return Check(args[1], number(2, 20));
        if (args.size() == 3 && args[0] == "sheet") return DrawBoards(args[1], args[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    std::cerr << Usage;
    return 2;
}
