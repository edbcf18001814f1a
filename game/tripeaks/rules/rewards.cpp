/*
 * Works out coins, gems and stars by plain arithmetic; no state is kept, and chance enters only
 * through the dice passed in.
 */
#include "game/tripeaks/rules/rewards.h"

#include <algorithm>

namespace Game::Rules {

std::vector<int> SpreadCoins(int coins, int cards, Random& dice) {
    constexpr int smallestHeap = 10;
    std::vector<int> heaps;
    for (int left = cards; left > 0; --left) {
        // The last card takes the rest, so nothing is lost: 25 coins on three cards may become 12,
        // 11, 2.
        const int heap = left == 1 ? coins : coins < smallestHeap ? 0 : dice.Between(smallestHeap, coins);
        heaps.push_back(heap);
        coins -= heap;
    }
    return heaps;
}

std::vector<int> SpreadTargets(int gems, int cards, Random& dice) {
    std::vector<int> heaps;
    for (int left = cards; left > 0; --left) {
        // The test for 0 avoids a draw between 1 and 0.
        const int heap = left == 1 || gems == 0 ? gems : dice.Between(1, gems);
        heaps.push_back(heap);
        gems -= heap;
    }
    return heaps;
}

int GemPicture(int gems, int pictures) {
    if (gems <= 3) return gems - 1;
    // 4 to 6 gems give picture 3, 7 to 12 give 4, up to the last picture.
    return std::min((gems + 5) / 6 + 2, pictures - 1);
}

std::array<int, 3> StarSteps(int deskCards) {
    constexpr int most = 150;
    // 40 cards give 26, 53 and 80.
    const int total = std::min(most, 2 * deskCards);
    return {total / 3, 2 * total / 3, total};
}

float StarMeter(int progress, const std::array<int, 3>& steps) {
    constexpr float third = 1 / 3.0f;
    int from = 0;
    float full = 0;
    for (const int step : steps) {
        // With those steps, progress 40 gives 1/3 + 1/3 * 14/27, about 0.51.
        if (progress < step)
            return full + third * static_cast<float>(progress - from) / static_cast<float>(step - from);
        from = step;
        full += third;
    }
    return 1;
}

int Stars(int progress, const std::array<int, 3>& steps) {
    return static_cast<int>(std::ranges::count_if(steps, [=](int step) { return progress >= step; }));
}

int RemainCardCoins(int fromTop, std::pair<int, int> startAndStep, bool isNumberCard) {
    const int coins = startAndStep.first + fromTop * startAndStep.second;
    return isNumberCard ? coins : 2 * coins;
}

}  // namespace Game::Rules
