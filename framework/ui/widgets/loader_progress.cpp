/*
 * Shows the shared progress on a bar and pushes it on when reports stay away. The creep goes
 * through LoaderHelper, which calls RenewProgress back here, so the shared value moves too and the
 * wait starts anew.
 */
#include "framework/ui/widgets/loader_progress.h"

#include "engine/basics/clock.h"
#include "engine/graphics/pictures.h"
#include "engine/widgets/image.h"
#include "framework/core/reports/log.h"

namespace Pellam {

COMPONENT(LoaderProgress)

void LoaderProgress::OnStart() {
    LoaderHelper::Register(TypeName, this);
    // Reports may have come before this view registered, so the bar starts from the value reached
    // so far.
    RenewProgress(LoaderHelper::CurrentProgress());
}

void LoaderProgress::OnFrame() {
    if (autoIncrease && _Progress < 1 && Clock::Current().RealSeconds() > _LastUpdateTime + time)
        LoaderHelper::RenewProgress();
}

void LoaderProgress::RenewProgress(float currentProgress) {
    Log::Debug(TypeName, "当前进度:{0}", currentProgress);
    _LastUpdateTime = Clock::Current().RealSeconds();
    progressBar->SetValue(currentProgress, true);
    _Progress = currentProgress;
}

void LoaderProgress::BeginLoad() {
    Log::Info(TypeName, "正在启动...");
    loader->SetActive(true);
}

void LoaderProgress::LoadCompleted() {
    // Brings _Progress to 1, which stops the creep in OnFrame.
    RenewProgress(1);
    Log::Info(TypeName, "加载完成");
    LoaderHelper::UnRegister(TypeName);
    loader->SetActive(false);
    for (const Image* image : loader->GetAllInChildren<Image>()) Pictures::Release(image->GetSprite());
}

}  // namespace Pellam
