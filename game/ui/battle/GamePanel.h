#pragma once

#include <vector>

#include "game/ui/bindings/GamePanelComponents.h"

namespace GameModule {
class EntityBase;
}

namespace UIModule {

// Lies over the board for the whole of a battle and follows it by its events.
class GamePanel : public GamePanelComponents {
 public:
  void OnCreated() override;
  // The opponent (a RankItemData), and the id of the opponent's artifact.
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  // The player's coins, and the time that is left.
  void UpdateInfo(const PanelArgs& args) override;
  // "DoAni": time is up.
  void InvokeMethod(std::string_view methodName, const PanelArgs& args) override;
  void OnTick() override;

  // --- Aiming an artifact
  // From where the finger went down to a place on the board.
  void ShowDragArrow(engine::Vec3 circleWorldPos, engine::Vec2 startScreenPos);
  void HideDragArrow() { ObjectArrowindicator()->SetActive(false); }
  // For one that reaches the whole board: blue where it would be fired.
  void ShowSelectLighting(bool isValid);
  void HideSelectLighting() { ObjectSelectLighting()->SetActive(false); }

  // Shows an element and its own children from behind, that is mirrored; the second one the element alone.
  static void RotateSelfAndImmediateChildren(engine::SceneObject& target);
  static void ApplyRotation(engine::SceneObject& target);

  void OnButtonExtendBtnGuidClicked() override;
  void OnButtonExtendBtnSurrenderClicked() override;
  void OnButtonExtendBtnSendEmojisClicked() override;
  void OnButtonExtendBtnEmojisThinkClicked() override;
  void OnButtonExtendBtnEmojisLaughClicked() override;
  void OnButtonExtendBtnEmojisCryClicked() override;
  void OnButtonExtendBtnEmojisAngryClicked() override;
  void OnButtonExtendBtnWordBg1Clicked() override;
  void OnButtonExtendBtnWordBg2Clicked() override;
  void OnButtonExtendBtnWordBg3Clicked() override;
  void OnButtonExtendBtnWordBg4Clicked() override;
  void OnButtonExtendBtnBanEmojisClicked() override;
  void OnButtonExtendImgRightProgressClicked() override;
  void OnBtnCloseClicked() override;

 private:
  // Tiles count for the side on whose land they lie, opened or not.
  void UpdateTopFile();
  void UpdateWoodNum(bool ofPlayer);
  void PlaceScore();
  void UpdatePlayerRoleCount(int count);
  void UpdateEnemyRoleCount(int count);
  engine::Task<> DoAni();
  void ResetClock();
  void GuideDoAni();
  void PlaceGuideButton();
  void PlayHorn(bool isEnemy);
  void PlayerHorn() { PlayHorn(false); }
  void EnemyHorn() { PlayHorn(true); }

  // --- What developers see of the opponent, GamePanelCheat.cpp
  void OnShowCheat();
  void UpdateEnemyCheatInfo();
  void ApplyEnemyArtifactCheatVisibility();

  // --- What both sides say, GamePanelChat.cpp
  struct Side {
    engine::SceneObject *word, *emote, *markers;
    engine::Label* text;
    engine::Skeletal* face;
    // Over what stands nearest to the main tower.
    engine::Ref<GameModule::EntityBase> anchor;
    engine::Sequence wordTween, emoteTween;
  };
  void CreateChat();
  void ShowChat();
  void HideChat();
  void FollowTowers();
  void SetImgEmojisBgState(bool active);
  engine::Task<> ShowEmojis(int id, bool isEnemy);
  void ShowWordText(const std::string& text, bool isEnemy);
  void EnemySendEmojis(int id) { ShowEmojis(id, true).Forget(); }
  void EnemySendWords(int number);
  void PlayerUseProp(const std::string& id) { ShowMarker(id, false); }
  void EnemyUseProp(const std::string& id) { ShowMarker(id, true); }
  // An emote from 1 to 4, or an artifact.
  void ShowMarker(const std::string& id, bool isEnemy);
  void RefreshBanEmojiState();
  void MaySpeak() { canShowSendEmojiUI = true; }

  engine::Vec2 _beginPos, guideBornPos;
  std::vector<Side> sides_;
  std::vector<engine::Label*> words_;
  std::vector<engine::Skeletal*> faces_;
  bool isShowSendEmojis = false, canShowSendEmojiUI = true, isScoreFolded_ = false;
};

}  // namespace UIModule
