/*
 * Switches a small button between its name and a countdown, each hiding the other, and loads its
 * still or moving picture.
 */
#include "game/ui/lobby/GiftBtn.h"

#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, GiftBtn);

namespace UIModule {

bool GiftBtn::ShowCutDowning() const {
  return ObjectCutDowmBG()->ActiveSelf();
}

void GiftBtn::HideCutDown() {
  ObjectCutDowmBG()->SetActive(false);
}

void GiftBtn::UpdateName(std::string_view text) {
  LabelName()->SetText(text);
  HideCutDown();
  ObjectNameBg()->SetActive(true);
}

void GiftBtn::UpdateCutDown(std::string_view timeStr) {
  ObjectNameBg()->SetActive(false);
  ObjectCutDowmBG()->SetActive(true);
  LabelCutDowmText()->SetText(timeStr);
}

engine::Task<> GiftBtn::Load(std::string path, bool moves) {
  // The path is noted before the load starts, so asking for the same one again does nothing, even
  // while it loads.
  if (std::exchange(shown_, path) == path) co_return;
  loads_.Begin();
  if (moves) {
    SkeletalspineEff()->SetData(co_await loads_.Moving(path));
    SkeletalspineEff()->SetClip("idle");
  } else {
    ImageIcon()->SetSprite(co_await loads_.Picture(path));
  }
  // Switched after the load, so that the former kind stays until then.
  ObjectIcon()->SetActive(!moves);
  ObjectspineEff()->SetActive(moves);
}

}  // namespace UIModule
