/*
 * Holds ad objects from the request until they are shown and passes what the kit reports on to the
 * event set. Load creates an ad for each unit id that has none. A failure drops its entry, and
 * Show takes the first loaded ad out of the list. When an ad closes, Load runs again and refills
 * the gap. Start has to come first, because the event set pointer is null until then.
 */
#include "shop/ads_purchases/ads/ad_queue.h"

#include <algorithm>
#include <map>

#include "framework/core/reports/log.h"

namespace Pellam::Ads {

namespace {
constexpr auto LogTag = "AdmobNetwork";
}

// The part after the last dot decides: "x.y.FacebookAdapter" gives Facebook. A name with no dot,
// with just a leading one, or with an unlisted ending counts as Admob, and so does an empty name.
AdSource ParseAdSource(const std::string& mediationClassName) {
    static const std::map<std::string, AdSource> adapters{{"FacebookAdapter", AdSource::Facebook},
                                                          {"ApplovinAdapter", AdSource::Applovin},
                                                          {"AdColonyAdapter", AdSource::AdColony}};
    const auto dot = mediationClassName.rfind('.');
    if (dot == mediationClassName.npos || dot == 0) return AdSource::Admob;
    const auto adapter = adapters.find(mediationClassName.substr(dot + 1));
    return adapter == adapters.end() ? AdSource::Admob : adapter->second;
}

void AdQueue::Start(AdEventSet& eventSet, const std::vector<std::string>& ids, int seconds) {
    events = &eventSet;
    unitIds = ids;
    timeOut = seconds;
}

void AdQueue::Load() {
    if (unitIds.empty()) return Log::Debug(LogTag, "没有可用的{0}单元", kind.Name);
    for (const std::string& id : unitIds) {
        const auto entry = std::ranges::find(entries, id, &Entry::AdUnitId);
        if (entry != entries.end()) {
            const double age = (GameContext::Now() - entry->CreateTime).TotalSeconds();
            // With a limit of 60, an unloaded ad stays untouched at 59 seconds and is replaced at
            // 60. A loaded one stays whatever its age.
            if (entry->Ad->IsLoaded() || age < timeOut) continue;
            Log::Info(LogTag, "{0}单元[{1}]未加载成功且时间超出{2}s", kind.Name, id, timeOut);
            entries.erase(entry);
        }
        Create(id);
    }
    Log::Debug(LogTag, "{0}队列数:{1}", kind.Name, entries.size());
}

void AdQueue::Create(const std::string& adUnitId) {
    Log::Info(LogTag, "创建{0}单元[{1}]对象", kind.Name, adUnitId);
    const std::shared_ptr<FullScreenAd> owned = kit.MakeFullScreen(kind.Type, adUnitId);
    // The callbacks hold a plain pointer. A shared one would make the ad own itself through its
    // own callbacks, and it would never be freed.
    FullScreenAd* ad = owned.get();
    ad->Callbacks = {
        .Loaded = [this, ad] { Tell(kind.Loaded, *ad); },
        .FailedToLoad = [this, ad, adUnitId](const auto& message) { Failed(adUnitId, ad, message); },
        .Opening = [this, ad] { Tell(kind.Opened, *ad); },
        .EarnedReward = [this, ad] { Tell(kind.Rewarded, *ad); },
        .Closed =
            [this, ad] {
                Tell(kind.Closed, *ad);
                Load();
            },
        .Paid =
            [this, ad](AdRevenue revenue) {
                events->Paid(network, ParseAdSource(ad->MediationClassName()), kind.Type, revenue);
            }};
    // Stored before loading starts, so that a failure told from within Load finds the entry it has
    // to remove.
    entries.push_back({adUnitId, owned});
    ad->Load();
}

void AdQueue::Tell(AdKind::Tell event, const FullScreenAd& ad) {
    // A kind may leave an event null, as interstitials do for the reward.
    if (event) (events->*event)(network, ParseAdSource(ad.MediationClassName()));
}

// The next question makes it anew.
void AdQueue::Failed(const std::string& adUnitId, const FullScreenAd* ad, const std::string& message) {
    Log::Info(LogTag, "{0}(AdUnitId:[{1}])加载失败,错误信息:{2}", kind.Name, adUnitId, message);
    // Compared by object and not by id, so a late failure of a replaced ad leaves its successor
    // for the same unit alone.
    std::erase_if(entries, [ad](const Entry& entry) { return entry.Ad.get() == ad; });
}

bool AdQueue::IsReady() const {
    return std::ranges::any_of(entries, [](const Entry& entry) { return entry.Ad->IsLoaded(); });
}

void AdQueue::Show() {
    const auto entry = std::ranges::find_if(entries, [](const Entry& one) { return one.Ad->IsLoaded(); });
    if (entry == entries.end()) return;
    shown = entry->Ad;  // until the next one: it still has to tell how it ended
    // Out of the list before it shows, so the Load at its close finds no entry for this id and
    // creates the next ad.
    entries.erase(entry);
    Log::Debug(LogTag, "展示后{0}队列数:{1}", kind.Name, entries.size());
    shown->Show();
}

}  // namespace Pellam::Ads
