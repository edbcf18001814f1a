#include "game/shell/short_of_coins.h"

#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"

namespace Game {

void OfferCoins(Popup& popup) {
    popup.Close(true);
    MsgBox::LocalizationToast("txtShortOfCoins");
    CommHelper::OpenStore(false,
                          [id = popup.Id()](bool, const PageData&) { PopupManager::Instance().Enqueue(id); });
}

}  // namespace Game
