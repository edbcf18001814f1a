#pragma once

#include "engine/widgets/text.h"
#include "framework/core/behaviour/singleton_component.h"
#include "game/common.h"

namespace Game {

// Brings the whole game up, step by step, while the loading page shows how far it is.
class ServiceLoader final : public SingletonComponent<ServiceLoader> {
protected:
    void Init() override;
    void OnStart() override { StartCoroutine(Initial()); }

private:
    Routine Initial();
    Routine ReportReferrer();
    Routine GiveUp(std::string reason);
    Routine AddProgress(float destionValue);

    Handle<Node> failure;
    Handle<Text> failureText;
    TEMPLATE_FIELDS(ServiceLoader, SingletonComponent<ServiceLoader>, failure, failureText)
};

}  // namespace Game
