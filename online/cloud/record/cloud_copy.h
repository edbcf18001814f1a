#pragma once

#include "online/cloud/record/firebase_entity.h"

namespace Game {

// Keeps the player's record and its copy in the cloud together. A copy that is ahead waits until the player has
// chosen between the two; any other is replaced.
class CloudCopy final : public SingleInstanceBase<CloudCopy> {
public:
    // Checks every copy that the cloud answers with.
    void Start();

    bool HasDataWaitSynchronize() const { return CloudInfo.has_value(); }
    const std::optional<FirebaseEntity>& Waiting() const { return CloudInfo; }

    void CheckUserData(const std::optional<FirebaseEntity>& entity);
    void SynchronizeCloudData(bool useCloudData, const FirebaseEntity& cloudInfo);

private:
    std::optional<FirebaseEntity> CloudInfo;
};

}  // namespace Game
