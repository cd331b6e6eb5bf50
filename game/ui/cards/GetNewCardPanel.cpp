/*
 * Presents a card, plays its entrance and lets a tap close the panel once that has ended. Show
 * first starts the entrance, then looks up the card's record and fills in texts, pictures,
 * synergies and properties. _canHide links the two halves: the end of the sequence sets it, the
 * tap handler asks for it, and showing or hiding clears it.
 */
#include "game/ui/cards/GetNewCardPanel.h"

#include "engine/tween/SceneTweens.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/ui/cards/CardItem.h"
#include "game/ui/cards/Synergies.h"
#include "game/ui/cardupgrade/PropertyItem.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, GetNewCardPanel);

namespace UIModule {

using DataModule::UserHeroCardData;
using GameModule::RareLevelManager;

engine::Task<> GetNewCardPanel::Show(PanelArgs args) {
  co_await GetNewCardPanelComponents::Show(args);
  GameModule::MaskManager::Instance().HideMask(StrConstants::MaskPanelKeys::BattGameEndShowMask);
  _canHide = false;
  // Whatever fails below, the way on stays open.
  RiseUp();
  const auto given = args.Get<UserHeroCardData>(0);
  // What was handed over may be a copy from before the card came.
  const auto own = GameModule::HeroCardManager::Instance().GetCardInfo(given.id);
  // The record wins over what was handed over, which serves when no record has this id. Without a
  // table row the entrance still plays and the texts stay as they were.
  const UserHeroCardData& card = own ? *own : given;
  if (const auto* row = card.GetInfo()) Fill(card, *row);
}

void GetNewCardPanel::Fill(const UserHeroCardData& card, const DataModule::GlobalHeroCardInfo& row) {
  const auto rarity = card.GetRareLevel();
  const RareLevelManager& rarities = RareLevelManager::Instance();
  LabelTxtName()->SetTerm(row.name);
  LabelTxtCardRare()->SetText(
      ToolModule::StringExtend::AddWord(rarities.GetRareName(rarity), GetLocalization("UpgradePanel_Card")));
  LabelTxtCardRare()->SetColour(rarities.GetRareColor(rarity));
  ShowPicture(ImageImgCardIcon(), CardItem::GetPortraitIcon(card)).Forget();
  ShowPicture(ImageImgCardBg(), row.BgIconPath()).Forget();
  ShowKinds(row);
  SkeletalRareLight()->SetKey(RareLevelManager::GetLightPath(rarity));
  SkeletalRareLight()->SetClip("xunhuan");
  // The old art tells what the next level brings, the new one what a mine yields.
  PropertyItem::FillWith(ObjectImgPropetryBG(), card, !IsNewArt(), IsNewArt());
}

// How it fights, and its people; the gold mine and towers have neither.
void GetNewCardPanel::ShowKinds(const DataModule::GlobalHeroCardInfo& row) {
  // Hidden first, as the loop below just switches on what matches and the card before may have
  // left one showing.
  ObjectBtnAtkWayType()->SetActive(false);
  ObjectBtnFetter()->SetActive(false);
  for (const Synergy& kind : kSynergies) {
    // The table keeps these numbers as text, so the value is turned into text to compare.
    if ((kind.isFetter ? row.cardFetters : row.atkType) != std::to_string(kind.value)) continue;
    (kind.isFetter ? ObjectBtnFetter() : ObjectBtnAtkWayType())->SetActive(true);
    (kind.isFetter ? LabelTxtFetter() : LabelTxtAtkWayType())->SetTerm(kind.titleKey);
    ShowPicture(kind.isFetter ? ImageImgFetterIcon() : ImageImgAtkWayTypeIcon(), kind.IconPath(1)).Forget();
  }
}

void GetNewCardPanel::RiseUp() {
  constexpr float kTitle = 0.3f, kRest = 0.5f, kLight = 1;
  const auto bounce = [](engine::SceneObject* element, float size) {
    return engine::ScaleTo(element, size, kRest).SetEase(engine::Ease::OutBounce);
  };
  // Ends a run that may still be going, so that two do not scale the same parts.
  rising_.Kill();
  for (engine::SceneObject* part : {ObjectTxtNewCard(), ObjectLightSkeletonGraphicRoot(), ObjectImgBG()}) {
    part->SetLocalScale(0);
  }
  engine::Sequence rising = engine::Sequence::Make(this);
  rising.Append(engine::ScaleTo(ObjectTxtNewCard(), 1, kTitle))
      .Append(bounce(ObjectLightSkeletonGraphicRoot(), kLight))
      .Append(bounce(ObjectImgBG(), 1));
  // The parts follow one another, so taps count after 0.3 + 0.5 + 0.5 = 1.3 seconds.
  rising.OnComplete([this] { _canHide = true; });
  rising_ = rising;
  // A glow over the card, in the old art only.
  engine::Image* glow = ImageImgCardEff();
  // Made clear for the new art too, which stops at the next line. In the old art it waits 1 second
  // and fades in for 0.3, so it is full just as the card stands.
  glow->SetAlpha(0);
  if (IsNewArt()) return;
  engine::Tween::Value(
      0, 1, kTitle, [glow](float alpha) { glow->SetAlpha(alpha); }, this)
      .SetDelay(1);
}

void GetNewCardPanel::Hide() {
  GetNewCardPanelComponents::Hide();
  _canHide = false;
}

void GetNewCardPanel::OnButtonExtendBGClicked() {
  if (!_canHide) return;
  GetNewCardPanelComponents::OnButtonExtendBGClicked();
  // Told before Hide, so listeners run while the panel has not yet been hidden.
  EventManager::Instance().TriggerEvent(Events::GetNewCardPanelEnd);
  Hide();
}

}  // namespace UIModule
