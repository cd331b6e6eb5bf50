/*
 * Rolls a new trait for one slot of an artifact and lets the player keep the old one or take the
 * new. Forging puts the rolled id into newEntryId and plays a reveal; selecting a side only marks
 * it, and the replace button settles the choice. UpdateUI draws everything from entryId and
 * newEntryId, so these are set before it is called. While IsForging holds, Hide shows a tip and
 * leaves the panel open.
 */
#include "game/ui/artifacts/ArtifactEntryRefreshPanel.h"

#include <algorithm>

#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/records/UserPropData.h"
#include "game/data/tables/GlobalArtifactsForgeInfo.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ArtifactEntryRefreshPanel);

namespace UIModule {

using GameModule::PropManager;
using GameModule::UserResourcesManager;

namespace {

// Also the number of entries in kColours, which is indexed by quality minus one; the two must
// change together.
constexpr int kBestQuality = 4;
constexpr const char* kSweep = "DZ";
// By quality from 1 on.
constexpr std::uint32_t kColours[] = {0x7cff58, 0x55c8ff, 0xc76bff, 0xffc94a};

// Null for an empty id, which is how a slot without a trait, or without a roll, reaches ShowEntry.
const DataModule::GlobalArtifactsForgeInfo* TraitOf(const std::string& id) {
  return id.empty() ? nullptr : PropManager::Instance().GetArtifactTraitConfig(id);
}

}  // namespace

// The arguments are the artifact, the id of its present trait, which may be empty, and the forging
// level that is handed on to ForgeArtifactTrait.
engine::Task<> ArtifactEntryRefreshPanel::Show(PanelArgs args) {
  co_await ArtifactEntryRefreshPanelComponents::Show(args);
  data = ArtifactLook::FromArgs(args);
  entryId = args.Text(1);
  forgingLevel = args.Get<int>(2);
  newEntryId.clear();
  SelectEntry({});
  UpdateUI(true);
}

void ArtifactEntryRefreshPanel::Hide() {
  if (IsForging()) return TipManager::ShowTip(GetLocalization("ArtifactEntryRefreshPanel_Tip"));
  ArtifactEntryRefreshPanelComponents::Hide();
}

// Qualities 1 to 4 have a ground and a colour of their own: quality 4 takes the last one, at index
// 3. Others, such as 0 or 5, get the plain ground and white text.
void ArtifactEntryRefreshPanel::ShowEntry(engine::Image* ground, engine::Image* icon, engine::Label* text,
                                          const DataModule::GlobalArtifactsForgeInfo* trait) {
  const bool known = trait && trait->Quality >= 1 && trait->Quality <= kBestQuality;
  ShowPicture(ground, known ? ArtifactLook::QualityPath("ForgeQuality", trait->Quality) : ArtifactLook::TraitGround(0))
      .Forget();
  icon->Object().SetActive(trait);
  // The text stays as it was, so the caller sets beforehand what an empty slot should say.
  if (!trait) return;
  ShowPicture(icon, trait->iconPath).Forget();
  text->SetText(PropManager::Instance().GetArtifactTraitDes(trait->id));
  text->SetColour(engine::Colour::Rgb(known ? kColours[trait->Quality - 1] : 0xffffff));
}

// With false, a rolled trait is drawn but its icon and text stay hidden until the reveal shows
// them. Without a roll the flag changes nothing: the hint is seen either way.
void ArtifactEntryRefreshPanel::UpdateUI(bool showNewEntryContent) {
  const auto *now = TraitOf(entryId), *rolled = TraitOf(newEntryId);
  // A fade cut short would leave the icon half transparent and could go on changing it, so it is
  // stopped before the alpha is put back.
  fade_.Kill();
  ImageImgBotEntryIcon()->SetAlpha(1);
  LabelPossessIconDes()->SetText("");
  ShowEntry(ImagePossess(), ImagePossessIcon(), LabelPossessIconDes(), now);
  LabelTxtBotEntryDes()->SetText(GetLocalization("ArtifactEntryRefreshPanel_NullHint"));
  LabelTxtBotEntryDes()->SetColour(engine::Colour{1, 1, 1});
  ShowEntry(ImageBotEntry(), ImageImgBotEntryIcon(), LabelTxtBotEntryDes(), rolled);
  ObjectImgBotUnchartBg()->SetActive(!rolled);
  ObjectImgBotEntryIcon()->SetActive(rolled && showNewEntryContent);
  ObjectTxtBotEntryDes()->SetActive(!rolled || showNewEntryContent);
  ObjectSweepAnim()->SetActive(false);
  ObjectBtnReplace()->SetActive(IsForging());
}

// --- Forging

void ArtifactEntryRefreshPanel::OnButtonExtendBtnForgingClicked() {
  ArtifactEntryRefreshPanelComponents::OnButtonExtendBtnForgingClicked();
  if (!IsPlayTween()) Once([this] { return HandleForgingAsync(); });
}

engine::Task<> ArtifactEntryRefreshPanel::HandleForgingAsync() {
  constexpr double kLook = 1;
  const auto& balances = UserResourcesManager::Instance();
  // Too few diamonds end the call here only while a choice is open. Otherwise it goes on to
  // ForgeArtifactTrait, where an empty answer ends it.
  const bool canPay = balances.CanPay(StrConstants::ResourcesId::Diamond, PropManager::kForgePrice);
  // Nobody is led away from a choice that is paid for.
  if (!canPay && IsForging()) co_return UserResourcesManager::TellMissing(StrConstants::ResourcesId::Diamond);
  // Kept in a local, because the quality is looked up after the waits, whatever newEntryId holds
  // by then.
  const std::string rolled = PropManager::Instance().ForgeArtifactTrait(forgingLevel, entryId);
  if (rolled.empty()) co_return;
  newEntryId = rolled;
  // A mark set for the earlier roll must not count for this one.
  SelectEntry({});
  UpdateUI(false);
  reveal_.Run([this] { return PlayBotEntryReveal(); });
  co_await engine::Until([this] { return !reveal_.IsBusy(); });
  // However the light ended, the trait is there.
  UpdateUI(true);
  if (const auto* trait = TraitOf(rolled); !trait || trait->Quality != kBestQuality) co_return;
  TipManager::ShowTip(GetLocalization("ArtifactEntryRefreshPanel_Hint"));
  co_await engine::Seconds(kLook);
}

engine::Task<> ArtifactEntryRefreshPanel::PlayBotEntryReveal() {
  // The lead is 0.75 x 0.28 = 0.21 seconds. With a sweep of one second the fade starts at 0.79 and
  // ends at 1.07, just after it. A sweep shorter than the lead starts the fade at once.
  constexpr float kFade = 0.28f, kLead = 0.75f * kFade;
  engine::Skeletal* sweep = SkeletalSweepAnim();
  // Without the animation there is nothing to wait for; the caller's UpdateUI(true) then shows the
  // trait.
  if (!sweep->Data()) co_return;
  const float length = sweep->Data()->Find(kSweep)->length;
  sweep->Object().SetActive(true);
  sweep->Play(0, kSweep, false);
  co_await engine::Seconds(std::max(length - kLead, 0.f));
  for (engine::SceneObject* part : {ObjectImgBotEntryIcon(), ObjectTxtBotEntryDes()}) part->SetActive(true);
  fade_ = engine::Tween::Value(
      0, 1, kFade,
      [this](float alpha) {
        ImageImgBotEntryIcon()->SetAlpha(alpha);
        LabelTxtBotEntryDes()->SetAlpha(alpha);
      },
      this);
  fade_.SetEase(engine::Ease::OutCubic);
  // Awaited so that reveal_ stays busy, and the choice locked, until the fade is over.
  co_await fade_;
}

// --- The choice

void ArtifactEntryRefreshPanel::SelectEntry(std::optional<bool> selectNew) {
  // Three states: empty for no choice, false for the old trait, true for the new. An empty
  // optional equals neither false nor true, so both marks go out.
  isNewEntrySelected = selectNew;
  ObjectKeepPitchon()->SetActive(selectNew == false);
  ObjectBotEntryPitchon()->SetActive(selectNew == true);
}

void ArtifactEntryRefreshPanel::OnButtonExtendKeepClicked() {
  ArtifactEntryRefreshPanelComponents::OnButtonExtendKeepClicked();
  // Keeping needs a trait to keep. With an empty slot only the new one can be selected.
  if (!reveal_.IsBusy() && IsForging() && !entryId.empty()) SelectEntry(false);
}

void ArtifactEntryRefreshPanel::OnButtonExtendBotEntryClicked() {
  ArtifactEntryRefreshPanelComponents::OnButtonExtendBotEntryClicked();
  if (!reveal_.IsBusy() && IsForging()) SelectEntry(true);
}

void ArtifactEntryRefreshPanel::OnButtonExtendBtnReplaceClicked() {
  ArtifactEntryRefreshPanelComponents::OnButtonExtendBtnReplaceClicked();
  if (reveal_.IsBusy()) return;
  if (!isNewEntrySelected) return TipManager::ShowTip(GetLocalization("ArtifactEntryRefreshPanel_Tip"));
  data = ArtifactLook::Live(data);
  // The panel takes over the new id only when the live record was found and the save succeeded;
  // otherwise entryId stays.
  if (*isNewEntrySelected && data && PropManager::Instance().SaveArtifactTrait(*data, newEntryId)) entryId = newEntryId;
  // Keeping the old trait passes here too: the roll is dropped and the panel is ready for the next
  // one.
  newEntryId.clear();
  SelectEntry({});
  UpdateUI(true);
  // AllNewArtifactView and ArtifactDetailsPanel listen to this and redraw with the trait as it is
  // now.
  EventManager::Instance().TriggerEvent(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI);
}

void ArtifactEntryRefreshPanel::OnButtonExtendIntroduceClicked() {
  ArtifactEntryRefreshPanelComponents::OnButtonExtendIntroduceClicked();
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::ArtifactTraitReforgeIntroPanel, PanelPaths::NewArtifactTraitReforgeIntroPanel))
      .Forget();
}

void ArtifactEntryRefreshPanel::OnButtonExtendBtnCloseClicked() {
  ArtifactEntryRefreshPanelComponents::OnButtonExtendBtnCloseClicked();
  // Goes through Hide, as the background does, so that neither way passes by an open choice.
  Hide();
}

void ArtifactEntryRefreshPanel::OnButtonExtendBackgroundClicked() {
  ArtifactEntryRefreshPanelComponents::OnButtonExtendBackgroundClicked();
  Hide();
}

}  // namespace UIModule
