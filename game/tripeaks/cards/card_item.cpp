/*
 * Draws one card from its record and, if there is one, from what the table says of it. Init clears
 * the pooled view and binds the record; after that RenewUI hides each optional part and shows
 * again those that the card's kind, place and side call for. Number cards go through DrawFace,
 * cards without a number through DrawFigure. While the card waits, RenewUI and ShowCount do
 * nothing, so whoever ends the waiting has to have it drawn again.
 */
#include "game/tripeaks/cards/card_item.h"

#include "engine/graphics/pictures.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_numbers.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/tables/res_path.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/cards/card_property_increase_reduce.h"
#include "game/tripeaks/rules/tri_peaks_table.h"

namespace Game {

COMPONENT(CardItem)

namespace {

constexpr const char* LogTag = "CardItem";
constexpr Vec2 CardSize{190, 268};
constexpr int BuckleColours = 3;
constexpr float HitsDrop = 26.5f, ScissorsInset = 10;
constexpr Vec2 BombPlace{0, CardSize.y / 2};

// The other suit of the same colour.
CardSuit Twin(CardSuit suit) {
    // Flips the lowest bit, so 0 and 1 swap, as do 2 and 3. This relies on suits of one colour
    // standing next to each other in such pairs.
    return static_cast<CardSuit>(static_cast<int>(suit) ^ 1);
}

}  // namespace

void CardItem::Init(CardDataPtr data, CardPropertyBase* overlay, const TriPeaksTable* onTable) {
    // Comes first, so that old tweens, overlay and handler are gone before the new card's state is
    // set.
    Release();
    table = onTable;
    waits = false;
    TurnedAt = 0;
    SetProperty(overlay);
    GetNode().sortOrder.reset();
    CG().alpha = 1;
    CG().blocksRaycasts = true;
    ShowTied(false);
    AnimArrow(false);
    // Comes last, when table, overlay and waiting are already those of the new card.
    Bind(std::move(data));
}

void CardItem::Release() {
    // Tweens sit on the parts as well as on the card, such as the arrow's endless one, so the
    // whole tree is visited.
    GetNode().Visit(true, [](Node& part) { Tweens::Kill(part); });
    SetProperty(nullptr);
    SetClick(nullptr);
}

void CardItem::SetWaits(bool value) {
    waits = value;
    CG().blocksRaycasts = !waits || Data->Category != CardCategory::Stock;  // there it has yet to arrive
}

void CardItem::SetProperty(CardPropertyBase* overlay) {
    // A cut balloon has left by itself.
    if (cardProperty && cardProperty->GetNode().IsInside(*propertyPrefabContainer))
        ObjPool::BackToPool(cardProperty->GetNode());
    // An overlay that has moved out of the container is only forgotten here, and whoever moved it
    // has to return it to the pool.
    cardProperty = overlay;
    propertyPrefabContainer->SetActive(overlay);
    if (!overlay) return;
    overlay->GetNode().SetParent(*propertyPrefabContainer);
    overlay->Initial();
}

void CardItem::SetClick(std::function<void(CardItem&)> handler) {
    RemoveAllListeners();
    // Earlier listeners are gone by now, so an empty handler leaves the card without any.
    if (handler) AddListener([this, handler = std::move(handler)] { handler(*this); });
}

// A card that shows its face but can't be played says so; one that lies face down keeps quiet.
void CardItem::OnPointerDown(const PointerEvent& event) {
    if (Interactable()) return CardBaseItem::OnPointerDown(event);
    if (Data->Category != CardCategory::Desk || !Data->IsShow) return;
    CommHelper::PlayAudio(ResPath::ClickWrong);
    Shake();
}

// ---- turning and placing

bool CardItem::IsAvailable() const {
    // Without a table, lying face up is enough.
    return !waits && (table ? table->IsAvailable(*Data) : Data->IsShow);
}

void CardItem::UpdatePosition() {
    if (Data->Category == CardCategory::Desk) return CardBaseItem::UpdatePosition();
    // Off the desk a card is upright and at full size, whatever its place on the desk made of it.
    // The waste puts it at its parent's origin, the stock at its first position, which has to
    // exist.
    GetNode().SetLocalScale(1);
    GetNode().SetLocalEuler({});
    GetNode().SetLocalPosition(Data->Category == CardCategory::Waste ? Vec3() : Vec3(Data->Position[0], 0));
}

void CardItem::UpdateUI() {
    UpdatePosition();
    RenewUI();
}

// ---- drawing

void CardItem::ShowBack() {
    Back().SetActive(true);
    for (Node* part : {&Face(), &activTargetIcon->GetNode(), &buckle->GetNode(), &*propertyPrefabContainer})
        part->SetActive(false);
}

void CardItem::RenewUI() {
    if (waits) return;
    if (Data->Category != CardCategory::Desk) ShowTied(false);
    for (Node* part : {&*smallCardContainer, &*bigCardContainer, &coinIcon->GetNode()})
        part->SetActive(false);
    DrawBuckle();
    // IsOnDesk also makes sure that there is a table to ask.
    activTargetIcon->GetNode().SetActive(IsOnDesk() && table->Gems(*Data) > 0);
    for (const auto& image : properties) image->GetNode().SetActive(false);
    paramsText->SetActive(false);
    progressText->SetActive(false);
    // DrawFigure gives the front the size of its picture; a number card in the same view needs the
    // card's size back.
    front->GetNode().SetSize(CardSize);
    // The waste takes none. A wheel of numbers belongs to the face; all others are seen on both sides.
    const bool isFace = Property<CardPropertyIncreaseReduce>();
    propertyPrefabContainer->SetActive(cardProperty && Data->Category != CardCategory::Waste &&
                                       (Data->IsShow || !isFace));
    if (!GameEx::IsNumberCard(*Data)) {
        Back().SetActive(false);
        Face().SetActive(true);
        DrawBack();
        return DrawFigure();
    }
    ShowSide();
}

void CardItem::DrawBuckle() {
    const bool isTied = Data->CardType == CardType::Connected && Data->Category == CardCategory::Desk;
    buckle->GetNode().SetActive(isTied);
    // The sum is the same from either end: serial 7 with parameter 12 and serial 12 with parameter
    // 7 both give 19 % 3 + 1 = 2.
    const int colour = (Data->SerialNo + Data->Param()) % BuckleColours + 1;  // the same for both
    if (isTied) buckle->SetSprite(Pictures::Get("Images/Cards/Buckle" + std::to_string(colour)));
}

void CardItem::DrawFace() {
    DrawNumberKind();
    KeepSignsUpright();
    // Runs after the number is drawn, because a dial on the desk hides that number again.
    if (Data->Category == CardCategory::Desk) DrawOnDesk();
}

void CardItem::DrawNumberKind() {
    // Drawn for the special kinds too, which then hide it and fill a container of their own.
    DrawNormalNumber();
    const CardManager& cards = CardManager::Instance();
    if (Data->CardType == CardType::Smaller) {
        HideNumber();
        smallCardContainer->SetActive(true);
        smallNumber->SetSprite(cards.GetCardNumberSprite(Data->Number));
        smallUpSuit->SetSprite(cards.GetCardSuitSprite(Data->Number));
        // The record holds one suit only; the second is worked out from it.
        smallDownSuit->SetSprite(cards.GetCardSuitSprite(Twin(CardNumbers::GetCardSuit(Data->Number))));
    } else if (Data->CardType == CardType::Larger) {
        HideNumber();
        bigCardContainer->SetActive(true);
        bigUpNumber->SetSprite(cards.GetCardNumberSprite(Data->Number));
        bigUpSuit->SetSprite(cards.GetCardSuitSprite(Data->Number));
        bigDownNumber->SetSprite(cards.GetCardNumberSprite(Data->Number2));
        bigDownSuit->SetSprite(cards.GetCardSuitSprite(Data->Number2));
    }
}

// On a card that lies on its side nobody could tell 6 from 9.
float CardItem::SignTurn() const {
    constexpr float tolerable = 46;
    if (Data->Category != CardCategory::Desk) return 0;
    const float lies = ExtensionHelper::ToQuaternion(Data->Rotation).ToEuler().z;
    // Turns against the card's own angle: lying at 90 gives -90, at -60 gives 90, and at 30 the
    // signs stay as they are.
    return std::abs(lies) > tolerable ? std::copysign(90.0f, -lies) : 0;
}

// In flight they turn back.
void CardItem::KeepSignsUpright() {
    constexpr float turnTime = 0.25f;
    const float turn = SignTurn();
    for (const auto& sign : {upNumber, upSuit, centre, smallUpSuit, smallNumber, smallDownSuit, bigUpNumber,
                             bigUpSuit, bigDownNumber, bigDownSuit}) {
        Node& node = sign->GetNode();
        // A turn still running from an earlier flight would otherwise go on overwriting the angle
        // set here.
        Tweens::Kill(node);
        if (Data->Category == CardCategory::Desk)
            node.SetLocalEuler({0, 0, turn});
        else if (node.LocalEuler().z != 0)
            Tweens::Rotate(node, {}, turnTime);
    }
    if (auto* dial = Property<CardPropertyIncreaseReduce>()) dial->TurnSigns(turn);
}

bool CardItem::IsOnDesk() const {
    return table && Data->Category == CardCategory::Desk;
}

// What lies on the card while it is on the desk.
void CardItem::DrawOnDesk() {
    coinIcon->GetNode().SetActive(table && table->Coins(*Data) > 0);
    // A card whose number changes but which has no dial keeps its printed number and goes on to
    // the switch.
    if (auto* dial = Property<CardPropertyIncreaseReduce>(); dial && GameEx::IsNumberChangableCard(*Data)) {
        dial->SetNum(Data->Number);
        return HideNumber();
    }
    const auto pictures = CommSprite::GetCardPropertyImage(Data->CardType);
    switch (Data->CardType) {
        case CardType::TimeBomb:
        case CardType::StepBomb:
            return DrawBomb();
        case CardType::Scissors: {
            // Half the difference in size brings the lower left corners together, and the inset
            // moves the picture inwards. A picture of 90 by 68 lands at (-40, -90).
            const Vec2 size = pictures.at(0)->size;
            return ShowPicture(*properties[0], pictures[0],
                               (size - CardSize) * 0.5f + Vec2{ScissorsInset, ScissorsInset});
        }
        default:
            return DrawHitsToTake(pictures);
    }
}

// A picture for each number of hits. It stands out below the card.
void CardItem::DrawHitsToTake(const std::vector<const Sprite*>& pictures) {
    const int hits = GameEx::HitsToTake(*Data);
    if (hits == 0) return;
    // More hits than pictures show the last one: with 3 pictures, 5 hits take index 2 and 1 hit
    // takes index 0. A card with hits to take needs at least one picture.
    const Sprite* picture = pictures.at(std::min<size_t>(hits, pictures.size()) - 1);
    // A picture 100 high is placed at -84 - 26.5 = -110.5, so its lower edge lies 26.5 below the
    // card's.
    ShowPicture(*properties[0], picture, {0, (picture->size.y - CardSize.y) / 2 - HitsDrop});
}

void CardItem::DrawBomb() {
    const auto pictures = CommSprite::GetCardPropertyImage(Data->CardType);
    // There has to be a picture for each image in properties, or at() throws.
    for (size_t i = 0; i < properties.size(); ++i) ShowPicture(*properties[i], pictures.at(i), BombPlace);
    progressText->SetActive(true);
    // Upright, however the card lies.
    progressText->GetNode().SetLocalEuler({0, 0, -ExtensionHelper::ToQuaternion(Data->Rotation).ToEuler().z});
    // Counts down as the table's steps go up; without a table the bomb is shown at full length.
    const int left = Rules::BombLength - (table ? table->Steps(*Data) : 0);
    progressText->SetText(std::to_string(left));
    // The cast matters: whole numbers would give 0 for anything short of the full length.
    properties[1]->SetFillAmount(static_cast<float>(left) / Rules::BombLength);
}

// Kinds without a number have a picture of their own, which is seen on both sides.
void CardItem::DrawFigure() {
    const auto pictures = CommSprite::GetCardPropertyImage(Data->CardType);
    HideNumber();
    ExtensionMethod::SetImageWithOriginSize(*front, pictures.at(0));
    if (Data->CardType == CardType::LockAndCloud) {
        ShowPicture(*properties[0], pictures[0], {0, 200});
        // Uses the third image, so properties needs at least three.
        ShowPicture(*properties[2], pictures[0], {0, -200});
    }
    if (Data->CardType == CardType::Add) ShowAddsLeft(Data->Param());
}

void CardItem::ShowAddsLeft(int cards) {
    paramsText->SetActive(cards > 0);
    paramsText->SetText(Fmt("+{0}", cards));
    paramsText->GetNode().SetLocalEuler({0, 0, SignTurn()});
}

void CardItem::ShowPicture(Image& image, const Sprite* sprite, Vec2 place) {
    ExtensionMethod::SetImageWithOriginSize(image, sprite);
    image.GetNode().SetLocalPosition(place);
    image.GetNode().SetActive(true);
}

void CardItem::RenewPropertyStatus(bool show) {
    propertyPrefabContainer->SetActive(show && cardProperty);
    // DrawOnDesk hid the printed number in favour of the dial. With the dial gone in flight, the
    // card would show no number at all.
    if (!show && GameEx::IsNumberChangableCard(*Data)) DrawNormalNumber();
}

// ---- what happens to the card

void CardItem::ShowCount(bool isBack) {
    if (waits) return;
    if (GameEx::IsNumberChangableCard(*Data)) {
        // An undo reverses the direction: Increase rolls up and its undo down, while other
        // changing kinds roll down and their undo up.
        const bool up = (Data->CardType == CardType::Increase) != isBack;
        if (auto* dial = Property<CardPropertyIncreaseReduce>()) dial->Roll(Data->Number, up);
        return;
    }
    // Here the table is needed, unlike in DrawBomb: a bomb without one must not get this far.
    const int left = Rules::BombLength - table->Steps(*Data);
    // The first sound is for less than half left. With a length of 10, 4 left would take index 0
    // and 5 left index 1. An undo is silent.
    if (!isBack) CommHelper::PlayAudio(ResPath::CardBoom[left * 2 < Rules::BombLength ? 0 : 1]);
    Log::Debug(LogTag, "炸弹牌[{0}]进度:{1}/{2}", Data->SerialNo, left, Rules::BombLength);
    DrawBomb();
}

// ---- signs to the player

void CardItem::AnimArrow(bool show) {
    // The swing repeats without end, so only this stops it, also when the arrow is shown twice.
    Tweens::Kill(*arrowTran);
    arrowTran->SetActive(show);
    // From where it hides no number: free cards have nothing under them, the stock has nothing over it.
    const bool fromAbove = Data && Data->Category == CardCategory::Stock;
    // Init calls this before a record is bound, hence the check of Data above. The sign mirrors
    // both picture and path: the arrow moves between 206 and 176 on its side of the card.
    const float side = fromAbove ? 1 : -1;
    arrowTran->SetLocalScale({1, side, 1});
    arrowTran->SetAnchoredPosition({0, 206 * side});
    if (show) Tweens::MoveAnchoredY(*arrowTran, 176 * side, 0.4f).SetLoops(-1, Tween::LoopKind::ThereAndBack);
}

// Dimmed by the dark plate under it, so that what lies below doesn't shine through.
void CardItem::ShowTied(bool isTied) {
    constexpr float dimming = 0.2f;
    // The plate's own state tells what was set last, so repeated calls from RenewUI don't start
    // the fade again.
    if (plate->GetNode().ActiveSelf() == isTied) return;
    plate->SetSprite(FrontSkin().Front);
    plate->GetNode().SetActive(isTied);
    // A fade still running would pull the alpha set below down again.
    Tweens::Kill(Face());
    if (isTied)
        Tweens::Fade(Face(), TranslucentAlpha, dimming);
    else
        Face().GetOrAdd<Engine::CanvasGroup>().alpha = 1;
}

void CardItem::Shake() {
    // The swings are relative, so they mustn't mix with a move under way or with an earlier shake.
    if (Tweens::Any(GetNode())) return;
    TweenSequence swings = Tweens::Sequence(GetNode());
    // The steps add up to 0, so the card ends where it began, after a quarter of a second.
    for (const float way : {12.0f, -24.0f, 20.0f, -14.0f, 6.0f})
        swings.Append(Tweens::MoveBy(GetNode(), {way, 0}, 0.05f));
}

}  // namespace Game
