/*
 * Lets the player change name and head picture, and makes a change known to the rest of the game.
 * Each opening fills the list anew with items from a pool; `_Images` only points to them, and the
 * choice itself lives in their HasSelected. Confirm compares the input with UserInfo, writes what
 * differs and calls Publish, which broadcasts, logs, saves and updates the online profile.
 */
#include "online/cloud/social/edit_profile_popup.h"

#include "engine/basics/random.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/accounts.h"
#include "game/data/tables/res_path.h"
#include "online/cloud/record/fire_base_manager.h"

namespace Game {

COMPONENT(EditProfilePopup)

void EditProfilePopup::BeforeFirstOpen() {
    // The other methods use the pool without checking it, so it has to be made before the list is
    // first filled.
    _ObjPool.emplace(itemPrfab, 5, &ObjPool::CreatePoolContainer(scrollRect->GetNode(), Id() + "Pool"));
    confirmButton->AddListener([this] { Confirm(); });
}

void EditProfilePopup::BeforeOpen() {
    if (const std::string& name = UserInfo::Instance().UserName; !name.empty()) inputText->SetText(name);
    inputText->Focus();
    InitialImageList();
}

void EditProfilePopup::BeforeClose() {
    // The pointers go first, so that none is left to an item that the pool may hand out again.
    _Images.clear();
    _ObjPool->BackToPool();
}

// ---- pictures

// The one from the player's account comes first, once it has arrived.
void EditProfilePopup::InitialImageList() {
    _Images.clear();
    _ObjPool->BackToPool();
    const UserInfo& user = UserInfo::Instance();
    auto pictures = CommSprite::GetInnerHeaImages();
    // Counted before the account's picture joins, so that the log can tell the two kinds apart.
    const size_t builtIn = pictures.size();
    Log::Info(_LogTag(), "Facebook图像:" + user.FacebookHeadImage);
    if (const std::string& address = user.FacebookHeadImage; !address.empty()) {
        const Sprite* own =
            ICacheHelper::Current().GetHeadImage(UserInfoEx::GetKey(user), address, "Profile");
        // Null means that the picture isn't on this computer yet; the list then does without it
        // until it is filled again.
        if (own) pictures.insert(pictures.begin(), {address, own});
    }
    for (const auto& picture : pictures) {
        auto& item = _ObjPool->GetObject<InnerHeadImageItemUI>(*itemContainer);
        item.Initial(picture, [this](InnerHeadImageItemUI& chosen) { SetSelected(chosen); });
        _Images[item.ImageName] = &item;
    }
    Log::Info(_LogTag(), "内置图像总数:{0},Facebook头像数:{1}", builtIn, _Images.size() - builtIn);
    scrollRect->StopMovement();
    scrollRect->SetPosition(Axis::Y, 1);
    // SelectCurrent dereferences an entry, so it must not run on an empty list.
    if (!_Images.empty()) SelectCurrent();
}

// Without a saved picture one is drawn at random, with 8 pictures an index from 0 to 7; as it
// differs from the empty HeadImage, confirming saves it. A built-in picture is looked up by name,
// and whatever else is saved falls back to the first entry.
void EditProfilePopup::SelectCurrent() {
    const std::string& current = UserInfo::Instance().HeadImage;
    auto chosen = _Images.begin();
    if (current.empty())
        std::advance(chosen, Dice().Between(0, static_cast<int>(_Images.size()) - 1));
    else if (current.starts_with(ResPath::InnerImageNamePrefix) && _Images.contains(current))
        chosen = _Images.find(current);
    SetSelected(*chosen->second);
}

void EditProfilePopup::SetSelected(InnerHeadImageItemUI& item) {
    // Each item is told on or off, so choosing one clears the one before, and Selected can stop at
    // the first it finds.
    for (const auto& [name, other] : _Images) other->SeStatus(other == &item);
}

const InnerHeadImageItemUI* EditProfilePopup::Selected() const {
    for (const auto& [name, item] : _Images)
        if (item->HasSelected) return item;
    return nullptr;
}

// ---- the change

void EditProfilePopup::Confirm() {
    const std::string name(Trim(inputText->GetText()));
    // A name of nothing but blanks is refused: the popup stays open and the field gets the focus
    // back.
    if (name.empty()) return inputText->Focus();
    UserInfo& user = UserInfo::Instance();
    std::string remark;
    if (const std::string old = user.Name(); old != name) {
        remark = "修改昵称:" + old + "-->" + name;
        user.UserName = name;
    }
    if (const auto* picture = Selected(); picture && picture->ImageName != user.HeadImage) {
        // `remark` is also the sign that something has changed, so each change must add to it. It
        // has to be built before the next line overwrites the old name of the picture. Both
        // changes together read "修改昵称:A-->B,修改图像:C-->D".
        remark += (remark.empty() ? "修改图像:" : ",修改图像:") + user.HeadImage + "-->" + picture->ImageName;
        user.HeadImage = picture->ImageName;
    }
    if (remark.empty())
        Log::Info(_LogTag(), "信息没有做任何修改");
    else
        Publish(remark);
    Close(remark.empty());
}

void EditProfilePopup::Publish(const std::string& remark) {
    Log::Info(_LogTag(), remark);
    // Confirm has already set the new values, so listeners read those and not the old ones.
    MessageHub::Instance().Broadcast(MessageId::EditProfile);
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(TypeName, EventCategory::Feedback, "EditProfile", "", remark));
    SaveManager::Instance().Save();
    FireBaseManager::Instance().UpdateProfile();
}

}  // namespace Game
