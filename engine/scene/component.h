#pragma once

#include "engine/scene/fields.h"
#include "engine/scene/object.h"

namespace Engine {

class Node;

// A piece of behaviour or looks on a node. The scene calls its hooks:
// - OnCreate: once, when its whole template stands and all references are bound; parents first, active or
// not;
// - OnStart: once, before the first OnFrame;
// - OnFrame: every frame while its node is active in the hierarchy;
// - OnActivate and OnDeactivate: when that changes;
// - OnDestroy: once.
class Component : public Object {
public:
    Node& GetNode() const { return *node; }
    bool IsActive() const;

    virtual const char* ClassName() const { return "Component"; }
    virtual void BindFields(FieldBinder&) {}

protected:
    virtual void OnCreate() {}
    virtual void OnStart() {}
    virtual void OnFrame() { hasFrameHook = false; }  // who has none is asked only once
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}
    virtual void OnDestroy() {}

private:
    friend class Node;
    friend class Scene;
    Node* node = nullptr;
    bool created = false;
    bool started = false;
    bool hasFrameHook = true;
};

}  // namespace Engine
