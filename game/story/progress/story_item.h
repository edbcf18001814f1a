#pragma once

#include <vector>

#include "engine/widgets/image.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "game/common.h"

namespace Game {

// A piece of a chapter's picture. Its node is named after the piece's id.
class FragmentItem final : public UIBaseBehaviour {
public:
    void SetActive(bool active, bool anim);

protected:
    void Init() override;

private:
    Handle<Node> appearEffect;
    TEMPLATE_FIELDS(FragmentItem, UIBaseBehaviour, appearEffect)
};

// A chapter's picture behind the home screen.
class StoryItem final : public UIBaseBehaviour {
public:
    void UnlockFraments(const std::vector<int>& fragmentIds);
    void UnlockFrament(int fragmentId);  // for everybody to see
    void SetGameMode(bool flag);
    // It won't be needed again soon.
    void Release();

private:
    Handle<Image> img, gameBkg;
    Handle<Node> fragments;
    bool isGame = false;  // the table hides the picture
    TEMPLATE_FIELDS(StoryItem, UIBaseBehaviour, img, gameBkg, fragments)
};

}  // namespace Game
