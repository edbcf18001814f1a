/*
 * Sorts the card pictures into skins by their sprite names, and keeps which skins the player owns
 * and plays with. Initial has to run before a picture is asked for: it fills Images, lays the save
 * over Context and then repairs names that are missing or unknown. The sprite getters build a key
 * from the card number and look it up in a skin, giving null when that skin lacks the picture.
 * PurchaseSkin and ChangeSkin alter Context, which GetSaveData turns into text for the save.
 */
#include "game/cards/card_manager.h"

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/storage/resource_helper.h"
#include "framework/core/storage/save_manager.h"
#include "game/cards/card_numbers.h"
#include "game/data/comm_events.h"
#include "game/data/tables/res_path.h"

namespace Game {

namespace {

constexpr auto LogTag = "CardManager";

// Red ranks count from 1, black ones from 27.
std::string RankKey(int number) {
    // Both suits of a color share their ranks: cards 6 and 19 give "6", cards 32 and 45 give "32"
    // (6 + 26).
    return std::to_string(CardNumbers::ToNumber(number) + (CardNumbers::IsRedColor(number) ? 0 : 26));
}

const Sprite* Part(const CardSprites& skin, const std::string& name) {
    const auto sprite = skin.Cards.find(name);
    return sprite == skin.Cards.end() ? nullptr : sprite->second;
}

}  // namespace

void CardManager::Initial() {
    if (IsInitialed) return;
    IsInitialed = true;
    LoadCardSprites();
    SaveManager::Instance().Register(*this);
    try {
        // A save that fails to load is reported and doesn't stop the start. Whatever was read
        // before the exception stays in Context, and the lines below mend the rest.
        LoadSave();
    } catch (...) {
        EventLog::Instance().ReportException(LogTag, "加载卡牌存档数据");
    }
    // Images has an entry here, since LoadCardSprites throws when it finds no pictures.
    const std::string standard = Images.begin()->first;
    for (std::string* used : {&Context.UsedBkgName, &Context.UsedFrontName})
        if (!Images.contains(*used)) *used = standard;
    // This must follow the fallback above, so that the skin put into an empty set is one that
    // exists.
    if (Context.UnlockCardBacks.empty()) Context.UnlockCardBacks.insert(Context.UsedBkgName);
    if (Context.UnlockCardFronts.empty()) Context.UnlockCardFronts.insert(Context.UsedFrontName);
    Log::Info(LogTag, "卡牌初始化完成,当前卡背:{0},当前卡面:{1},已解锁卡背:{2},已解锁卡面:{3}",
              Context.UsedBkgName, Context.UsedFrontName, ExtensionHelper::ToStr(Context.UnlockCardBacks),
              ExtensionHelper::ToStr(Context.UnlockCardFronts));
}

void CardManager::LoadCardSprites() {
    for (const char* folder : ResPath::CardImages)
        for (const Sprite* sprite : ResourceHelper::LoadAssets<Sprite>(folder)) {
            // A sprite "Blue-Bkg" becomes the back of skin "Blue", and "Blue-27" goes into its
            // Cards under "27". Pieces after the second are ignored.
            const auto pieces = ExtensionHelper::SplitFields(sprite->name, '-');
            if (pieces.size() < 2) {
                Log::Error(LogTag, "{0} belongs to no skin", sprite->name);
                continue;
            }
            // The first sprite of a skin creates its entry, so the sprites may come in any order
            // and from several folders.
            CardSprites& skin = Images[pieces[0]];
            skin.Id = pieces[0];
            if (pieces[1] == "Bkg")
                skin.Bkg = sprite;
            else if (pieces[1] == "Front")
                skin.Front = sprite;
            else if (pieces[1] == "Demo")
                skin.Demo = sprite;
            else
                skin.Cards[pieces[1]] = sprite;
        }
    if (Images.empty()) throw std::runtime_error("there are no pictures of cards");
    Log::Info(LogTag, "卡牌套数:{0}", Images.size());
}

void CardManager::LoadSave() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (!saved) return;
    const auto read = [&](const char* key) { return ExtensionHelper::Parse(*saved, key, ""); };
    Context.UsedBkgName = read("UsedBkgName");
    Context.UsedFrontName = read("UsedFrontName");
    for (const std::string& id : ExtensionHelper::Split(read("UnlockCardBacks"), ','))
        Context.UnlockCardBacks.insert(id);
    for (const std::string& id : ExtensionHelper::Split(read("UnlockCardFronts"), ','))
        Context.UnlockCardFronts.insert(id);
}

std::optional<ValueMap> CardManager::GetSaveData() {
    // The keys must match those in LoadSave. It splits both lists at commas, so a skin's id must
    // not contain one.
    return ValueMap{{"UsedBkgName", Context.UsedBkgName},
                    {"UsedFrontName", Context.UsedFrontName},
                    {"UnlockCardBacks", ExtensionHelper::ToStr(Context.UnlockCardBacks)},
                    {"UnlockCardFronts", ExtensionHelper::ToStr(Context.UnlockCardFronts)}};
}

const CardSprites& CardManager::SkinOf(const std::string& id) const {
    const auto skin = Images.find(id);
    // An unknown id gets the first skin instead of failing, which needs Images to be filled.
    return skin == Images.end() ? Images.begin()->second : skin->second;
}

const Sprite* CardManager::GetCardNumberSprite(const CardSprites& skin, int number) {
    return Part(skin, RankKey(number));
}

const Sprite* CardManager::GetCardCentreSprite(const CardSprites& skin, int number) {
    return Part(skin, "Centre" + RankKey(number));
}

const Sprite* CardManager::GetCardSuitSprite(const CardSprites& skin, int number) {
    // Suits have the keys 53 to 56, above the highest rank key, 39. Card 14 is in suit 1 and gives
    // "54".
    return Part(skin, std::to_string(53 + CardNumbers::GetCardSuitNumber(number)));
}

void CardManager::PurchaseSkin(const std::string& id, bool isFront) {
    // The insertion succeeds just once for an id, so a repeated purchase logs no unlocking, though
    // the event below is still sent.
    if ((isFront ? Context.UnlockCardFronts : Context.UnlockCardBacks).insert(id).second)
        Log::Info(LogTag, (isFront ? "解锁卡面:" : "解锁卡背:") + id);
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(LogTag, EventCategory::Feedback, "PurchaseCardSkin",
                                      (isFront ? "Front_" : "Back") + id, "购买卡牌皮肤"));
}

void CardManager::ChangeSkin(const std::string& id, bool isFront) {
    (isFront ? Context.UsedFrontName : Context.UsedBkgName) = id;
    Log::Info(LogTag, (isFront ? "切换卡面皮肤,切换后的皮肤为:" : "切换卡背皮肤,切换后的皮肤为:") + id);
    // The name is set before this, so that listeners asking for the skin in use get the new one.
    MessageHub::Instance().Broadcast(MessageId::ChangeCardSkin);
}

}  // namespace Game
