// Emotes and phrases over the main towers, and at the sides what has just been used.
#include <algorithm>

#include "engine/tween/SceneTweens.h"
#include "game/backend/services/game/PlayerCustomizationManager.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/presentation/UITool.h"
#include "game/ui/battle/GamePanel.h"
#include "game/ui/battle/ImgEmojProp.h"
#include "game/ui/framework/PanelCode.h"

namespace UIModule {

using DataModule::DataManager;
using engine::Ease;
using engine::Vec2;

namespace {

// Seconds for a bubble to pop up and to shrink away; the phrases also use kGrow as the length of
// their fade.
constexpr float kGrow = 0.3f, kShrink = 0.2f;
constexpr float kWordHeight = 100, kEmoteHeight = 80, kTopBar = 200;

DataModule::PlayerCustomizationData& Look() {
  return *DataManager::newUserData->playerCustomizationData;
}

// Stops whatever tween still runs on the element, so that quick toggling does not leave two tweens
// pulling at one scale; the new one starts from the scale reached so far.
void ScaleBy(engine::SceneObject* element, float scale, Ease ease) {
  engine::Tween::KillTarget(element);
  engine::ScaleTo(element, scale, kShrink).SetEase(ease);
}

}  // namespace

// Has to run before the other methods here, which index these lists without checking them. Emotes
// and phrases are numbered from 1, so number n is found at index n - 1.
void GamePanel::CreateChat() {
  words_ = {LabelTxtWord1(), LabelTxtWord2(), LabelTxtWord3(), LabelTxtWord4()};
  faces_ = {SkeletalBtnEmojisThink(), SkeletalBtnEmojisLaugh(), SkeletalBtnEmojisCry(), SkeletalBtnEmojisAngry()};
  // The player goes in first and the opponent second, because sides_ is indexed by the bool
  // isEnemy: false is 0, true is 1.
  sides_.push_back({ObjectImgWordPlayerBg(), ObjectImgEmojPlayerBg(), ObjectImgPropEmojiLeftRoot(),
                    LabelTxtWordPlayer(), SkeletalEmojPlayer()});
  sides_.push_back({ObjectImgWordEnemyBg(), ObjectImgEmojEnemyBg(), ObjectImgPropEmojiRightRoot(), LabelTxtWordEnemy(),
                    SkeletalEmojEnemy()});
}

void GamePanel::ShowChat() {
  // The four loads run side by side and are not awaited, so a button can get its emote a little
  // after the panel appears.
  for (std::size_t i = 0; i < faces_.size(); ++i) ShowEmote(faces_[i], static_cast<int>(i) + 1).Forget();
  RefreshBanEmojiState();
}

void GamePanel::HideChat() {
  isShowSendEmojis = false;
  // Set by hand, because the sequences whose last step would call MaySpeak are killed below.
  canShowSendEmojiUI = true;
  engine::Tween::KillTarget(ObjectImgEmojisBg());
  ObjectImgEmojisBg()->SetLocalScale(0);
  for (Side& side : sides_) {
    side.anchor = nullptr;
    for (engine::Sequence* tween : {&side.wordTween, &side.emoteTween}) tween->Kill();
    side.word->SetLocalScale(0);
    side.emote->SetLocalScale(0);
    RemoveChildren(side.markers);
  }
}

void GamePanel::FollowTowers() {
  for (Side& side : sides_) {
    // A side without an anchor keeps its bubbles where they are.
    if (!side.anchor) continue;
    const Vec2 point = ToolModule::UITool::WorldToUgui(side.anchor->Place(), Object());
    // Over the tower, but never over the time that is left.
    const auto place = [&](engine::SceneObject* bubble, float height) {
      // Heights are measured from the middle of the panel, hence the half. In a panel 1920 high, a
      // bubble 100 high may go up to 960 - 200 - 100 = 660; a tower at 600 would put the phrase at
      // 700, so it is held at 660.
      const float highest = Object().RectSize().y / 2 - kTopBar - bubble->RectSize().y;
      bubble->SetRectPosition({point.x, std::min(point.y + height, highest)});
    };
    place(side.word, kWordHeight);
    place(side.emote, kEmoteHeight);
  }
}

// --- The player speaks

void GamePanel::SetImgEmojisBgState(bool active) {
  // The flag turns at once and not when the tween ends, so a click during the animation reverses
  // it.
  isShowSendEmojis = active;
  ScaleBy(ObjectImgEmojisBg(), active ? 1 : 0, active ? Ease::OutBack : Ease::InBack);
}

void GamePanel::OnButtonExtendBtnSendEmojisClicked() {
  if (!canShowSendEmojiUI) return;
  GamePanelComponents::OnButtonExtendBtnSendEmojisClicked();
  SetImgEmojisBgState(!isShowSendEmojis);
}

// Shows emote `id`, from 1 to 4, over the tower of a side and adds a marker for it. Only the
// player is locked out of speaking meanwhile; the opponent may send again at any moment.
engine::Task<> GamePanel::ShowEmojis(int id, bool isEnemy) {
  constexpr float kStays = 5;
  Side& side = sides_[isEnemy];
  // It asks for the other side's.
  side.anchor = GameModule::BattleSearch::GetMainTowerNearArchitecture(!isEnemy);
  // Leaves before the lock is set, since without a sequence nothing would lift it again.
  if (!side.anchor) co_return;
  if (!isEnemy) {
    // Locked before the wait below; otherwise a second click could start another emote while the
    // first is still loading.
    canShowSendEmojiUI = false;
    SetImgEmojisBgState(false);
    EventManager::Instance().TriggerEvent(Events::PlayerSendEmoji);
  }
  // Awaited so that the bubble does not open with the previous emote still in it.
  co_await ShowEmote(side.face, id);
  ShowMarker(std::to_string(id), isEnemy);
  // An earlier sequence of the same side would otherwise go on and shrink the new bubble too soon.
  side.emoteTween.Kill();
  side.emoteTween = engine::Sequence::Make(side.emote);
  // For the player the lock lasts 0.3 + 5 + 0.2 = 5.5 seconds after loading, until the final call
  // lifts it.
  side.emoteTween.Append(engine::ScaleTo(side.emote, 1, kGrow).SetEase(Ease::OutBack))
      .AppendInterval(kStays)
      .Append(engine::ScaleTo(side.emote, 0.f, kShrink).SetEase(Ease::InBack))
      .AppendCall([this, isEnemy] {
        if (!isEnemy) MaySpeak();
      });
}

// Works like ShowEmojis but has nothing to load and adds no marker. The player is locked for 0.3 +
// 1.5 + 0.3 = 2.1 seconds.
void GamePanel::ShowWordText(const std::string& text, bool isEnemy) {
  constexpr float kStays = 1.5f, kMargin = 140, kRise = 60, kHighest = 120;
  Side& side = sides_[isEnemy];
  side.anchor = GameModule::BattleSearch::GetMainTowerNearArchitecture(!isEnemy);
  if (!side.anchor) return;
  if (!isEnemy) {
    EventManager::Instance().TriggerEvent(Events::PlayerSendEmoji);
    canShowSendEmojiUI = false;
    SetImgEmojisBgState(false);
  }
  side.text->SetText(text);
  // The bubble grows with its text, but only to a fixed height: a text of 200 by 50 gives 340 by
  // 110, and one 80 high gives 120 instead of 140.
  const Vec2 wanted = side.text->Wanted(engine::UiPart::kAnyWidth);
  side.word->SetRectSize({wanted.x + kMargin, std::min(wanted.y + kRise, kHighest)});
  auto* group = side.word->Get<engine::CanvasGroup>();
  // Killed before alpha is reset, since a fade still running would go on lowering it.
  side.wordTween.Kill();
  group->SetAlpha(1);
  side.wordTween = engine::Sequence::Make(side.word);
  side.wordTween.Append(engine::ScaleTo(side.word, 1, kGrow).SetEase(Ease::OutBack))
      .AppendInterval(kStays)
      .Append(engine::Tween::Value(
          1, 0, kGrow, [group](float alpha) { group->SetAlpha(alpha); }, group))
      .AppendCall([this, isEnemy, word = side.word] {
        // The fade leaves the bubble invisible but at full scale; back at 0, it can pop up again
        // next time.
        word->SetLocalScale(0);
        if (!isEnemy) MaySpeak();
      });
}

void GamePanel::EnemySendWords(int number) {
  // The opponent uses the texts on the player's own phrase buttons. Number 3 takes index 2; 1 and
  // whatever lies outside 2 to 4 take the first phrase.
  ShowWordText(words_[static_cast<std::size_t>(number >= 2 && number <= 4 ? number - 1 : 0)]->GetText(), true);
}

void GamePanel::OnButtonExtendBtnEmojisThinkClicked() {
  GamePanelComponents::OnButtonExtendBtnEmojisThinkClicked();
  // Tested again on each choice, because the buttons are still there while the list shrinks away
  // after the player has spoken.
  if (canShowSendEmojiUI) ShowEmojis(1, false).Forget();
}
void GamePanel::OnButtonExtendBtnEmojisLaughClicked() {
  GamePanelComponents::OnButtonExtendBtnEmojisLaughClicked();
  if (canShowSendEmojiUI) ShowEmojis(2, false).Forget();
}
void GamePanel::OnButtonExtendBtnEmojisCryClicked() {
  GamePanelComponents::OnButtonExtendBtnEmojisCryClicked();
  if (canShowSendEmojiUI) ShowEmojis(3, false).Forget();
}
void GamePanel::OnButtonExtendBtnEmojisAngryClicked() {
  GamePanelComponents::OnButtonExtendBtnEmojisAngryClicked();
  if (canShowSendEmojiUI) ShowEmojis(4, false).Forget();
}
void GamePanel::OnButtonExtendBtnWordBg1Clicked() {
  GamePanelComponents::OnButtonExtendBtnWordBg1Clicked();
  if (canShowSendEmojiUI) ShowWordText(words_[0]->GetText(), false);
}
void GamePanel::OnButtonExtendBtnWordBg2Clicked() {
  GamePanelComponents::OnButtonExtendBtnWordBg2Clicked();
  if (canShowSendEmojiUI) ShowWordText(words_[1]->GetText(), false);
}
void GamePanel::OnButtonExtendBtnWordBg3Clicked() {
  GamePanelComponents::OnButtonExtendBtnWordBg3Clicked();
  if (canShowSendEmojiUI) ShowWordText(words_[2]->GetText(), false);
}
void GamePanel::OnButtonExtendBtnWordBg4Clicked() {
  GamePanelComponents::OnButtonExtendBtnWordBg4Clicked();
  if (canShowSendEmojiUI) ShowWordText(words_[3]->GetText(), false);
}

// --- The opponent may be silenced

void GamePanel::RefreshBanEmojiState() {
  ObjectImgBanIcon()->SetActive(!Look().oepnAiSendEmoji);
}

void GamePanel::OnButtonExtendBtnBanEmojisClicked() {
  GamePanelComponents::OnButtonExtendBtnBanEmojisClicked();
  GameModule::PlayerCustomizationManager::Instance().ChangeAiSendEmoji(!Look().oepnAiSendEmoji);
  // Reads the flag anew, so it has to follow the change.
  RefreshBanEmojiState();
}

// --- Markers

void GamePanel::ShowMarker(const std::string& id, bool isEnemy) {
  engine::SceneObject* marker = engine::Layouts::Make("ImgEmojProp", sides_[isEnemy].markers);
  if (!marker) return;
  // The newest marker goes first among its siblings.
  marker->SetSiblingIndex(0);
  // Not awaited: each marker times itself and destroys itself at the end, so several can be
  // present at once.
  marker->Get<ImgEmojProp>()->Init(id, isEnemy).Forget();
}

}  // namespace UIModule
