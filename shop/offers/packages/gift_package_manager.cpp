/*
 * Keeps at most one gift package current, from its choice to its expiry or purchase. Start leads
 * to Initial, which loads the save once, keeps the saved package if it is still good or chooses
 * another, and copies it into the product list. Begin then starts its clock, and Over or
 * AfterPurchase ends it. Context and the themed list are saved; hasStart is not, and tells that a
 * current package is in place, which the code that dereferences it relies on. hasShowInSeesion
 * outlives Over, so Start brings no second package in the same run of the game.
 */
#include "shop/offers/packages/gift_package_manager.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_events.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "online/cloud/sdk/files.h"
#include "online/cloud/sdk/firebase_helper.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"

namespace Game {

using namespace ExtensionHelper;
using IAP::ProductEntity;
using IAP::ProductType;

namespace {

constexpr auto LogTag = "GiftPackageManager";
constexpr int NoMoreForNewUsers = 1000;
constexpr int NewUserTimes = 6;  // as long as one of the day
constexpr int HighestPrice = 20;

// A package without an end never ends soon.
bool EndsSoon(const ProductEntity& package, double minutes) {
    return package.EndTime && *package.EndTime <= GameContext::Now().AddMinutes(minutes);
}

std::vector<Product> OfType(ProductType type, const std::function<bool(const ProductEntity&)>& where) {
    return GameData::Instance().GetProducts(
        [&](const ProductEntity& product) { return product.ProductType == type && where(product); });
}

// More than he has ever paid, or cheap ones for who has never bought anything.
std::vector<Product> PackagesOfTheDay() {
    const UserInfo& user = UserInfo::Instance();
    // Who once paid 5 gets packages above 5; who paid 50 still gets those above 20, because the
    // bar stops there. Who never paid gets those up to and including 20.
    const Decimal bar =
        user.Purchased() ? std::min(user.MaxPrice, Decimal(HighestPrice)) : Decimal(HighestPrice);
    auto packages = OfType(ProductType::DailyPackage, [&](const ProductEntity& product) {
        return user.Purchased() ? product.Price > bar : product.Price <= bar;
    });
    // Cheapest first, so the rising index in ChooseOneTime goes from cheap to dear.
    std::ranges::stable_sort(packages, {}, [](const Product& product) { return product->Price; });
    Log::Info(LogTag, "有{0}个满足要求", packages.size());
    return packages;
}

// Picture names arrive with the package data and are appended to the download folder. Whole path
// parts are compared: "a/../b.png" is refused, "a..b.png" is not.
bool LeavesFolder(const std::string& name) {
    const std::filesystem::path path(name);
    return path.is_absolute() || std::ranges::count(path, "..") > 0;
}

// It must begin today or later and have more than 3 minutes left; one without both dates is
// refused.
bool IsAcceptable(const ProductEntity& package) {
    return !package.ProductId.empty() && !package.SkuId.empty() && CommHelper::IsWorthSelling(package) &&
           package.BeginTime && package.EndTime && *package.BeginTime >= GameContext::Today() &&
           !EndsSoon(package, 3);
}

}  // namespace

// ---- starting

void GiftPackageManager::Start() {
    const ConfigHelper& config = ConfigHelper::Instance();
    // The flags come first, so a repeated call neither checks the player again nor logs a refusal.
    if (hasStart || hasShowInSeesion || !MayStart(config.PackageStartLevel, "未达到大礼包开启等级:{0}"))
        return;
    Initial({.CoinThreshold = config.PackageCoinThreshold,
             .Interval = config.GiftPackageInterval,
             .ValidTime = config.GiftPackageValidTime,
             .ImageUri = ConfigHelper::GiftPackageImageInFirebaseStorage});
}

void GiftPackageManager::Initial(const GiftPackageParameters& parameters) {
    if (hasStart) return Log::Info(LogTag, "已初始化");
    // LoadOnce can come back here through ParseGiftPackage and Start. That inner call must end at
    // once, or it would choose a package before the outer one has finished loading.
    if (std::exchange(isStarting, true)) return;
    Parameters = parameters;
    try {
        // Has to precede IsStillGood, which judges the package that the save brings.
        LoadOnce();
        if (!IsStillGood()) Choose();
        // With nothing chosen both flags stay false, so a later Start tries again.
        if (Context.CurrentGiftPackage) {
            PutIntoStore();
            hasStart = hasShowInSeesion = true;
        }
        Log::Info(LogTag, hasStart ? "大礼包初始化完成" : "当前没有生效的礼包");
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "初始化大礼包", error);
    }
    // Reached after an exception too; otherwise every later call would be turned away above.
    isStarting = false;
}

void GiftPackageManager::LoadOnce() {
    // Initial may run many times, but a second listener would handle each purchase twice.
    if (std::exchange(hasLoaded, true)) return;
    SaveManager::Instance().Register(*this);
    MessageHub::Instance().AddListener(MessageId::Purchase, [this](const Args& data) {
        // hasStart is tested first because without it there may be no current package to compare
        // with.
        if (hasStart && Arg<ProductEntity>(data, 0).ProductId == Context.CurrentGiftPackage->ProductId)
            AfterPurchase();
    });
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (!saved) return;
    if (const std::string context = Parse(*saved, "Context", ""); !context.empty())
        Context = JSon::Deserialize<GiftPackageContext>(context);
    // The saved list goes through the same checks as one from the remote configuration, so expired
    // entries drop out here.
    if (const std::string list = Parse(*saved, "GiftPackageList", ""); !list.empty()) ParseGiftPackage(list);
}

// The current package is saved as a full copy, so it does not depend on the themed list or the
// catalogue after a restart.
std::optional<ValueMap> GiftPackageManager::GetSaveData() {
    return ValueMap{{"Context", JSon::Serialize(Context)},
                    {"GiftPackageList", JSon::Serialize(SpecialProductList)}};
}

bool GiftPackageManager::IsStillGood() {
    if (!Context.CurrentGiftPackage) return false;
    // A copy, because Over empties the current package while its id and end are still needed
    // below.
    const ProductEntity package = *Context.CurrentGiftPackage;
    // A beginning too far in the future, as after the clock was set back, makes the package
    // invalid.
    const bool isTrue = !package.BeginTime || !GameContext::IsTooFarAhead(*package.BeginTime);
    if (package.EndTime && isTrue && !EndsSoon(package, 5)) return true;
    Log::Info(LogTag, "礼包[{0}]({1})失效,删除", package.ProductId, package.SkuId);
    Over();
    // Over leaves the type untouched, so it can still be read. An expired newcomer package moves
    // on to the next one, but Choose runs afterwards and keeps it only if the interval has passed
    // and no themed package has begun.
    if (package.EndTime && Context.CurrentGiftPackageType == GiftPackageType::NewUser) ChooseNewUser();
    return false;
}

// Tries a themed package, then one for newcomers, then one of the day, and may end with none.
void GiftPackageManager::Choose() {
    // The interval counts from the last Begin, not from the last choice: with 24 hours, a package
    // begun 10 hours ago blocks every kind, themed ones included.
    if (GameContext::Since(Context.LastShowGiftPackageTime).TotalHours() < Parameters.Interval) {
        Context.CurrentGiftPackage.reset();
        return Log::Info(LogTag, "上次展示礼包时间:{0},必须间隔{1}h才能展示下一个礼包",
                         ToDatetimeStr(Context.LastShowGiftPackageTime), Parameters.Interval);
    }
    ForgetOldSpecials();
    if (ChooseSpecial()) return;
    if (!Context.HasShowNewUserGiftPackage) ChooseNewUser();
    if (Context.CurrentGiftPackage) return;
    // Packages of the day are for players short of coins; exactly the threshold still qualifies.
    if (UserInfo::Instance().Coins() > Parameters.CoinThreshold)
        return Log::Info(LogTag, "未达到展示日常礼包条件(金币<={0})", Parameters.CoinThreshold);
    ChooseOneTime();
}

// Uses the same 5 minutes as IsStillGood, so ChooseSpecial cannot pick a package that would be
// dropped at the next check. Those that remain join the product list unless their SkuId is already
// there.
void GiftPackageManager::ForgetOldSpecials() {
    std::erase_if(SpecialProductList, [](const ProductEntity& package) { return EndsSoon(package, 5); });
    GameData& data = GameData::Instance();
    for (const ProductEntity& package : SpecialProductList)
        if (data.GetProducts([&](const ProductEntity& known) { return known.SkuId == package.SkuId; })
                .empty())
            data.ProductList.push_back(std::make_shared<ProductEntity>(package));
}

// Takes the first in list order that has begun, and keeps its own dates.
bool GiftPackageManager::ChooseSpecial() {
    const auto special = std::ranges::find_if(SpecialProductList, [](const ProductEntity& package) {
        return package.BeginTime && *package.BeginTime <= GameContext::Now();
    });
    if (special == SpecialProductList.end()) return false;
    Context.CurrentGiftPackage = *special;
    Context.CurrentGiftPackageType = GiftPackageType::Special;
    return true;
}

void GiftPackageManager::ChooseNewUser() {
    const auto packages = OfType(ProductType::StarterPackage, [](const ProductEntity&) { return true; });
    // The index starts at -1, so the first package is number 0. ChooseOneTime counts with the same
    // index.
    const int index = ++Context.GiftPackageIndex;
    if (index >= 0 && index < static_cast<int>(packages.size())) {
        PutOnOffer(*packages[index], GiftPackageType::NewUser, Parameters.ValidTime * NewUserTimes);
        Context.HasShowNewUserGiftPackage = true;
    } else {
        Log::Info(LogTag, "新手礼包都已经展示完了");
        // Back to -1, so that the packages of the day start from their first.
        Context.GiftPackageIndex = -1;
    }
}

void GiftPackageManager::ChooseOneTime() {
    const auto packages = PackagesOfTheDay();
    if (packages.empty()) return;
    int& index = Context.GiftPackageIndex;
    // Wraps around: three packages give 0, 1, 2, 0. An index left at 1000 by a newcomer's purchase
    // becomes 1001 and so 0 as well.
    if (++index < 0 || index >= static_cast<int>(packages.size())) index = 0;
    PutOnOffer(*packages[index], GiftPackageType::OneTime, Parameters.ValidTime);
    // An id of its own keeps the catalogue's entry apart: PutIntoStore and AfterPurchase remove
    // products by ProductId and would otherwise take the original out of the list.
    Context.CurrentGiftPackage->ProductId =
        Fmt("{0}_{1}", packages[index]->SkuId, GameContext::Now().Ticks());
}

// Changes a copy, since the source is shared with the catalogue. The dates set here mainly fix the
// length, because Begin moves them to the moment of showing.
void GiftPackageManager::PutOnOffer(const ProductEntity& source, GiftPackageType type, double hours) {
    ProductEntity package = source;
    package.ProductCagetory = IAP::ProductCagetory::OnTime;
    package.ImageName = ResPath::GiftPackageDefaultImage;
    package.IsConsumable = true;
    package.IsShowOnStore = package.RemoveAds = false;
    package.BeginTime = GameContext::Now();
    package.EndTime = package.BeginTime->AddHours(hours);
    Context.CurrentGiftPackage = package;
    Context.CurrentGiftPackageType = type;
    Log::Info(LogTag, "选取[" + package.SkuId + "]作为礼包展示");
}

// ---- a package's life

Product GiftPackageManager::Current() const {
    // Returns the copy in the product list, not the one in Context; null while nothing has
    // started.
    return hasStart ? GameData::Instance().GetProduct(Context.CurrentGiftPackage->ProductId) : nullptr;
}

// Replaces any product with the same id, so repeated calls add no duplicates. The list gets a
// separate copy, so a change to the package in Context shows there only after another call. Until
// Begin sets HasPopup, it stays hidden in the store.
void GiftPackageManager::PutIntoStore() {
    auto& products = GameData::Instance().ProductList;
    const ProductEntity& package = *Context.CurrentGiftPackage;
    std::erase_if(products, [&](const Product& known) { return known->ProductId == package.ProductId; });
    products.push_back(std::make_shared<ProductEntity>(package));
    products.back()->IsShowOnStore = Context.HasPopup;
    MessageHub::Instance().Broadcast(MessageId::ProductInfoChanged);
}

// Its time runs from the moment the player sees it, except that of a themed one.
void GiftPackageManager::Begin() {
    // A package that already runs, also one restored from the save, keeps its clock.
    if (!hasStart || Context.IsRunning) return;
    ProductEntity& package = *Context.CurrentGiftPackage;
    const DateTime now = GameContext::Now();
    if ((package.BeginTime && *package.BeginTime > now) || (package.EndTime && *package.EndTime <= now))
        return Log::Info(LogTag, "不满足礼包展示条件");
    Context.IsRunning = Context.HasPopup = true;
    Context.GiftPackageIndex = std::max(0, Context.GiftPackageIndex);
    Context.LastShowGiftPackageTime = now;
    // Keeps the length and moves the dates: chosen at 10:00 to end at 14:00 and first shown at
    // 12:00, it ends at 16:00.
    if (Context.CurrentGiftPackageType != GiftPackageType::Special && package.BeginTime && package.EndTime) {
        package.EndTime = now + (*package.EndTime - *package.BeginTime);
        package.BeginTime = now;
    }
    // Comes after the dates and HasPopup are set, so that the store and the popup get the final
    // values.
    PutIntoStore();
    ScreenManager::Instance().AttachPopup(
        PageId::HomePage, {.PopupId = PageId::GiftPackagePopup, .AfterClosed = {}, .Data = Current()});
}

void GiftPackageManager::ShowGiftPackage() {
    if (!hasStart) return;
    PopupManager::Instance().Enqueue(PageId::GiftPackagePopup, Current());
    EventLog::Instance().Info(CommHelper::CreateEventEntity(
        LogTag, EventCategory::Feedback, "ShowPackageGift", EnumName(Context.CurrentGiftPackageType),
        "展示大礼包[" + Context.CurrentGiftPackage->SkuId + "]"));
}

// All state is cleared before AfterOver, so its listeners find no package running.
void GiftPackageManager::Over() {
    Log::Info(LogTag, "大礼包结束");
    Context.IsRunning = Context.HasPopup = hasStart = false;
    Context.CurrentGiftPackage.reset();
    AfterOver();
}

void GiftPackageManager::AfterPurchase() {
    // Id and type are read before Over empties the package.
    const std::string id = Context.CurrentGiftPackage->ProductId;
    const bool wasNewUser = Context.CurrentGiftPackageType == GiftPackageType::NewUser;
    // 1000 is meant to lie past the end of the newcomer list; after other purchases the next
    // choice starts at 0.
    Context.GiftPackageIndex = wasNewUser ? NoMoreForNewUsers : -1;
    Log::Info(LogTag, "购买了大礼包:{0},购买后下标置为:{1}", id, Context.GiftPackageIndex);
    Over();
    std::erase_if(GameData::Instance().ProductList,
                  [&](const Product& known) { return known->ProductId == id; });
}

// ---- themed packages

void GiftPackageManager::ParseGiftPackage(const std::string& json) {
    std::set<std::string> known;
    for (const ProductEntity& package : SpecialProductList) known.insert(package.ProductId);
    try {
        // An entry that cannot be read ends the loop, but those accepted before it stay, and Start
        // and the download still follow.
        for (const Value& entry : JSon::Deserialize<ValueList>(json)) {
            ProductEntity package;
            ReadValue(entry, package);
            if (!IsAcceptable(package)) {
                Log::Info(LogTag, "商品[" + package.ProductId + "]不符合要求或已过期");
                continue;
            }
            package.ProductType = ProductType::DailyPackage;
            package.ProductCagetory = IAP::ProductCagetory::OnTime;
            package.IsConsumable = true;
            package.IsShowOnStore = false;
            // A newer entry takes the place of the one already held under its id.
            if (known.erase(package.ProductId))
                std::erase_if(SpecialProductList,
                              [&](const ProductEntity& old) { return old.ProductId == package.ProductId; });
            SpecialProductList.push_back(package);
        }
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "解析主题礼包", error, {{"Content", json}});
    }
    // A new themed package can go on offer at once, unless Start finds one running or already
    // shown.
    Start();
    FetchPictures();
}

void GiftPackageManager::FetchPictures() const {
    if (!FirebaseHelper::Instance().IsInitialized()) return;
    std::vector<std::string> files;
    // Pictures under StoreItemImageRootPath are not downloaded, nor are names that would lead out
    // of the download folder.
    for (const ProductEntity& package : SpecialProductList)
        if (!package.ImageName.empty() && !package.ImageName.starts_with(ResPath::StoreItemImageRootPath) &&
            !LeavesFolder(package.ImageName))
            files.push_back(ResPath::DownloadImagePath() + package.ImageName);
    if (files.empty()) return;
    CommHelper::DwonLoadFiles(ConfigHelper::GiftPackageImageInFirebaseStorage, files, 0,
                              [] { Log::Info(LogTag, "礼包节日素材下载完成"); });
}

}  // namespace Game
