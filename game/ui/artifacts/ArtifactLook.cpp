/*
 * Gives the artifact screens their shared parts: finding the record a panel is about, sorting and
 * filling lists, painting pictures, names and bars, driving the free summon button and opening the
 * forge. Nothing is kept here between calls; records are read from DataManager or PropManager each
 * time, so a screen brings itself up to date by calling again. The lookups may give null, while
 * the painters take a reference to the record, so a caller has to settle the null case between the
 * two.
 */
#include "game/ui/artifacts/ArtifactLook.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/presentation/PanelSparks.h"
#include "game/ui/framework/AdButtonExtend.h"
#include "game/ui/framework/PanelCode.h"

namespace UIModule::ArtifactLook {

using DataModule::RareLevel;
using DataModule::UserPropData;
using GameModule::PropManager;

namespace {

const engine::Colour kGreen = engine::Colour::Rgb(0x6fcf4a), kBlue = engine::Colour::Rgb(0x4fa9ff);

// Guards the uses of a rarity as an array index or as part of an asset path. A value outside R to
// SSSR gets no light and no effect.
bool IsRarity(RareLevel rareLevel) {
  return rareLevel >= RareLevel::R && rareLevel <= RareLevel::SSSR;
}

}  // namespace

Artifact FromArgs(const UIFramework::PanelArgs& args) {
  // A record handed over is taken as it is; an id is looked up, and may find nothing. Callers
  // therefore have to expect null in either case.
  if (args.Has<Artifact>(0)) return args.Get<Artifact>(0);
  return args.Has<std::string>(0) ? PropManager::Instance().GetPropData(args.Text(0)) : nullptr;
}

Artifact Live(const Artifact& artifact) {
  if (!artifact || artifact->infoId.empty()) return artifact;
  // The lookup goes by id, so a record object that has been replaced is found again. When it finds
  // nothing the old record is kept, which means that an artifact that was not null never becomes
  // null here.
  const Artifact now = PropManager::Instance().GetPropData(artifact->infoId);
  return now ? now : artifact;
}

Artifact Equipped() {
  const auto& records = DataModule::DataManager::newUserData;
  if (!records || !records->playerArtifactData) return nullptr;
  return PropManager::Instance().GetPropData(records->playerArtifactData->userEquipPropID);
}

std::vector<Artifact> InOrder(bool equippedFirst) {
  std::vector<Artifact> all;
  const auto& records = DataModule::DataManager::newUserData;
  if (!records || !records->playerArtifactData) return all;
  for (const Artifact& each : records->playerArtifactData->userPropDataList) {
    if (each) all.push_back(each);
  }
  const std::string equipped = equippedFirst ? records->playerArtifactData->userEquipPropID : "";
  // False sorts before true, so each part of the key puts the wanted ones first: the equipped one,
  // then owned, then the lower rarity. An owned SSSR thus comes before a locked R. The sort is
  // stable, so ties keep the order of the player's record.
  std::ranges::stable_sort(all, {}, [&equipped](const Artifact& each) {
    return std::tuple(each->infoId != equipped, !each->IsUnlock(), each->GetRareLevel());
  });
  return all;
}

void FillList(engine::LoopList* list, std::size_t count, std::function<engine::SceneObject*(int index)> make) {
  const int all = static_cast<int>(count);
  // The callback is taken over only on the first call; later ones pass theirs in vain. The first
  // one must therefore read data that stays current, not a copy made for that call.
  if (!list->IsInit()) {
    list->Init(all, std::move(make));
  } else if (list->Count() != all) {
    list->SetCount(all);
  } else {
    // With the same count the entries themselves may still have changed, so the cells are made to
    // show them again.
    list->Refresh();
  }
}

void TellNews() {
  GameModule::PacksTipManager::Instance().TryShowCharmGemDiamondCompensation();
  PropManager::Instance().GoOnWithEquipTutorial();
  const auto& records = DataModule::DataManager::newUserData;
  if (!records || !records->playerArtifactData) return;
  // Reads the flag and clears it in one step, ahead of the save, so that the cleared flag is what
  // gets stored and the event goes out once for each refund.
  if (!std::exchange(records->playerArtifactData->refundIsNews, false)) return;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerArtifactData>();
  EventManager::Instance().TriggerEvent(Events::ArtifactResourceReturn);
}

void ShowRefund() {
  GameModule::GameManager::Instance().ShowConfirmPanel(GetLocalization("FoundPanel_Hint"),
                                                       GetLocalization("ArtifactResourceReturn_Hint"),
                                                       GetLocalization("MainCityPanel_Sure"), true, {});
}

void ShowPicture(engine::Image* icon, engine::Skeletal* glow, const UserPropData& artifact) {
  UIFramework::ShowPicture(icon, artifact.GetInfo().iconPath).Forget();
  const RareLevel rareLevel = artifact.GetRareLevel();
  if (!glow || !IsRarity(rareLevel)) return;
  const std::string light =
      engine::Format("UpgraderCard/429-{0}/xingyaomibao4_bj_SkeletonData.asset", static_cast<int>(rareLevel) + 1);
  // One that shines already shines on.
  if (glow->Object().Tag() == light) return;
  // The tag is the memory of which light is running: the comparison above reads it on the next
  // call. Without it each repaint would start the animation from the beginning.
  glow->Object().SetTag(light);
  glow->SetKey(light);
  glow->Play(0, "action1", true);
}

void ShowName(engine::Label* name, const UserPropData& artifact) {
  name->SetText(GetLocalization(artifact.GetInfo().name));
  name->SetColour(GameModule::RareLevelManager::Instance().GetRareColor(artifact.GetRareLevel()));
}

void ShowUpgradeEffect(const engine::Image* icon, RareLevel rareLevel) {
  using StrConstants::AssetsPaths;
  // Indexed by the rarity's number, so the order has to follow the enum from R to SSSR. The check
  // below keeps the index within the four entries.
  static constexpr std::string_view kEffects[] = {AssetsPaths::MagicBuffGreen, AssetsPaths::MagicBuffBlue,
                                                  AssetsPaths::MagicBuffPurple, AssetsPaths::MagicBuffYellow};
  if (!icon || !IsRarity(rareLevel)) return;
  AssetsModule::ShowEffectOver(kEffects[static_cast<int>(rareLevel)], &icon->Object());
}

void ShowShare(engine::Image* bar, engine::Label* text, int count, int need, bool enough) {
  // A need of zero or less gives an empty bar instead of a division by zero; 12 of 20 fills it to
  // 0.6. The colour follows the caller's verdict and not this share, as more than the count may
  // decide it.
  bar->SetFill(need > 0 ? static_cast<float>(count) / static_cast<float>(need) : 0);
  bar->SetColour(enough ? kGreen : kBlue);
  text->SetText(engine::Format("{0}/{1}", count, need));
}

void ShowMost(engine::Image* bar, engine::Label* text) {
  bar->SetFill(1);
  bar->SetColour(kGreen);
  text->SetText("MAX");
}

void ShowFreeSummon(engine::SceneObject* button) {
  constexpr float kBesideMark = 31;
  const PropManager& props = PropManager::Instance();
  const bool isGift = props.freeSummon, ready = isGift || props.IsAdSummonReady();
  button->Get<AdButtonExtend>()->free = isGift;
  engine::SceneObject* caption = button->Find("TxtSummonAd");
  caption->Find("ImgSummonAd")->SetActive(!isGift);
  // Without the video mark the caption sits at 0; with it the caption moves 31 aside to make room.
  // The height stays as the scene has it.
  caption->SetRectPosition({isGift ? 0 : kBesideMark, caption->RectPosition().y});
  button->Find("TxtSummonTenAd")->SetActive(ready);
  engine::SceneObject* left = button->Find("TxtTimeLeft");
  // Written ahead of the early return below, because the time has to count down on each call even
  // while the button's state stays the same.
  if (!ready) left->Get<engine::Label>()->SetText(props.AdSummonTimeLeft());
  auto* press = button->Get<UIAnim::ButtonExtend>();
  // Grey as long as the time is shown.
  if (left->ActiveSelf() != ready && press->Interactable() == ready) return;
  // Reached only when the time label or the button disagrees with the new state. As this runs
  // every frame, the grey effect is not applied again without a change.
  left->SetActive(!ready);
  press->SetInteractable(ready);
  press->SetGrayState(!ready);
}

std::string QualityPath(std::string_view family, int quality) {
  return engine::Format("SpritesBundleNew/Common/Quality/{0}{1}.png", family, quality);
}

std::string TraitGround(int quality) {
  // Quality 0 gives picture 37 and quality 4 gives 41; numbers outside that range take the nearer
  // end, so the path stays within these five.
  return engine::Format("SpritesBundle/UIPanel/ArtifactDetailsPanel/bmp_BF_xsq_{0}.png",
                        37 + std::clamp(quality, 0, 4));
}

void OpenForge(const Artifact& artifact, const std::string& traitId, int unlockLevel) {
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::ArtifactEntryRefreshPanel, PanelPaths::NewArtifactEntryRefreshPanel),
                 {artifact, traitId, unlockLevel})
      .Forget();
}

}  // namespace UIModule::ArtifactLook
