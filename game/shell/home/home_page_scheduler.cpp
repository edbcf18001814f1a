/*
 * Decides what happens next on the home page, one thing at a time. DealPopup starts Deal, which
 * goes by rank: a waiting story first, then the first feature that has an offer, and last the
 * automatic start of a level. Whatever is chosen ends the round, and the popup's closing begins
 * another.
 */
#include <algorithm>

#include "engine/input/pointer.h"
#include "engine/scene/game_time.h"
#include "game/shell/home/home_page.h"

namespace Game {

std::vector<HomeFeature*> HomePage::Features() const {
    auto features = GetNode().GetAllInChildren<HomeFeature>();
    // Features with the same turn keep the order in which they were found.
    std::ranges::stable_sort(features, {}, &HomeFeature::Turn);
    return features;
}

void HomePage::Reconsider() {
    RenewFeatures();
    DealPopup(0);
}

void HomePage::DealPopup(float delay) {
    // The marker still stands on a reward. Asking for Ended keeps a second routine from moving it
    // at the same time.
    if (_CheckLevelMap && levelMapCheck.Ended()) levelMapCheck = StartCoroutine(CheckLevelMap(), true);
    if (_DealPopupExecutable) StartCoroutine(Deal(delay));
}

Routine HomePage::Deal(float delay) {
    if (PopupManager::Instance().HasActivePopup()) co_return;
    if (delay > 0) co_await Pause(delay);
    // Whoever has gone on to play meanwhile is left alone.
    if (PopupManager::Instance().HasActivePopup() || !IsActive || IsClosing() || !_DealPopupExecutable)
        co_return;
    if (_StoryContext) {
        // Emptied before it is told, so the story isn't told twice and one that arrives meanwhile
        // is kept.
        DealStoryAbout(*std::exchange(_StoryContext, std::nullopt));
        co_return;
    }
    UISetInteractable(true);
    if (OfferSomething()) co_return;
    // Leaves a second before the automatic start; CheckStartPopup then looks again whether the
    // page is still free.
    co_await Pause(1);
    CheckStartPopup(false);
}

// Who is in a hurry doesn't wait. Nothing comes between a finger and what it touches.
Routine HomePage::Pause(float seconds) const {
    const double end = GameTime::Now() + seconds;
    const auto over = [this, end] {
        return !Pointer::Instance().IsDown() && (_InHurry || GameTime::Now() >= end);
    };
    // A delay of 0 still waits for the finger to be lifted.
    co_await Until(over);
}

bool HomePage::OfferSomething() {
    bool hasOffer = false;
    for (HomeFeature* feature : Features()) {
        Guard(Id(), [&] { hasOffer = feature->Offer(); });
        if (hasOffer) break;
    }
    return hasOffer;
}

void HomePage::Play() {
    CheckStartPopup(true);
}

void HomePage::CheckStartPopup(bool igoreCheck) {
    // Play passes true and needs no _AutoBegin, but an inactive page or an open popup stops it
    // too.
    if (!(igoreCheck || _AutoBegin) || !IsActive || PopupManager::Instance().HasActivePopup()) return;
    _AutoBegin = false;
    playButton->InvokeClick();
}

}  // namespace Game
