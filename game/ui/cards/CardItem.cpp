/*
 * Draws a hero card in one of four states and decides what a tap on it does. The public update
 * methods set the talents and hand the card to Fill, which stores card, state and tap flag and
 * then redraws pictures, lock, copies and red dot from them. Two events steer a swap: the first
 * stores the incoming card in this cell, the second clears it. In between, a tap on a card of the
 * deck tries the swap instead of opening the card's page.
 */
#include "game/ui/cards/CardItem.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/tween/Tween.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/UIEffectTools.h"

PANEL_CLASS(UIModule, CardItem);

namespace UIModule {

using DataModule::RareLevel;
using DataModule::UserHeroCardData;
using GameModule::HeroCardManager;
using ToolModule::UIEffectTools;

void CardItem::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::BeginChangeEquipCard, this, &CardItem::BeginChangeEquipCard);
  events.StartListening(Events::ChangeEquipCardEnd, this, [this] { _toEquipData = nullptr; });
  for (const auto event : {Events::Ability2Upgrade, Events::Ability3Upgrade, Events::CardUpgrade}) {
    events.StartListening(event, this, &CardItem::UpdateRedDot);
  }
}

// --- What it shows

void CardItem::UpdateInfo(const PanelArgs& args) {
  Card card = args.Has<Card>(0) ? args.Get<Card>(0) : nullptr;
  bool isClickDisabled = false;
  std::optional<std::vector<int>> talents;
  std::optional<TalentProfiles> profiles;
  // The values after the card are told apart by type, not by place, so their order is free; of two
  // of the same type the later one counts.
  for (int place = 1; place < args.Count(); ++place) {
    if (args.Has<bool>(place)) isClickDisabled = args.Get<bool>(place);
    if (args.Has<std::vector<int>>(place)) talents = args.Get<std::vector<int>>(place);
    if (args.Has<TalentProfiles>(place)) profiles = args.Get<TalentProfiles>(place);
  }
  // Even an empty list of ids makes the card an opponent's, since what counts is that it was
  // given.
  const bool isEnemy = talents || profiles;
  customCardUnLockTalentId = std::move(talents);
  customCardTalentProfileV3 = std::move(profiles);
  Fill(std::move(card), isEnemy ? CardItemRefreshState::EnemyPreview : CardItemRefreshState::PlayerList,
       isClickDisabled);
}

void CardItem::UpdateEquipInfo(Card card, bool isClickDisabled) {
  customCardUnLockTalentId.reset();
  customCardTalentProfileV3.reset();
  Fill(std::move(card), CardItemRefreshState::PlayerEquip, isClickDisabled);
}

void CardItem::UpdateDisplayOnlyInfo(Card card) {
  // This first call clears talents left from an earlier use of the cell as an opponent's card; the
  // second one then sets the final state.
  UpdateEquipInfo(nullptr);
  Fill(std::move(card), CardItemRefreshState::DisplayOnly, true);
}

void CardItem::UpdateEnemyInfo(Card card, std::vector<int> unlockTalentIds,
                               std::optional<TalentProfiles> talentProfileV3) {
  customCardUnLockTalentId = std::move(unlockTalentIds);
  customCardTalentProfileV3 = std::move(talentProfileV3);
  Fill(std::move(card), CardItemRefreshState::EnemyPreview, false);
}

void CardItem::Fill(Card card, CardItemRefreshState state, bool isClickDisabled) {
  _data = std::move(card);
  _refreshState = state;
  _isClickDisabled = isClickDisabled;
  (Twin() > 0 ? ButtonExtendQualityBg() : ButtonExtendCardItem())->SetInteractable(!isClickDisabled);
  UpdateUI();
  UpdateRedDot();
}

void CardItem::UpdateUI() {
  if (!_data) {
    // Without a card just the arrow is hidden here; the red dot goes too, as HasTalentToLearn is
    // false then.
    ObjectImgArrowHead()->SetActive(false);
    return;
  }
  // Cards of an opponent or for display are never drawn as locked, whatever their record says.
  const bool isLocked = !_data->IsUnlock() && IsPlayers();
  ShowPictures();
  ShowLock(isLocked);
  const std::string level = std::to_string(_data->level);
  const std::string older =
      isLocked ? GetLocalization("HeroCardPanel_Locked") : GetLocalization("HeroCardPanel_Level") + " " + level;
  // At level 5 the layout with Twin 0 shows the localized word and 5, the others show Lv.5. A
  // locked card says so in the former and has no text in the latter.
  LabelTxtLevel()->SetText(Twin() == 0 ? older : isLocked ? "" : "Lv." + level);
  ShowCopies();
  ObjectBuffSpineEffect()->SetActive(_data->id == HeroCardManager::GetFeaturedCardId());
}

std::string CardItem::GetPortraitIcon(const UserHeroCardData& card) {
  const auto& rows = DataModule::DataManager::GlobalInfo->heroCardInfos;
  const auto* row = rows.Find(card.id);
  // An id that has no row borrows the picture of row 1003 and leaves a warning.
  if (!row) {
    engine::Log::Warning("NewHeroCardItem GetPortraitIcon: roleId=" + card.id + " 角色信息为空，使用骷髅兵头像");
    row = &rows.Get("1003");
  }
  return IsNewArt() && !engine::IsBlank(row->showModelPath) ? row->showModelPath : row->GetIconPath(card.level);
}

void CardItem::ShowPictures() {
  ShowPicture(ImageImgIcon(), GetPortraitIcon(*_data)).Forget();
  const auto* row = _data->GetInfo();
  if (!row) return;
  ShowPicture(ImageBG(), row->BgIconPath()).Forget();
  ShowPicture(ImageImgType(), row->TypeIconPath()).Forget();
  // The file numbers are one higher than the enum's values, so value 0 gives 1.png.
  const std::string grade = std::to_string(static_cast<int>(_data->GetRareLevel()) + 1) + ".png";
  ShowPicture(ImageQualityIcon(), "SpritesBundleNew/Common/Quality/Common_Quality_" + grade).Forget();
  if (Twin() == 0) return;
  ShowPicture(ImageQualityBg(), "SpritesBundleNew/Common/Quality/Artifact/ArtifactBg_Quality_" + grade).Forget();
  // The gold mine and towers belong to nobody.
  static constexpr const char* kSigns[] = {"shouzu", "wangling", "renzu", "jixie"};
  // A negative value becomes a huge one in this cast, so the single upper check catches it as
  // well. Value 2 picks Sign_renzu.png.
  const auto people = static_cast<std::size_t>(ToInt(row->cardFetters));
  ObjectFetterBack()->SetActive(people < std::size(kSigns));
  if (people >= std::size(kSigns)) return;
  ShowPicture(ImageImgFetter(), std::string("SpritesBundleNew/Common/Quality/Card/Sign_") + kSigns[people] + ".png")
      .Forget();
}

void CardItem::ShowLock(bool isLocked) {
  constexpr float kFrame = 0.8f, kPortrait = 1;
  if (Twin() > 0) {
    UIEffectTools::SetGrayState(ObjectQualityBg(), isLocked ? kFrame : 0);
    UIEffectTools::SetGrayState(ObjectQualityIcon(), isLocked ? kFrame : 0);
  }
  UIEffectTools::SetGrayState(ObjectImgIcon(), isLocked ? kPortrait : 0);
  ObjectLocked()->SetActive(isLocked);
}

void CardItem::ShowCopies() {
  // Without a table row the need is 0, and then the card never counts as full.
  const int need = _data->GetInfo() ? HeroCardManager::GetCardUpgradeConsumption(*_data) : 0;
  const bool isFull = need > 0 && _data->Count() >= need;
  // In the old art also a card that is still locked.
  const bool canRise = isFull && IsPlayers() && (_data->IsUnlock() || Twin() == 0);
  // The bar is hidden for an opponent's card and for a locked one of the player's; a display card
  // keeps it even when locked.
  ObjectImgProcessBG()->SetActive(_refreshState != CardItemRefreshState::EnemyPreview &&
                                  (_data->IsUnlock() || !IsPlayers()));
  LabelTxtCardCount()->SetText(engine::Format("{0}/{1}", _data->count, need));
  // The lower bound of 1 prevents a division by zero. With 3 copies of 5 the bar is filled to 0.6.
  ImageImgProcess()->SetFill(static_cast<float>(_data->Count()) / static_cast<float>(std::max(need, 1)));
  ImageImgProcess()->SetColour(canRise ? engine::Colour::Rgb(0x6fcf4a) : engine::Colour::Rgb(0x4fa9ff));
  ObjectImgArrowHead()->SetActive(canRise);
}

bool CardItem::HasTalentToLearn() const {
  if (!_data || !IsPlayers() || !_data->IsUnlock() || _data->id == GameModule::BattleDeck::GoldMineId) return false;
  if (GameModule::TalentSystemRouter::Decided().IsBattleOverhaulV1()) {
    return GameModule::CardTalentV3Manager::Instance().HasCardRedDot(_data->id);
  }
  return GameModule::CardTalent_2Manager::Instance().GetPlayerCardCanUpgradeTalent(_data->id);
}

void CardItem::UpdateRedDot() {
  (Twin() > 0 ? ObjectRedDot_UI() : ObjectImgRedDot())->SetActive(HasTalentToLearn());
}

// --- A tap

void CardItem::OnButtonExtendCardItemClicked() {
  CardItemComponents::OnButtonExtendCardItemClicked();
  Tapped();
}
void CardItem::OnButtonExtendQualityBgClicked() {
  CardItemComponents::OnButtonExtendQualityBgClicked();
  Tapped();
}

void CardItem::BeginChangeEquipCard(const engine::EventArgument& card) {
  const auto* record = card.Get<UserHeroCardData*>();
  // The event's card is looked up again by id, so the cell holds a shared record rather than the
  // bare pointer; an event without a card cancels the waiting swap.
  _toEquipData = record ? HeroCardManager::Instance().GetCardInfo(record->id) : nullptr;
}

void CardItem::Tapped() {
  if (_isClickDisabled || !_data) return;
  if (_toEquipData && _refreshState == CardItemRefreshState::PlayerEquip) return ChangeEquipCard();
  std::vector<PanelArgs::Value> args{_data, _data->IsUnlock()};
  if (_refreshState == CardItemRefreshState::EnemyPreview) {
    args.emplace_back(customCardUnLockTalentId.value_or(std::vector<int>()));
    // This place is filled even without profiles, so an opponent's page always gets four values:
    // card, unlock flag, ids, and profiles or null.
    args.emplace_back(nullptr);
    if (customCardTalentProfileV3) args.back() = *customCardTalentProfileV3;
  }
  OpenScreen(SDKModule::ABTestManager::Instance().UpgradeCardPanelPath(), PanelArgs(std::move(args)));
}

// The new card takes the place of this one, if the deck then still has what every deck needs.
void CardItem::ChangeEquipCard() {
  if (_data->id == GameModule::BattleDeck::GoldMineId) {
    return TipManager::ShowTip(GetLocalization("CantEquipCardTip_GoldMine"));
  }
  const RareLevel rarity = _data->GetRareLevel();
  // If this is the deck's last card of its rarity, just a card of the same rarity may replace it;
  // otherwise the deck would lose that rarity.
  if (_toEquipData->GetRareLevel() != rarity &&
      GameModule::EquipCardInfoManager::Instance().Deck().HasOnlyOne(rarity)) {
    const std::string name = GameModule::RareLevelManager::Instance().GetRareName(rarity);
    return TipManager::ShowTip(engine::Format(GetLocalization("CantEquipCardTip"), name));
  }
  // This copy keeps the record alive even if the end event clears _toEquipData during the call
  // below.
  const Card coming = _toEquipData;
  HeroCardManager::Instance().EquipCardChangeInfo(*coming, *_data);
  engine::Tween::KillTarget(&Object());
  EventManager::Instance().TriggerEvent(Events::CardEquip);
}

}  // namespace UIModule
