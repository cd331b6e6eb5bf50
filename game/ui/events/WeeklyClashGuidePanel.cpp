/*
 * Plays the clash's three icons and the arrows between them as a chain of pop-ups, and offers
 * ShowSchedule, with which the clash's views open the page of the schedule together with this
 * guide.
 */
#include "game/ui/events/WeeklyClashGuidePanel.h"

#include "engine/tween/SceneTweens.h"
#include "game/meta/loop/GameManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, WeeklyClashGuidePanel);

namespace UIModule {

void WeeklyClashGuidePanel::ShowSchedule() {
  GameModule::GameManager::Instance().ShowConfirmPanel(GetLocalization("Season_Introduce"),
                                                       GetLocalization("Season_WeeklyClashScheduleDescription"),
                                                       GetLocalization("MainCityPanel_Sure"), true, [](bool) {});
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::WeeklyClashGuidePanel, PanelPaths::NewWeeklyClashGuidePanel))
      .Forget();
}

engine::Task<> WeeklyClashGuidePanel::Show(PanelArgs args) {
  co_await WeeklyClashGuidePanelComponents::Show(args);
  UpdateInfo({});
}

void WeeklyClashGuidePanel::UpdateInfo(const PanelArgs& args) {
  constexpr float kSeconds = 0.2f;
  // Each delay counts from the same moment, not from the end of the step before. The last part
  // starts at 0.75 s and is full-sized at 0.95 s.
  const std::pair<engine::SceneObject*, float> steps[] = {{ObjectImgIcon1(), 0.f},
                                                          {ObjectImgArrow1(), 0.15f},
                                                          {ObjectImgIcon2(), 0.35f},
                                                          {ObjectImgArrow2(), 0.55f},
                                                          {ObjectImgIcon3(), 0.75f}};
  for (const auto& [part, delay] : steps) {
    // A tween left from an earlier run would pull at the same scale as the new one, so it goes
    // before the part is set to 0.
    engine::Tween::KillTarget(part);
    part->SetLocalScale(0);
    engine::ScaleTo(part, 1, kSeconds).SetDelay(delay);
  }
}

void WeeklyClashGuidePanel::OnButtonExtendBGClicked() {
  WeeklyClashGuidePanelComponents::OnButtonExtendBGClicked();
  Hide();
}

}  // namespace UIModule
