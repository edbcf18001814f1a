#pragma once

#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/widgets/loader_helper.h"

namespace Pellam {

// The bar of the loading page. It creeps forward while nobody reports progress.
class LoaderProgress final : public UIBaseBehaviour, public ILoadProgress {
public:
    void BeginLoad() override;
    void RenewProgress(float currentProgress) override;
    void LoadCompleted() override;
    void HideProgress(bool isHide) override { progressBar->SetActive(!isHide); }

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override { LoaderHelper::UnRegister(TypeName); }

private:
    Handle<ProgressBar> progressBar;
    Handle<Node> loader;
    bool autoIncrease = true;
    float time = 0.1f;  // seconds without a report after which it creeps
    double _LastUpdateTime = 0;
    float _Progress = 0;
    TEMPLATE_FIELDS(LoaderProgress, UIBaseBehaviour, progressBar, loader, autoIncrease, time)
};

}  // namespace Pellam
