/*
 * Feeds the element's place and rotation to its particles each tick and draws them, both in the
 * space of the panel's root canvas. Since OnTick and OnPaint share that space, particles keep
 * their places while the element moves.
 */
#include "engine/ui/ParticleGraphic.h"

#include "engine/base/Clock.h"
#include "engine/render/DrawList.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Panels.h"

namespace engine {
namespace {

// What the particles live in: the whole panel.
const SceneObject& PanelOf(const SceneObject& element) {
  const Canvas* root = Canvas::RootOf(element);
  return root ? root->Object() : element;
}

}  // namespace

void ParticleGraphic::SetPlaying(bool playing) {
  if (playing) {
    particles_.Play();
  } else {
    particles_.Stop();
  }
}

void ParticleGraphic::OnTick() {
  if (!particles_.Alive()) return;
  const SceneObject& panel = PanelOf(Object());
  particles_.Update(Clock::DeltaTime(), panel.ToLocal(Object().Position()), Object().Rotation());
  Changed();
}

void ParticleGraphic::OnPaint(Painter& painter) {
  if (particles_.Count() == 0) return;
  // The list is set for this element, so its transform is put back for whatever paints next.
  const Transform2 own = painter.list.CurrentTransform();
  painter.list.SetTransform(Panels::ToPixels(PanelOf(Object())));
  particles_.Draw(painter.list);
  painter.list.SetTransform(own);
}

}  // namespace engine
