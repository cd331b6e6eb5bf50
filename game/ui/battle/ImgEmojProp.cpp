/*
 * Shows a short-lived marker for an emote or artifact that a side has used, and puts equipped
 * emotes on skeletal elements. Init decides by the id which of the two it is, pops the marker up,
 * waits, shrinks it and destroys it. ShowArtifact can also be used alone for a picture that stays.
 * ShowEmote stands apart from the class, since the battle panel uses it for its buttons and
 * bubbles too.
 */
#include "game/ui/battle/ImgEmojProp.h"

#include <algorithm>

#include "engine/assets/Skeletal.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ImgEmojProp);

namespace UIModule {

using DataModule::DataManager;

namespace {

constexpr float kStays = 5.4f, kPop = 0.2f, kFull = 1.3f;
constexpr int kMostEmotes = 4;
constexpr engine::Colour kPlayer = engine::Colour::Rgb(0x1f5fa8), kEnemy = engine::Colour::Rgb(0xa8322a);

// The seconds for which an artifact works; 0 for one that strikes once.
float WorksFor(const DataModule::GlobalPropInfo& info, bool isEnemy) {
  if (info.isContinueProp != "1") return 0;
  const auto own = GameModule::PropManager::Instance().GetPropData(info.id);
  // The opponent's level comes from its AI; the player's from the owned artifact, or 1 if there is
  // none.
  const int level = isEnemy ? GameModule::AIBehaviourManager::Instance().propLevel : own ? own->level : 1;
  const auto values =
      ToolModule::StringTool::ToList(GameModule::PropBase::HasNewRules() ? info.value1 : info.value2, ';');
  if (values.empty()) return 0;
  // One value for each level from 1, clamped to the list: of "3;4;5", level 2 takes 4, level 7
  // takes 5 and level 0 takes 3.
  return ToFloat(values[static_cast<std::size_t>(std::clamp(level, 1, static_cast<int>(values.size())) - 1)]);
}

}  // namespace

engine::Task<> ShowEmote(engine::Skeletal* element, int place) {
  const auto& emotes = DataManager::newUserData->playerCustomizationData->playerExpressionData;
  // Place 0 wraps round to a huge index, so the one bound check below turns it away as well.
  const auto at = static_cast<std::size_t>(place - 1);
  if (!emotes || at >= emotes->UseExpression.size()) co_return;
  const auto* row = DataManager::GlobalInfo->GlobalExpressionInfos.Find(emotes->UseExpression[at]);
  if (!row || row->SpinePath.empty()) co_return;
  // The element may be gone by the time the data is loaded, so it is held by a reference and
  // tested after the wait.
  const engine::Ref<engine::Skeletal> shown = element;
  const auto data =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SkeletalData>(row->SpinePath);
  if (!data || !shown) co_return;
  shown->SetData(data);
  shown->Play(0, "animation", true);
}

const DataModule::GlobalPropInfo* ImgEmojProp::ShowArtifact(const std::string& id) {
  const auto* artifact = DataManager::GlobalInfo->propInfoList.Find(id);
  ObjectImgPropIcon()->SetActive(artifact);
  ObjectEmoj()->SetActive(false);
  if (artifact) ShowPicture(ImageImgPropIcon(), artifact->iconPath).Forget();
  return artifact;
}

engine::Task<> ImgEmojProp::Init(std::string id, bool isEnemy) {
  // Ids up to 4 are places of emotes, so an artifact must have a higher number.
  const bool isEmote = ToInt(id) <= kMostEmotes;
  const auto* artifact = ShowArtifact(isEmote ? "" : id);
  // Has to follow ShowArtifact, which switches the emote off.
  ObjectEmoj()->SetActive(isEmote);
  ImageImgEmojProp()->SetRimColour(isEnemy ? kEnemy : kPlayer);
  if (isEmote) ShowEmote(SkeletalEmoj(), ToInt(id)).Forget();
  engine::ScaleTo(&Object(), kFull, kPop).SetEase(engine::Ease::OutBack);
  // An artifact that works for 8 seconds keeps its marker for 8; one that works for 3, or strikes
  // once, keeps it for 5.4.
  co_await engine::Seconds(artifact ? std::max(kStays, WorksFor(*artifact, isEnemy)) : kStays);
  co_await engine::ScaleTo(&Object(), 0.f, kPop).SetEase(engine::Ease::InBack);
  engine::Destroy(&Object());
}

}  // namespace UIModule
