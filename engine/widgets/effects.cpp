/*
 * Drives timed effects that alter a graphic's meshes, and a steady spin. OnFrame turns elapsed
 * time into a factor from 0 to 1, SetFactor marks the node's graphic as changed, and ModifyMeshes
 * draws from that factor.
 */
#include "engine/widgets/effects.h"

#include "engine/graphics/image_mesh.h"
#include "engine/scene/game_time.h"

namespace Engine {

COMPONENT(GraphicEffect)
COMPONENT(Shine)
COMPONENT(DissolveAway)
COMPONENT(Spinner)

void GraphicEffect::Play() {
    playing = true;
    time = 0;
    SetFactor(0);
}

void GraphicEffect::SetFactor(float value) {
    if (std::exchange(factor, value) == value) return;
    if (auto* graphic = GetNode().Get<Graphic>()) graphic->MarkChanged();
}

void GraphicEffect::OnActivate() {
    if (autoPlay) Play();
}

void GraphicEffect::OnFrame() {
    if (!playing) return;
    time += GameTime::Frame();
    SetFactor(std::min(1.f, time / duration));
    // The factor rests at 1 from here on: for good without a loop, otherwise until the pause has
    // passed too.
    if (time < duration) return;
    if (!loop)
        playing = false;
    else if (time >= duration + pause)
        Play();
}

void Shine::ModifyMeshes(GraphicMeshes& meshes) {
    // New meshes are gathered apart, because growing the list while walking it would invalidate
    // the loop.
    if (Factor() <= 0 || Factor() >= 1) return;
    std::vector<Mesh> shining;
    for (const Mesh& mesh : meshes.face)
        shining.push_back(ShineMesh(mesh, GetNode().LocalRect(), Factor(), band, light));
    meshes.face.insert(meshes.face.end(), shining.begin(), shining.end());
}

void DissolveAway::ModifyMeshes(GraphicMeshes& meshes) {
    for (auto* layer : {&meshes.under, &meshes.face})
        for (Mesh& mesh : *layer) Dissolve(mesh, Factor());
}

void Spinner::OnFrame() {
    // 360 degrees over 60 seconds makes 6: at 4 turns a minute the node turns 24 degrees a second.
    const float turn = turnsPerMinute * 6 * GameTime::Frame();
    GetNode().SetLocalRotation(Quaternion::FromEuler({0, 0, -turn}) * GetNode().LocalRotation());
}

}  // namespace Engine
