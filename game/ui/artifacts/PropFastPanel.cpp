/*
 * Shows the equipped artifact with its effects and the price of its next level, and lets the
 * player upgrade or replace it. One class serves several layouts: HasTraits tells the newer rules
 * from the older, and the presence of ObjectEquipContent tells the layout of a single level from
 * the one that sets two levels side by side. UpdateView draws everything from _equipUserPropData.
 * That record is fetched anew for each update and before an upgrade or a way on to another panel,
 * since another artifact may have been equipped meanwhile.
 */
#include "game/ui/artifacts/PropFastPanel.h"

#include <algorithm>

#include "engine/base/EnumNames.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/UserPropData.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalPropRareLevelInfo.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/artifacts/ArtifactStarLevelUI.h"
#include "game/ui/artifacts/ForgelItem.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/CloseAtOnce.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/ReportedPicture.h"

PANEL_CLASS(UIModule, PropFastPanel);

namespace UIModule {

using DataModule::DataManager;
using DataModule::RareLevel;
using engine::Log;
using GameModule::PropDesHint;
using GameModule::PropManager;

namespace {

// Where the row of a rarity names no colour.
constexpr std::uint32_t kNameColours[] = {0x79dc4e, 0x27aef7, 0xdb58fa, 0xfcee28};

// From 0; none for what no artifact is.
std::optional<int> QualityOf(std::string_view rareLevel) {
  const auto rarity = engine::ParseEnum<RareLevel>(rareLevel);
  // The check of the range also keeps the result fit to be an index into kNameColours.
  const bool known = rarity && *rarity >= RareLevel::R && *rarity <= RareLevel::SSSR;
  return known ? std::optional(static_cast<int>(*rarity)) : std::nullopt;
}

}  // namespace

void PropFastPanel::OnCreated() {
  // The layouts have different outer frames, so the tween moves the one that exists.
  SetTweenRoot(ObjectEquipContent() ? ObjectEquipContent() : ObjectImgTopBg());
  EventManager& events = EventManager::Instance();
  // The event may come while the panel is closed, when Hide would send its own event for nothing.
  events.StartListening(Events::ClosePropFastPanel, this, [this] {
    if (IsShowing()) Hide();
  });
  events.StartListening(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI, this, &PropFastPanel::EventUpdateView);
}

engine::Task<> PropFastPanel::Show(PanelArgs args) {
  // The content is drawn before the base class shows the panel, so it doesn't open with the
  // previous artifact. The crystals are switched on only after the resource bar has been awaited.
  UpdateView();
  co_await PropFastPanelComponents::Show(args);
  if (!ObjectEquipContent()) co_return;
  co_await GameModule::UserResourcesManager::Instance().ShowUserResourcesPanel();
  EventManager::Instance().TriggerEvent(Events::SwitchCrystalUIActive, true);
}

void PropFastPanel::Hide() {
  // Only the layout whose Show switched the crystals on switches them off, and not while a tween
  // is playing.
  if (!IsPlayTween() && ObjectEquipContent())
    EventManager::Instance().TriggerEvent(Events::SwitchCrystalUIActive, false);
  PropFastPanelComponents::Hide();
}

void PropFastPanel::EventUpdateView() {
  if (IsShowing()) UpdateView();
}

void PropFastPanel::UpdateView() {
  _equipUserPropData = ArtifactLook::Equipped();
  if (!_equipUserPropData) return;
  // The row is looked up first, because the steps below read it through GetInfo.
  if (!DataManager::GlobalInfo->propInfoDic.Find(_equipUserPropData->infoId)) {
    return Log::Error(Report("GlobalPropInfo is null."));
  }
  ShowLook();
  // A level of 0 is shown as 1. The layout with one level also caps it at the highest; the other
  // caps only the next level, in ShowEffects.
  const int level = std::max(_equipUserPropData->level, 1);
  ShowEffects(ObjectEquipContent() ? std::min(level, _equipUserPropData->MaxLevel()) : level);
  if (HasTraits()) {
    ShowStars();
    ForgelItem::FillList(ObjectForgeList(), _equipUserPropData);
  }
  RefreshUpgrade();
}

void PropFastPanel::ShowLook() {
  const auto& row = _equipUserPropData->GetInfo();
  if (!ObjectEquipContent()) {
    ShowPicture(ImageImgPropIcon(), row.iconPath).Forget();
    // The picture's number is 3 plus the quality: a quality of 2 takes bmp_BF_dj_5. An unknown
    // rarity counts as 0 and takes bmp_BF_dj_3.
    ShowPicture(ImageImgPropTitleBg(),
                engine::Format("04MetaGameBundle/Sprites/bmp_BF_dj_{0}.png", 3 + QualityOf(row.rareLevel).value_or(0)))
        .Forget();
    return LabelTxtPropName()->SetTerm(row.name);
  }
  // The rarity may have no row. Both the ground and the name's colour then find a substitute of
  // their own.
  const auto* look = DataManager::GlobalInfo->globalPropRareLevelInfoDic.Find(row.rareLevel);
  ShowIcon(row.iconPath);
  ShowGround(look, row.rareLevel);
  const auto colour = look ? engine::Colour::Parse(look->color) : std::nullopt;
  const auto quality = QualityOf(row.rareLevel);
  LabelArtifactName()->SetTerm(row.name);
  // The colour comes from the rarity's row if it has one that parses, else from kNameColours by
  // quality, else it is white.
  LabelArtifactName()->SetColour(
      colour.value_or(engine::Colour::Rgb(quality ? kNameColours[static_cast<std::size_t>(*quality)] : 0xffffff)));
}

// --- The pictures. What is missing leaves them as they were.

const char* PropFastPanel::LogName() const {
  return HasTraits() ? "[NewPropFastPanel]" : "[NewOldPropFastPanel]";
}

std::string PropFastPanel::Report(std::string_view what) const {
  // The row is looked up here instead of being read through GetInfo, because UpdateView also uses
  // this text to report that the row is missing.
  const auto* row = DataManager::GlobalInfo->propInfoDic.Find(_equipUserPropData->infoId);
  return engine::Format("{0} {1} infoId={2}, rareLevel={3}", LogName(), what, _equipUserPropData->infoId,
                        row ? row->rareLevel : "");
}

void PropFastPanel::ShowIcon(const std::string& path) {
  if (!ImageArtifactICon()) return Log::Error(Report("ImageArtifactICon is null."));
  if (path.empty()) return Log::Error(Report("Artifact iconPath is empty."));
  // The message is put together before loading starts, so a late failure still names the artifact
  // the picture was meant for.
  UIFramework::ShowReportedPicture(ImageArtifactICon(), path, Report("Load artifact icon failed.") + ", path=" + path)
      .Forget();
}

void PropFastPanel::ShowGround(const DataModule::GlobalPropRareLevelInfo* look, std::string_view rareLevel) {
  if (!ImageArtifactIConBG()) return Log::Error(Report("ImageArtifactIConBG is null. EquipContent/ArtifactIConBG,"));
  std::string path = look ? look->fastPanelIconBGPath : "";
  // The older rules' panel takes another one without a word.
  if (path.empty() && HasTraits()) {
    Log::Error(Report(look ? "fastPanelIconBGPath is empty." : "GlobalPropRareLevelInfo is missing."));
  }
  if (path.empty()) {
    constexpr int kFirst = 33;
    const auto quality = QualityOf(rareLevel);
    // A name that doesn't parse is reported here and again below. A rarity that parses but that no
    // artifact has is reported only below.
    if (!engine::ParseEnum<RareLevel>(rareLevel)) {
      Log::Error(engine::Format("{0} Parse rareLevel failed. rareLevel={1}", LogName(), rareLevel));
    }
    if (!quality) {
      return Log::Error(Report(HasTraits() ? "ArtifactIConBG path is empty and no default path matched."
                                           : "ArtifactIConBG path is empty."));
    }
    if (HasTraits()) Log::Warning(Report("Use default ArtifactIConBG path."));
    // The numbers fall as the quality rises: 0 takes picture 33 and 3 takes picture 30.
    path = engine::Format("SpritesBundleNew/NewPanel/NewPropFastPanel/bmp_BF_zsdj_{0}.png", kFirst - *quality);
  }
  UIFramework::ShowReportedPicture(ImageArtifactIConBG(), path,
                                   Report("Load ArtifactIConBG failed.") + ", path=" + path)
      .Forget();
}

void PropFastPanel::ShowEffects(int level) {
  const auto& row = _equipUserPropData->GetInfo();
  const PropManager& props = PropManager::Instance();
  const std::string now = engine::Format("Lv.{0}", level);
  if (ObjectEquipContent()) {
    LabelArtifactLevel()->SetText(now);
    // At the highest level the hint is left out. Under the older rules, which show no stars here,
    // the description is asked for with 0 stars.
    const PropDesHint hint = _equipUserPropData->IsMaxLevel() ? PropDesHint::None : PropDesHint::Level;
    return LabelArtifactSkillDes()->SetText(
        props.GetPropDes(row, level, HasTraits() ? _equipUserPropData->startLevel : 0, hint));
  }
  // The next level stops at the highest. With a maximum of 50, level 49 is set beside 50, and
  // level 50 beside itself.
  const int next = std::min(level + 1, _equipUserPropData->MaxLevel());
  LabelTxtNowLevel()->SetText(now);
  LabelTxtNextLevel()->SetText(engine::Format("Lv.{0}", next));
  LabelTxtNowLevelPropDes()->SetText(props.GetPropDes(row, level, 0));
  LabelTxtNextLevelPropDes()->SetText(props.GetPropDes(row, next, 0));
}

void PropFastPanel::ShowStars() {
  // One answer serves both the star display and the red dot, so the two can't disagree.
  const bool next = _equipUserPropData->IsUpgradeStar();
  ObjectNewArtifactStarLevelUI()->Get<ArtifactStarLevelUI>()->SetStarLevel(_equipUserPropData->startLevel, next);
  ObjectEquipRedDot()->SetActive(next);
}

void PropFastPanel::RefreshUpgrade() {
  const bool isMost = _equipUserPropData->IsMaxLevel();
  ObjectBtnUpgrade()->SetActive(!isMost);
  // This is the answer by the newer rules. The older ones replace it below, where a level costs
  // copies as well as crystals.
  bool ready = _equipUserPropData->IsUpgrade();
  if (HasTraits()) {
    LabelTxtUpgradeRequireNum()->SetText(std::to_string(_equipUserPropData->GetUpgradeCrystalCost()));
  } else {
    const auto [copies, crystals] = PropManager::LegacyPrice(*_equipUserPropData);
    ready = PropManager::CanLegacyUpgrade(*_equipUserPropData);
    LabelTxtUpgradeRequireNum()->SetText(engine::Format("X{0}", crystals));
    // A price of 0 copies is measured against 1, so the share never has a zero below the line. A
    // player without copies then sees 0 of 1 and no full bar.
    const int count = _equipUserPropData->Count(), need = std::max(copies, 1);
    ArtifactLook::ShowShare(ImageImgPropProgress(), LabelTxtPropProgress(), count, need, count >= need);
    // This must follow ShowShare, as it writes to the same bar and label.
    if (isMost && ObjectEquipContent()) ArtifactLook::ShowMost(ImageImgPropProgress(), LabelTxtPropProgress());
  }
  // Not every layout has the arrow.
  if (ObjectUpgradeArrow()) ObjectUpgradeArrow()->SetActive(ready);
}

void PropFastPanel::OnButtonExtendBtnUpgradeClicked() {
  PropFastPanelComponents::OnButtonExtendBtnUpgradeClicked();
  _equipUserPropData = ArtifactLook::Equipped();
  if (!_equipUserPropData) return;
  PropManager& props = PropManager::Instance();
  // Only an upgrade that went through gets the effect. The numbers aren't redrawn here; that is
  // left to the refresh event.
  if (!(HasTraits() ? props.ArtifactUpgrade(*_equipUserPropData) : props.LegacyUpgrade(*_equipUserPropData))) return;
  ArtifactLook::ShowUpgradeEffect(ObjectEquipContent() ? ImageArtifactICon() : ImageImgPropIcon(),
                                  _equipUserPropData->GetRareLevel());
  if (!HasTraits()) GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::UpgradeCard);
}

// --- Ways on

void PropFastPanel::ShowDetails() {
  // By the older rules there is no more to tell.
  _equipUserPropData = ArtifactLook::Equipped();
  // Both the icon and its ground lead here.
  if (!HasTraits() || !_equipUserPropData) return;
  UIManager::Instance().ShowPanel(PanelPaths::NewArtifactDetailsPanel, {_equipUserPropData}).Forget();
}

void PropFastPanel::OnButtonExtendArtifactIConBGClicked() {
  PropFastPanelComponents::OnButtonExtendArtifactIConBGClicked();
  ShowDetails();
}

void PropFastPanel::OnButtonExtendArtifactIConClicked() {
  PropFastPanelComponents::OnButtonExtendArtifactIConClicked();
  ShowDetails();
}

void PropFastPanel::OnButtonExtendStarupgradeButtonClicked() {
  PropFastPanelComponents::OnButtonExtendStarupgradeButtonClicked();
  _equipUserPropData = ArtifactLook::Equipped();
  if (!_equipUserPropData) return;
  UIManager::Instance().ShowPanel(PanelPaths::NewArtifactStarUpPanel, {_equipUserPropData}).Forget();
}

void PropFastPanel::OnButtonExtendBtnReplaceClicked() {
  PropFastPanelComponents::OnButtonExtendBtnReplaceClicked();
  Once([this] { return Replace(); });
}

engine::Task<> PropFastPanel::Replace() {
  constexpr double kUntilGone = 0.2;
  // Hide comes first so that its event is still sent where it applies; CloseAtOnce then ends what
  // remains of the closing.
  Hide();
  // It must not lie over the page to which this leads, also when it was still growing.
  UIFramework::CloseAtOnce(*this);
  co_await engine::Seconds(kUntilGone);
  // The page is switched before its artifacts are asked for, since the second event concerns what
  // that page shows.
  EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string(StrConstants::MetaIds::Card));
  EventManager::Instance().TriggerEvent(Events::HeroCardPanelShowProp);
}

}  // namespace UIModule
