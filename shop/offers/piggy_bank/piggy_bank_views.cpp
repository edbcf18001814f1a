/*
 * Shows the pig in three places, a home-screen button, a popup and a store card, all reading the
 * one PiggyBankManager. After a level the button compares CoinsBefore with CurrentCoin and either
 * lets coins fly in, lets them bounce off, or marks an offer as due, which Offer then turns into
 * the popup. While coins fly, the routine drives the label, and Punch brings it to the final
 * amount. The popup's Buy gets the product from the manager and passes it to the checkout, whose
 * callback frees the button again.
 */
#include "shop/offers/piggy_bank/piggy_bank_views.h"

#include "engine/motion/tween.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/tables/res_path.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"
#include "shop/offers/piggy_bank/piggy_bank_manager.h"

namespace Game {

COMPONENT(PiggyBankButton)
COMPONENT(PiggyBankPopup)
COMPONENT(PiggyBankStoreItem)

namespace {

constexpr int CoinsThatFly = 10;
constexpr Vec3 CoinStart{150, 220, 0}, Slot{5, 56, 0};

PiggyBankManager& Pig() {
    return PiggyBankManager::Instance();
}

// Shared by the popup and the store's card. The manager answers 0 for a bonus that is too small,
// and that hides the container.
void ShowBonus(Node& container, YQText& text) {
    const int bonus = Pig().GetPigyyDiscount();
    container.SetActive(bonus > 0);
    text.SetText(Fmt("+{0}%", bonus));
}

}  // namespace

// ---- the button

void PiggyBankButton::Init() {
    YQButton::Init();
    piggyCoinPool.emplace(coinIcon, 0, &*animContainerTran);
    AddListener([] { PopupManager::Instance().Insert(PageId::PiggyBankPopup); });
    Pig().OnPurchased += [this] { SetActive(false, false); };
    GetNode().SetActive(false);  // until there is something to put in
}

void PiggyBankButton::Renew() {
    // Coins in the pig are enough to ask for a hidden button to appear, but SetActive still
    // refuses while the pig is not running.
    SetActive(ActiviSelf() || Pig().Context.CurrentCoin > 0, false);
}

void PiggyBankButton::SetActive(bool show, bool /*playAnim*/) {
    GetNode().SetActive(show && Pig().HasValid());
    // During a flight this would jump to the final amount and picture at once and spoil the
    // counting, so it waits until the routine has ended.
    if (coinsFly.Ended()) ShowPig();
}

void PiggyBankButton::ShowPig() {
    const bool isFull = Pig().Context.HasMaxedOut;
    piggyContainer->SetActive(!isFull);
    fullPiggyContainer->SetActive(isFull);
    fullFlag->SetActive(isFull);
    Text()->SetText(LocalizedNumber(Pig().Context.CurrentCoin));
}

RoutineHandle PiggyBankButton::AfterLevel(const LevelCompletedData& level) {
    if (!EarnsStar(level)) return {};
    // Read before Start, which may set hasStart.
    const bool isNew = !Pig().HasStart();
    if (isNew) Pig().Start();
    SetActive(true, false);
    if (!Pig().HasValid()) return {};
    const PiggyBankManager::PiggyBankContext& pig = Pig().Context;
    // A pig that has only just started got nothing from this level, and CoinsBefore may stem from
    // an earlier one. Comparing the amounts could play a false flight, so the pig is only marked
    // for its offer.
    if (isNew) {
        isDue = true;
        return {};
    }
    if (pig.CoinsBefore < pig.CurrentCoin)
        return coinsFly = StartCoroutine(PiggyBankAnim(pig.CoinsBefore, pig.CurrentCoin), true);
    // The level that fills the pig still has coins to show and takes the branch above. The next
    // one finds equal amounts and HasPopup unset, so it falls through and marks the offer. Once
    // that offer has been made, further levels end here and the coins bounce off.
    if (pig.HasPopup) return coinsFly = StartCoroutine(FullPiggyBankAnim(), true);
    isDue = true;
    return {};
}

// When it arrives, and once when it is full.
bool PiggyBankButton::Offer() {
    // The mark is taken back even if the pig is gone, so one mark gives at most one popup.
    if (!std::exchange(isDue, false) || !Pig().HasValid()) return false;
    // Stays false when a pig offers itself before it is full, which leaves it the one offer for
    // being full.
    Pig().Context.HasPopup = Pig().Context.HasMaxedOut;
    SaveManager::Instance().Save();  // or it would offer itself again after a crash
    PopupManager::Instance().Enqueue(PageId::PiggyBankPopup);
    return true;
}

Routine PiggyBankButton::PiggyBankAnim(int coinFrom, int coinTo) {
    Text()->SetText(LocalizedNumber(coinFrom));
    co_await Seconds(0.2f);
    // Divides by 11 for ten coins, so that the last part is left to Punch. From 5000 to 6100 the
    // step is 100: the coins count 5100 to 6000 and Punch shows 6100. It also makes up for what
    // the integer division drops.
    const int step = (coinTo - coinFrom) / (CoinsThatFly + 1);
    for (int i = 1; i <= CoinsThatFly; ++i) {
        Node& coin = piggyCoinPool->GetObject(*animContainerTran);
        coin.SetLocalPosition(CoinStart);
        // Coins start 0.1 s apart and fly for 0.5 s, so several are in the air together; each
        // callback needs its own handle and number.
        const auto land = [this, coin = Handle<Node>(coin), i, coinFrom, coinTo, step] {
            ObjPool::BackToPool(*coin);
            Land(i == 1, coinFrom + i * step);
            if (i == CoinsThatFly) Punch(coinTo);
        };
        Tweens::JumpLocal(coin, Slot, 82, 1, 0.5f).SetEase(Ease::Linear).OnComplete(land);
        co_await Seconds(0.1f);
    }
    // The last coin lands 0.5 s after its start and Punch takes another 0.45 s. With this second
    // the routine outlasts both, and SetActive leaves the label alone until then.
    co_await Seconds(1);
}

// Nothing more goes in: the coins bounce off to both sides.
Routine PiggyBankButton::FullPiggyBankAnim() {
    co_await Seconds(0.2f);
    const int full = Pig().Context.CurrentCoin;
    for (int i = 1; i <= CoinsThatFly; ++i) {
        Node& coin = piggyCoinPool->GetObject(*animContainerTran);
        coin.SetLocalPosition(CoinStart);
        const auto bounce = [this, coin = Handle<Node>(coin), i, full] {
            // The label is given the same full amount each time, so it doesn't move while the
            // coins knock against the pig.
            Land(i == 1, full);
            const Vec3 away{i % 2 ? -195.f : 205.f, 140, 0};
            // The coin goes back to the pool only after this second jump, not when it hits the pig
            // as in PiggyBankAnim.
            Tweens::JumpLocal(*coin, away, 80, 1, 0.3f).SetEase(Ease::Linear).OnComplete([coin] {
                ObjPool::BackToPool(*coin);
            });
            if (i == CoinsThatFly) Punch(full);
        };
        Tweens::JumpLocal(coin, Slot + Vec3{0, 34, 0}, 80, 1, 0.5f).SetEase(Ease::Linear).OnComplete(bounce);
        co_await Seconds(0.1f);
    }
    co_await Seconds(1);
}

void PiggyBankButton::Land(bool isFirst, int coins) {
    Text()->SetText(LocalizedNumber(coins));
    CommHelper::PlayAudio(ResPath::CollectCoinAudio);
    // One wobble is enough for the whole flight. It loops without end until Punch kills it, so a
    // flight has to finish with Punch.
    if (!isFirst) return;
    UIContainer->SetLocalScale({1.05f, 0.95f, 1});
    Tweens::Scale(*UIContainer, Vec3{0.95f, 1.05f, 1}, 0.1f)
        .SetEase(Ease::InOutQuad)
        .SetLoops(-1, Tween::LoopKind::ThereAndBack);
}

void PiggyBankButton::Punch(int coins) {
    Node& pig = *UIContainer;
    // The endless wobble from Land changes the same scale and would fight the sequence below.
    Tweens::Kill(pig);
    TweenSequence punch = Tweens::Sequence(pig);
    punch.Append(Tweens::Scale(pig, 1, 0.05f)).AppendInterval(0.2f).Append(Tweens::Scale(pig, 1.2f, 0.1f));
    // Runs 0.35 s into the sequence, when the pig is largest, so the change to the full pig
    // happens at the peak. The label is set after ShowPig, which writes the manager's present
    // amount.
    punch.AppendCallback([this, coins] {
        ShowPig();
        Text()->SetText(LocalizedNumber(coins));
        CommHelper::PlayAudio(ResPath::CollectCoinAudio);
    });
    punch.Append(Tweens::Scale(pig, 1, 0.1f));
}

// ---- the popup

PiggyBankPopup::PiggyBankPopup()
    : checkout(
          *this,
          [this](const IAP::ProductEntity&, bool bought) {
              // Freed whatever the outcome, so that a purchase that failed can be tried again; the
              // popup closes only after a successful one.
              purchaseButton->SetInteractable(true);
              if (bought) Close(false);
          },
          "金猪") {}

std::string PiggyBankPopup::Id() const {
    return PageId::PiggyBankPopup;
}

void PiggyBankPopup::BeforeFirstOpen() {
    // Added on the first opening only. In BeforeOpen the listeners would pile up, and one tap
    // would call Buy several times.
    purchaseButton->AddListener([this] { Buy(); });
}

void PiggyBankPopup::BeforeOpen() {
    checkout.Open();
    // The popup may have been closed while a purchase had the button switched off.
    purchaseButton->SetInteractable(true);
    Display();
}

void PiggyBankPopup::BeforeClose() {
    checkout.Close();
    // Display starts the rotation on every opening, so it has to end here.
    Tweens::Kill(*backGroundLight);
    particleBG->Stop();
}

void PiggyBankPopup::Display() {
    const bool isFull = Pig().Context.HasMaxedOut;
    maxedOutContainer->SetActive(isFull);
    defaultContainer->SetActive(!isFull);
    particleBG->Play();
    ExtensionMethod::StartRotate(*backGroundLight);
    coinText->SetText(LocalizedNumber(Pig().Context.CurrentCoin));
    // Reads the price from the game data, as the manager's GetProduct gives nothing while the pig
    // is away. Without a product the button keeps its text.
    if (const Product product = GameData::Instance().GetProduct(GameData::PiggyBankProductId))
        purchaseButton->Text()->SetText(CommHelper::GetLocalPrice(*product).LocalPriceString);
    ShowBonus(*discountContainer, *discountText);
}

void PiggyBankPopup::Buy() {
    const Product product = Pig().GetProduct();
    // The pig may have gone since the popup opened, in which case there is nothing to sell.
    if (!product) return MsgBox::LocalizationToast("txtIapDefaulError");
    purchaseButton->SetInteractable(false);
    checkout.Buy(product);
}

// ---- the store's card

Product PiggyBankStoreItem::Offer() const {
    return Pig().GetProduct();
}

void PiggyBankStoreItem::UpdateButton(bool showItem) {
    // The store can hide the card, but cannot show it while the pig is not running.
    StoreItemUI::UpdateButton(showItem && Pig().HasValid());
    ShowBonus(*bonus, *bonusText);
}

}  // namespace Game
