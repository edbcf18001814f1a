/*
 * Turns the player's state into a record for the cloud, and the cloud's JSON back into a record.
 * ToFirebaseEntity gathers the values from the user and from several managers; ToMembers then
 * names them for a full write, ToGameData a smaller set for updates in between. Read rejects
 * impossible numbers before a caller sees the record. The DeviceId carried along lets IsForeign
 * tell this device's copy from that of another.
 */
#include "online/cloud/record/firebase_entity.h"

#include "framework/core/extension_helper.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/features.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_manager.h"
#include "online/cloud/record/paid_goods.h"

namespace Game {

using namespace ExtensionHelper;

// Features that are off begin there.
constexpr int NoLevel = 99999;

FirebaseEntity FirebaseEntity::Read(const std::string& id, const std::string& json) {
    FirebaseEntity entity = JSon::Deserialize<FirebaseEntity>(json);
    // The id comes from the caller, who used it for the path; ToMembers doesn't write it into the
    // record.
    entity.Id = id;
    // Zero passes, but one negative number rejects the whole record. The exception makes the
    // lookup count as failed, so such a copy is neither offered nor overwritten.
    for (const int number : {entity.Level, entity.Score, entity.Coins, entity.Diamond, entity.Exp})
        if (number < 0) throw CastError("a balance below nothing");
    // 99998 is the highest level that passes. A record at 99999 would have reached the level at
    // which switched-off features begin.
    if (entity.Level >= NoLevel) throw CastError("a level that nobody reaches");
    if (entity.Costs < 0) throw CastError("costs below nothing");
    return entity;
}

ValueMap FirebaseEntity::ToMembers() const {
    // Name, type, system and language describe the device that is writing, whatever entity is
    // written; only DeviceId is taken from the entity.
    const auto& device = GameContext::EnvironmentInfo;
    return {{"Name", Name},
            {"AccountType", static_cast<int>(AccountType)},
            {"Coins", Coins},
            {"Level", Level},
            {"Score", Score},
            {"Diamond", Diamond},
            {"Exp", Exp},
            {"HeadImage", HeadImage},
            {"LastLoginTime", ToDatetimeStr(LastLoginTime)},
            {"OpenGameTimes", OpenGameTimes},
            {"RemoveAds", RemoveAds},
            {"LastOpenTime", ToDatetimeStr(LastOpenTime)},
            {"MyStarNum", MarkScore},
            {"Costs", Costs},
            {"PurchasedIds", PurchasedIds},
            {"LeaderboardStatus", LeaderboardStatus},
            {"Remark", Remark},
            {"CountryCode", CountryCode},
            {"Extension", Extension},
            {"MonthlyPassLastPurchaseTime", ToDateStr(MonthlyPassLastPurchaseTime)},
            {"PaidOrders", PaidOrders},
            {"DeviceId", DeviceId},
            {"DeviceName", device.DeviceName},
            {"DeviceType", device.DeviceType},
            {"OS", device.OS},
            {"Language", device.Language},
            {"Version", GameContext::AppVersion}};
}

// The balances and PaidOrders go out in one patch, so the copy doesn't show new balances beside
// old orders.
ValueMap FirebaseEntity::ToGameData() const {
    return {{"Coins", Coins}, {"Level", Level},         {"Score", Score},   {"Diamond", Diamond},
            {"Exp", Exp},     {"Extension", Extension}, {"Remark", Remark}, {"PaidOrders", PaidOrders}};
}

bool FirebaseEntity::IsForeign() const {
    // A record without a DeviceId counts as not foreign, so MayReplace lets it be overwritten.
    return !DeviceId.empty() && DeviceId != GameContext::EnvironmentInfo.DeviceId;
}

std::string FirebaseEntity::ToString() const {
    // Values are matched by number, so one inserted in the middle shifts all that follow. The "$"
    // before {10} is printed as it stands.
    return Fmt(
        "Id:{0},AccountType:{1},等级:{2},金币:{3},分数{4},钻石:{5},国家:{6},名称:{7},图像:{8},评分:{9},"
        "消费:${10},去广告:{11},最后游戏时间:{12} UTC,最后登陆时间:{13} UTC,已购买商品:{14},"
        "排行榜状态码:{15},备注:{16},扩展:{17},黄金令牌购买时间:{18},经验值:{19}",
        Id, AccountType, Level, Coins, Score, Diamond, CountryCode, Name, HeadImage, MarkScore, Costs,
        RemoveAds, ToDatetimeStr(LastOpenTime), ToDatetimeStr(LastLoginTime), PurchasedIds, LeaderboardStatus,
        Remark, Extension, ToDateStr(MonthlyPassLastPurchaseTime), Exp);
}

FirebaseEntity UserInfoEx::ToFirebaseEntity(const UserInfo& user) {
    FirebaseEntity entity;
    entity.Id = GetKey(user);
    entity.Name = user.UserName;
    entity.AccountType = user.FacebookId.empty() ? AccountType::Anonymous : AccountType::Facebook;
    entity.Level = user.Level();
    entity.Score = user.Score();
    entity.Coins = user.Coins();
    // Times are stored in UTC, so devices in different zones write values that can be compared.
    // Without a login the entity keeps its default time.
    if (user.LastLoginTime) entity.LastLoginTime = user.LastLoginTime->ToUniversal();
    entity.MarkScore = user.RateStar;
    entity.RemoveAds = user.RemoveAds;
    entity.Costs = user.Costs;
    entity.OpenGameTimes = user.OpenGameTimes;
    entity.HeadImage = user.HeadImage;
    entity.LastOpenTime = user.OpenTime.ToUniversal();
    entity.CountryCode = user.CountryCode;
    entity.PurchasedIds = ToStr(user.PurchasedHistory());
    entity.LeaderboardStatus = IGroupLeaderboardManager::Current().GetStatusCode();
    entity.Remark = ToStr(user.FreeToolTimes());
    // Two states share one text, the assets first and the story after the ";". Code that splits it
    // again depends on this order.
    entity.Extension = AssetManager::Instance().Serialze() + ";" + StoryManager::Instance().Serialze();
    entity.Diamond = user.Gems();
    entity.MonthlyPassLastPurchaseTime = IMonthlyPassManager::Current().LastPurchaseTime();
    entity.Exp = user.Exp;
    // Marks the record as written here, which is what IsForeign and MayReplace later compare.
    entity.DeviceId = GameContext::EnvironmentInfo.DeviceId;
    entity.PaidOrders = PaidGoods::Instance().Orders();
    return entity;
}

}  // namespace Game
