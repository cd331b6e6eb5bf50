#include "game/ui/battle/GamePanel.h"

#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, GamePanel);

namespace UIModule {

using GameModule::BattleGameSceneManager;

namespace {

// Both bars share one width; a side that holds anything has a little more, for its round ends.
void SetWidth(engine::SceneObject& bar, int count, int total) {
  constexpr float kMaxHexProgressWidth = 871, kEnds = 15;
  const float width =
      count < 1 ? 0 : static_cast<float>(count) * kMaxHexProgressWidth / static_cast<float>(total) + kEnds;
  bar.SetRectSize({width, bar.RectSize().y});
}

}  // namespace

void GamePanel::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::BothHexCountChange, this, &GamePanel::UpdateTopFile);
  events.StartListening(Events::CraetHexEnd, this, &GamePanel::UpdateTopFile);
}

engine::Task<> GamePanel::Show(PanelArgs args) {
  co_await GamePanelComponents::Show(args);
  UpdateTopFile();
}

void GamePanel::UpdateInfo(const PanelArgs& args) {
  LabelTxtCoinNum()->SetText(std::to_string(args.Get<int>(0)));
  LabelTxtTime()->SetText(args.Text(1));
}

void GamePanel::InvokeMethod(std::string_view methodName, const PanelArgs& args) {
  if (methodName == "DoAni") LabelTxtTime()->SetText("00:00");
}

void GamePanel::UpdateTopFile() {
  const auto& scene = BattleGameSceneManager::Instance();
  const int left = scene.HexCount(false), right = scene.HexCount(true);
  LabelTxtLeftNum()->SetText(std::to_string(left));
  LabelTxtRightNum()->SetText(std::to_string(right));
  SetWidth(*ObjectImgLeftProgress(), left, left + right);
  SetWidth(*ObjectImgRightProgress(), right, left + right);
}

}  // namespace UIModule
