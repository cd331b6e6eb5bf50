#include "game/ui/lobby/LoadingPanel.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/PartType.h"

PANEL_CLASS(UIModule, LoadingPanel);

namespace UIModule {

engine::Label* LoadingPanel::Label(std::string_view path) const {
  const engine::SceneObject* element = Object().Find(path);
  return element ? element->Get<engine::Label>() : nullptr;
}

void LoadingPanel::OnStarted() {
  if (const engine::Label* label = Label("LoadingText")) loadingText_ = label->GetText();
  if (engine::SceneObject* again = Object().Find("Wait/AgainBtn")) {
    if (auto* button = again->Get<engine::Button>()) button->OnClick().Add([] { engine::Scene::Load(); });
  }
  UpdateInfo(0);
}

void LoadingPanel::UpdateInfo(float progress) {
  if (!isProgressBarActive_) return;
  if (engine::SceneObject* bar = Object().Find("ProgressBack/ProgressImg")) {
    if (auto* image = bar->Get<engine::Image>()) image->SetFill(progress);
  }
  if (engine::Label* label = Label("ProgressBack/ProgressText")) {
    label->SetText(std::to_string(engine::TruncateToInt(progress * 100)) + "%");
  }
}

void LoadingPanel::ShowWait(std::string_view text) {
  if (engine::SceneObject* wait = Object().Find("Wait")) wait->SetActive(true);
  if (engine::Label* label = Label("Wait/WaitText")) label->SetText(text);
}

void LoadingPanel::HideWait() {
  if (engine::SceneObject* wait = Object().Find("Wait")) wait->SetActive(false);
}

void LoadingPanel::OnTick() {
  constexpr float kStep = 0.7f;
  constexpr int kDots = 3;
  sinceLastDot_ += engine::Clock::DeltaTime();
  if (sinceLastDot_ <= kStep || loadingText_.size() < kDots) return;
  sinceLastDot_ = 0;
  if (engine::Label* label = Label("LoadingText")) {
    label->SetText(std::string_view(loadingText_).substr(0, loadingText_.size() - kDots + dotNumber_));
  }
  dotNumber_ = (dotNumber_ + 1) % (kDots + 1);
}

}  // namespace UIModule
