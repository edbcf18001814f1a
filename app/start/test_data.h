#pragma once

#include "engine/basics/record.h"
#include "engine/widgets/input_field.h"
#include "framework/core/behaviour/singleton_component.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"
#include "game/data/services/accounts.h"

namespace Game {

struct TestDeviceEntity {
    std::string UserName, UserId, FacebookId, DeviceId;
    std::string ToString() const;
    RECORD(UserName, UserId, FacebookId, DeviceId)
};

// A panel for the developers, on the devices that TestDeviceConf names: it sets what the player owns,
// starts a level again, opens the pages that nothing else leads to, and tries what nothing else does.
class TestData final : public SingletonComponent<TestData>, public ITestData {
public:
    // Once, at the end of the start.
    void AfterInitalCompleted();
    bool IsTestDevice() override;
    void ShowSettingGameInfo() override;

protected:
    void Init() override;

private:
    void LoadDevices();
    void Confirm();
    void Close();

    Handle<Node> setGameInfoContainer, pages, trials;
    Handle<YQButton> confirmBtn, closeBtn, restartButton;
    Handle<InputField> inputLevel, inputCoin, inputDiamond;
    std::vector<TestDeviceEntity> _TestDeviceList;
    std::string _TestUserName;
    TEMPLATE_FIELDS(TestData, SingletonComponent<TestData>, setGameInfoContainer, pages, trials, confirmBtn,
                    closeBtn, restartButton, inputLevel, inputCoin, inputDiamond)
};

}  // namespace Game
