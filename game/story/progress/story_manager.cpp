/*
 * Keeps the player's progress through the illustrated chapters, decides which chapter is the
 * present one and shows its picture. Progress maps each begun chapter to its unlocked pieces, or
 * to a flag once it is complete. Buying takes the stars and usually leaves the piece waiting until
 * `UnlockFragment` lets it appear, and `UnlockIllustration` moves on when none is missing.
 * Whenever progress is loaded or replaced, `Check` must run afterwards, since the present chapter
 * and its picture are derived from it. A waiting piece is saved along with the rest, so a paid
 * piece survives a restart.
 */
#include "game/story/progress/story_manager.h"

#include "engine/graphics/pictures.h"
#include "engine/scene/templates.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/game_data.h"

namespace Game {

namespace {

constexpr auto LogTag = "StoryManager";
constexpr auto DataKey = "Data", BoughtKey = "Bought";

bool Has(const std::vector<int>& ids, int id) {
    return std::ranges::find(ids, id) != ids.end();
}

// Looks through every chapter, as the id alone doesn't tell which one it belongs to. The pointer
// leads into the tables, and an unknown id gives null.
const IllustrationFragmentEntity* FindFragment(int fragmentId) {
    for (const auto& [id, illustration] : GameData::Instance().Illustrations)
        for (const IllustrationFragmentEntity& fragment : illustration.Fragments)
            if (fragment.FragmentId == fragmentId) return &fragment;
    return nullptr;
}

void SaveAndUpload() {
    UserInfoEx::UploadData(UserInfo::Instance(), false);
}

}  // namespace

void StoryManager::Initial(Node& container) {
    // After a failure this is still false, so a later call tries again.
    if (Initialized) return;
    try {
        RootContainer = container;
        // Loaded before `Check`, which would otherwise take the player for a new one and begin the
        // first chapter.
        LoadSaveData();
        SaveManager::Instance().Register(*this);
        Check();
        Initialized = true;
        Log::Info(LogTag, "故事及插画初始化完成");
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "初始化故事及插画", error);
    }
}

// ---- where the player is

const IllustrationEntity* StoryManager::CurrentIllustration() const {
    const auto& illustrations = GameData::Instance().Illustrations;
    const auto current = illustrations.find(_CurrentIllustrationId);
    return current == illustrations.end() ? nullptr : &current->second;
}

const std::vector<IllustrationTaskReward>& StoryManager::CurrentBoxes() const {
    // Returned by reference, so the empty list has to outlive the call.
    static const std::vector<IllustrationTaskReward> none;
    const auto& boxes = GameData::Instance().IllustrationTaskRewards;
    const auto current = boxes.find(_CurrentIllustrationId);
    return current == boxes.end() ? none : current->second;
}

bool StoryManager::IsComplete(int illustrationId) const {
    const auto entry = UnLockIllustrations.find(illustrationId);
    // The flag stands in the list in place of the piece ids, so a complete chapter needs no
    // others.
    return entry != UnLockIllustrations.end() && Has(entry->second, AllCompletedFlag);
}

// Ids that the tables don't know are kept, but count for nothing.
std::vector<int> StoryManager::GetUnlockFragments(int illustrationId) const {
    const auto& illustrations = GameData::Instance().Illustrations;
    const auto illustration = illustrations.find(illustrationId);
    const auto entry = UnLockIllustrations.find(illustrationId);
    std::vector<int> unlocked;
    if (illustration == illustrations.end() || entry == UnLockIllustrations.end()) return unlocked;
    // Goes by the table and so returns its order: pieces 11, 12 and 13 with 99 and 12 saved give
    // just 12. A complete chapter gives all three, and would include pieces added to the table
    // later.
    for (const IllustrationFragmentEntity& fragment : illustration->second.Fragments)
        if (IsComplete(illustrationId) || Has(entry->second, fragment.FragmentId))
            unlocked.push_back(fragment.FragmentId);
    return unlocked;
}

int StoryManager::GetCurrentIllurationUnlockFragmentCount() const {
    return static_cast<int>(GetUnlockFragments(_CurrentIllustrationId).size());
}

bool StoryManager::HasUnlock(int fragmentId) const {
    const IllustrationFragmentEntity* fragment = FindFragment(fragmentId);
    // A bought piece that is still waiting isn't in the progress and counts as locked here.
    return fragment && Has(GetUnlockFragments(fragment->IllustrationId), fragmentId);
}

const IllustrationFragmentEntity* StoryManager::NextFragment() const {
    const IllustrationEntity* illustration = CurrentIllustration();
    if (!illustration) return nullptr;
    // Pieces are bought in table order. One that is bought but still waiting remains the next,
    // which `BuyFragment` has to allow for.
    const auto next = std::ranges::find_if(
        illustration->Fragments, [this](const auto& fragment) { return !HasUnlock(fragment.FragmentId); });
    return next == illustration->Fragments.end() ? nullptr : &*next;
}

int StoryManager::GetCurrentFragmentTaskCost() const {
    const IllustrationFragmentEntity* next = NextFragment();
    // Tells "nothing left" from a piece that costs 0.
    return next ? next->Cost : -1;
}

int StoryManager::CountAffordable() const {
    const IllustrationEntity* illustration = CurrentIllustration();
    if (!illustration) return 0;
    int count = 0, stars = UserInfo::Instance().Score();
    for (const IllustrationFragmentEntity& fragment : illustration->Fragments) {
        if (HasUnlock(fragment.FragmentId)) continue;
        // Five stars against costs of 2, 2 and 3 leave 3, 1 and -2, so two pieces are counted.
        // Counting stops there even if a cheaper piece follows, because none can be skipped.
        stars -= fragment.Cost;
        if (stars < 0) break;
        ++count;
    }
    return count;
}

// ---- going on

bool StoryManager::BuyFragment(const IllustrationFragmentEntity& fragment) {
    UserInfo& user = UserInfo::Instance();
    const IllustrationFragmentEntity* next = NextFragment();
    // Only one piece may wait at a time. Without the first test a second click would pay for the
    // same piece again, as `NextFragment` still returns it.
    if (boughtFragment != 0 || !next || next->FragmentId != fragment.FragmentId) return false;
    if (user.Score() < fragment.Cost) return false;
    user.AddScore(-fragment.Cost);
    // The last piece leads to the next chapter at once, without a dialogue or a gift.
    const bool isLast = GetCurrentIllurationUnlockFragmentCount() + 1 ==
                        static_cast<int>(CurrentIllustration()->Fragments.size());
    // With 4 of 5 pieces unlocked, 4 + 1 equals 5 and this is the last. It goes straight into the
    // progress, so `NextFragment` becomes null and `LeftUnfinished` asks for the next chapter.
    if (isLast)
        UnLockIllustrations[fragment.IllustrationId].push_back(fragment.FragmentId);
    else
        boughtFragment = fragment.FragmentId;
    SaveAndUpload();
    return true;
}

void StoryManager::UnlockFragment(const IllustrationFragmentEntity& fragment) {
    Log::Debug(LogTag, "解锁碎片:{0},插画ID:{1}", fragment.FragmentId, fragment.IllustrationId);
    std::vector<int>& unlocked = UnLockIllustrations[fragment.IllustrationId];
    // The piece may be in the list already, and must not be entered twice.
    if (!Has(unlocked, fragment.FragmentId)) unlocked.push_back(fragment.FragmentId);
    if (ActiveItem) ActiveItem->UnlockFrament(fragment.FragmentId);
    SaveAndUpload();
}

void StoryManager::UnlockIllustration() {
    if (NextFragment()) return;  // a copy from the cloud came in between
    const auto& illustrations = GameData::Instance().Illustrations;
    const auto next = std::ranges::find_if(
        illustrations, [this](const auto& entry) { return !UnLockIllustrations.contains(entry.first); });
    if (next != illustrations.end()) {
        // Must come before the new chapter is entered, or that one would be marked complete too.
        for (auto& [id, fragments] : UnLockIllustrations) fragments = {AllCompletedFlag};
        // The index alone makes an empty list, which means begun with no piece unlocked.
        UnLockIllustrations[next->first];
        Log::Info(LogTag, "解锁插画:{0}", next->first);
    } else if (CurrentIllustration()) {
        // No chapter is left to begin. Marking this one complete lets `Check` find none open and
        // set `AllCompleted`.
        UnLockIllustrations[_CurrentIllustrationId] = {AllCompletedFlag};
        Log::Debug(LogTag, "将插画[{0}]状态置为全部已完成", _CurrentIllustrationId);
    }
    // `Check` calls back here only when no chapter is open and one is still new. The entry just
    // made, or the lack of new chapters, rules that out, so the two don't call each other
    // endlessly.
    Check();
    SaveAndUpload();
}

std::optional<StoryCompleteContext> StoryManager::LeftUnfinished() const {
    // Without its pieces, a damaged table's chapter can't go on.
    if (AllCompleted || !CurrentIllustration() || CurrentIllustration()->Fragments.empty())
        return std::nullopt;
    // A full chapter comes first: going on to the next one matters more than a piece still noted
    // as bought.
    if (!NextFragment()) return StoryCompleteContext{.Type = AdditionalType::UnlockIllustration};
    const IllustrationFragmentEntity* bought = FindFragment(boughtFragment);
    if (!bought) return std::nullopt;
    // The page is needed again if this piece opens repairs.
    return StoryCompleteContext{.Type = AdditionalType::UnlockFragment,
                                .Parmeter = *bought,
                                .NeedOpen = GameData::Instance().GetAssetTasks().contains(boughtFragment)};
}

// Finds the present chapter: the last one that was begun and isn't complete.
void StoryManager::Check() {
    const auto& illustrations = GameData::Instance().Illustrations;
    // Without tables nothing can be decided, and the present state is kept.
    if (illustrations.empty()) return;
    AllCompleted = false;
    _CurrentIllustrationId = -1;
    bool hasNew = false;
    for (const auto& [id, illustration] : illustrations) {
        hasNew = hasNew || !UnLockIllustrations.contains(id);
        // Later chapters overwrite earlier ones: with 1 complete and both 2 and 3 begun, 3 is the
        // present one.
        if (UnLockIllustrations.contains(id) && !IsComplete(id)) _CurrentIllustrationId = id;
    }
    // Happens for a new player and when the tables gain chapters after everything was complete.
    // `UnlockIllustration` runs `Check` again, which then shows the picture.
    if (_CurrentIllustrationId < 0 && hasNew) return UnlockIllustration();
    if (_CurrentIllustrationId < 0) {
        AllCompleted = true;
        // The last chapter stays the present one, so that its finished picture can still be shown.
        _CurrentIllustrationId = illustrations.rbegin()->first;
        Log::Debug(LogTag, "所有插画都已解锁全部碎片");
    }
    Log::Info(LogTag, "当前插画ID:{0}", _CurrentIllustrationId);
    Show(*CurrentIllustration());
}

// ---- the picture

void StoryManager::Show(const IllustrationEntity& illustration) {
    if (!RootContainer) return;
    const std::string path = Fmt("Story/{0}", illustration.IllustrationId);
    // Tested before anything is removed, so a missing picture leaves the former one in place.
    if (!Templates::Exists(path)) {
        Log::Error(LogTag, "找不到插画ID为[{0}]的对象", illustration.IllustrationId);
        return;
    }
    // Its sprite is reached through the item, so it is released before the item is destroyed.
    if (ActiveItem) ActiveItem->Release();
    RootContainer->DestroyChildren();
    ActiveItem = Templates::Create<StoryItem>(Templates::Load(path), *RootContainer);
    // These pieces were won earlier and appear without light or sound.
    ActiveItem->UnlockFraments(GetUnlockFragments(illustration.IllustrationId));
}

void StoryManager::ChangePage(bool isHomePage) {
    if (ActiveItem) ActiveItem->SetGameMode(!isHomePage);
}

const Sprite* StoryManager::GetChapterBtnSprite(int storyId) const {
    const Sprite* book = Pictures::Find(Fmt("Images/Story/Book{0}", storyId));
    if (!book) Log::Error(LogTag, "获取故事按钮图失败,故事ID:{0}", storyId);
    return book;
}

// Pieces that can't be told when they are small have an icon of their own.
const Sprite* StoryManager::GetIllustrationFragmentIcon(const IllustrationFragmentEntity& fragment) const {
    const Sprite* icon = Pictures::Find(Fmt("Images/Story/Icon{0}", fragment.FragmentId));
    if (!icon) icon = Pictures::Find(Fmt("Images/Story/Piece{0}", fragment.FragmentId));
    if (!icon)
        Log::Error(LogTag, "找不到插画[{0}]的碎片[{1}]资源", fragment.IllustrationId, fragment.FragmentId);
    return icon;
}

// ---- saving

std::string StoryManager::Serialze() const {
    // Works on a copy in which the waiting piece counts as unlocked. With 11 unlocked and 12
    // waiting, the text holds both, so whoever reads it alone doesn't lose the paid piece, while
    // `UnLockIllustrations` still lacks 12.
    UnlockedFragments progress = UnLockIllustrations;
    if (const IllustrationFragmentEntity* bought = FindFragment(boughtFragment)) {
        std::vector<int>& fragments = progress[bought->IllustrationId];
        if (!Has(fragments, boughtFragment)) fragments.push_back(boughtFragment);
    }
    return WriteStoryProgress(progress);
}

std::optional<ValueMap> StoryManager::GetSaveData() {
    // `BoughtKey` tells `LoadSaveData` which piece to take out of the text again.
    return ValueMap{{DataKey, Serialze()}, {BoughtKey, boughtFragment}};
}

void StoryManager::LoadSaveData() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (!saved) return;
    const ReadStoryProgress read = ParseStoryProgress(ExtensionHelper::Parse(*saved, DataKey, ""));
    if (!read.Unreadable.empty())
        Log::Error(LogTag, "unreadable in the saved progress: {0}", ExtensionHelper::ToStr(read.Unreadable));
    // What could be read is used even if some of it was damaged.
    UnLockIllustrations = read.Progress;

    // It has yet to appear, and its gift box to come.
    const IllustrationFragmentEntity* bought = FindFragment(ExtensionHelper::Parse(*saved, BoughtKey, 0));
    // A piece is put back to waiting only if the progress really contains it. In a complete
    // chapter the flag covers it, so there is nothing to take out.
    if (!bought || !HasUnlock(bought->FragmentId) || IsComplete(bought->IllustrationId)) return;
    boughtFragment = bought->FragmentId;
    // From 11 and 12 with 12 bought, 11 remains and 12 waits, just as before saving.
    std::erase(UnLockIllustrations[bought->IllustrationId], boughtFragment);
}

void StoryManager::SynchronizeData(const std::string& content) {
    const ReadStoryProgress read = ParseStoryProgress(content);
    // Stricter than loading: a damaged copy is refused whole, because it would replace progress
    // that is intact.
    if (!read.Unreadable.empty()) {
        Log::Error(LogTag, "the story in the cloud is damaged and left alone: {0}", content);
        return;
    }
    // An empty copy must not wipe out what the player has here.
    if (read.Progress.empty()) return;
    UnLockIllustrations = read.Progress;
    // The waiting piece belonged to the replaced progress. Kept, it would block `BuyFragment` and
    // be added to the next save.
    boughtFragment = 0;
    // The copy may be in another chapter, so the present one is found again and its picture built
    // anew.
    Check();
    Log::Info(LogTag, "同步故事数据成功");
}

}  // namespace Game
