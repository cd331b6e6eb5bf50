/*
 * Shows one card with its rarity, level, cost, power and synergies, and lets the player raise,
 * equip or exchange it. Show stores the card and an opponent's talents, if given, and settles
 * IsEnemyCustom before it fills the page. That flag makes the handlers for upgrading, exchanging
 * and getting a card return at once. An upgrade pays, changes the record, saves it, redraws the
 * page and then tells the listeners. UpdateOtherUI sets requireDiamond, and the next upgrade pays
 * exactly that amount, so it must run after whatever changes the price.
 */
#include "game/ui/cardupgrade/UpgradeCardPanel.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/UserTileData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/CardTalentV3EnemyService.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/SecondaryPanels.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/MainCityTileBehaviour.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/presentation/PanelSparks.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/cards/Synergies.h"
#include "game/ui/cardupgrade/PropertyItem.h"
#include "game/ui/cardupgrade/PropertyTalentPages.h"
#include "game/ui/cardupgrade/RestingButton.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/CloseAtOnce.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, UpgradeCardPanel);

namespace UIModule {

using DataModule::DataManager;
using DataModule::PlayerCardData;
using GameModule::BattleDeck;
using GameModule::CurrencyTransactionSceneType;
using GameModule::HeroCardManager;
using GameModule::MetaGameManager;
using GameModule::RareLevelManager;
using GameModule::TalentSystemRouter;
using GameModule::UserResourcesManager;
using StrConstants::ResourcesId;

namespace {

constexpr engine::Colour kWhite{1, 1, 1, 1}, kRed{1, 0, 0, 1};

PlayerCardData& Record() {
  return *DataManager::newUserData->playerCardData;
}

const Synergy* SynergyOf(const DataModule::GlobalHeroCardInfo& row, bool isFetter) {
  // The table holds these values as text, so the number of the synergy is turned into text for the
  // comparison. Null when nothing matches.
  const std::string& value = isFetter ? row.cardFetters : row.atkType;
  const auto* found = std::ranges::find_if(kSynergies, [&](const Synergy& synergy) {
    return synergy.isFetter == isFetter && std::to_string(synergy.value) == value;
  });
  return found == std::end(kSynergies) ? nullptr : found;
}

}  // namespace

void UpgradeCardPanel::OnCreated() {
  SetTweenRoot(ObjectMid());
  ObjectIntroBack()->SetAsLastSibling();
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::Ability2Upgrade, this, &UpgradeCardPanel::OnAbility2Upgrade);
  events.StartListening(Events::Ability3Upgrade, this, &UpgradeCardPanel::OnAbility2Upgrade);
  // With talent pages the panel follows the page that is shown and returns here, so the separate
  // talent button is listened to only in the layout without them.
  if (HasTalentPages()) {
    PropertyTalentPagesSvPropetryTalent()->onPage.Add(this, &UpgradeCardPanel::ShowPage);
    return HideTalentSection();
  }
  events.StartListening(StrConstants::OtherUIEvents::OnBtnTalentBtnTalentClicked, this,
                        &UpgradeCardPanel::OnBtnTalentBtnTalentClicked);
}

void UpgradeCardPanel::OnTick() {
  // A press anywhere puts the bubble away.
  if (ObjectIntroBack()->ActiveSelf() && engine::Input::PointerPressed()) ObjectIntroBack()->SetActive(false);
}

engine::Task<> UpgradeCardPanel::Show(PanelArgs args) {
  co_await UpgradeCardPanelComponents::Show(args);
  _data = args.Get<Card>(0);
  // The panel can be opened again for another card, so what the last opponent left behind must go
  // before the optional arguments are read.
  customCardUnLockTalentId.reset();
  customCardTalentProfileV3.reset();
  if (args.Has<std::vector<int>>(2)) customCardUnLockTalentId = args.Get<std::vector<int>>(2);
  if (args.Has<TalentProfiles>(3)) customCardTalentProfileV3 = args.Get<TalentProfiles>(3);
  // Talents of either kind mark the card as an opponent's.
  IsEnemyCustom = customCardUnLockTalentId || customCardTalentProfileV3;
  if (!_data) co_return;
  // This can still set IsEnemyCustom and fill in the talents, so it has to run before anything is
  // drawn from them.
  if (HasTalentPages()) PopulateEnemyTileTalentSnapshotIfNeeded();
  ObjectIntroBack()->SetActive(false);
  ShowRarity();
  UpdateOtherUI();
  RefreshTalentSection();
  // Whoever can learn something sees that first.
  if (HasTalentPages())
    PropertyTalentPagesSvPropetryTalent()->SnapPropertyTalentPage(!_currentCanUnlockNextTalent, true);
}

void UpgradeCardPanel::OnHideAnimationComplete() {
  ObjectIntroBack()->SetActive(false);
}

void UpgradeCardPanel::Leave() {
  // The end of the hide animation is called by hand here, so that the bubble is put away on this
  // path too.
  UIFramework::CloseAtOnce(*this);
  OnHideAnimationComplete();
}

bool UpgradeCardPanel::IsGoldMine() const {
  return _data->id == BattleDeck::GoldMineId;
}

bool UpgradeCardPanel::IsPlayerOwnedCardReference() const {
  // This looks for the very record and not for its id: an opponent's copy of a card that the
  // player also has is not found.
  return std::ranges::find(Record().userHeroCardDataList, _data) != Record().userHeroCardDataList.end();
}

// A card that isn't the player's own, seen while he faces an opponent of the city, is that opponent's.
void UpgradeCardPanel::PopulateEnemyTileTalentSnapshotIfNeeded() {
  const auto* tile = GameModule::HomelLandCtrlNew::Instance().CurrentClickTile();
  if (!tile || tile->data->tileTypeID != StrConstants::TileType::TileCreatureEnemy || !tile->data->enemyConfig ||
      IsPlayerOwnedCardReference())
    return;
  IsEnemyCustom = true;
  // A reference, so that a profile built below stays with the tile's opponent.
  DataModule::EnemyBattleDataCofig& enemy = *tile->data->enemyConfig;
  const auto* talents = enemy.cardTalentUnLockDic2.Find(_data->id);
  // Talents handed to Show take precedence; the opponent's own fill the gap. The same holds for
  // the profile further down.
  if (!customCardUnLockTalentId && talents) customCardUnLockTalentId = *talents;
  const auto* service = GameModule::CardTalentV3Manager::Instance().EnemyService();
  if (TalentSystemRouter::Decided().IsBattleOverhaulV1() && enemy.cardTalentProfileV3.empty() && service) {
    // Kept, so that every look at this opponent finds the same.
    enemy.cardTalentProfileV3 = service->BuildEnemyTalentProfile(
        enemy.battleCardIDList, enemy.cardLevelDic, enemy.difficultLevel, "PVE", enemy.difficultyByTrophyConfigId);
  }
  if (!customCardTalentProfileV3 && !enemy.cardTalentProfileV3.empty())
    customCardTalentProfileV3 = enemy.cardTalentProfileV3;
}

// --- What the card is and costs

void UpgradeCardPanel::UpdateOtherUI() {
  const DataModule::GlobalHeroCardInfo& row = DataManager::GlobalInfo->heroCardInfos.Get(_data->id);
  const std::string level = std::to_string(_data->level);
  LabelTxtName()->SetText(GetLocalization(row.name));
  LabelTxtLevel()->SetText(IsNewArt() ? "Lv." + level : GetLocalization("HeroCardPanel_Level") + "  " + level);
  ShowPicture(ImageImgCardIcon(), row.GetIconPath(_data->level)).Forget();
  ShowAttackWayAndFetter();

  // With 3 copies out of 10 needed the label reads 3/10 and the bar is filled to 0.3. An
  // opponent's card shows 0/0 and an empty bar.
  const int need = HeroCardManager::GetCardUpgradeConsumption(*_data);
  LabelTxtCardCount()->SetText(IsEnemyCustom ? "0/0" : _data->count + "/" + std::to_string(need));
  ImageImgProcess()->SetFill(IsEnemyCustom ? 0 : static_cast<float>(_data->Count()) / static_cast<float>(need));
  // Kept for the tap on the upgrade button, which pays this amount, so that the price paid is the
  // price shown.
  requireDiamond = HeroCardManager::GetCardUpgradePrice(*_data);
  LabelTxtCoinNum()->SetText(std::to_string(requireDiamond));
  LabelTxtCoinNum()->SetColour(
      UserResourcesManager::Instance().CanPay(ResourcesId::OutSideCoin, requireDiamond) ? kWhite : kRed);
  ShowButtons();
  UpdateCardCPUI();
  PropertyItem::FillWith(ObjectPropetryBg(), *_data, true);
}

void UpgradeCardPanel::ShowRarity() {
  const auto rarity = _data->GetRareLevel();
  const RareLevelManager& rarities = RareLevelManager::Instance();
  LabelTxtCardRare()->SetText(
      ToolModule::StringExtend::AddWord(rarities.GetRareName(rarity), GetLocalization("UpgradePanel_Card")));
  LabelTxtCardRare()->SetColour(rarities.GetRareColor(rarity));
  ShowPicture(ImageImgCardBg(), _data->GetInfo()->BgIconPath()).Forget();
  SkeletalRareLight()->SetKey(RareLevelManager::GetLightPath(rarity));
  SkeletalRareLight()->SetClip("xunhuan");
}

void UpgradeCardPanel::ShowAttackWayAndFetter() {
  const auto show = [&](engine::SceneObject* button, engine::Image* icon, engine::Label* text, bool isFetter) {
    // The gold mine is treated as having no synergies. A null synergy hides the button and leaves
    // its old text and picture untouched beneath.
    const Synergy* synergy = IsGoldMine() ? nullptr : SynergyOf(*_data->GetInfo(), isFetter);
    button->SetActive(synergy != nullptr);
    if (!synergy) return;
    text->SetText(GetLocalization(synergy->titleKey));
    ShowPicture(icon, synergy->IconPath(1)).Forget();
  };
  show(ObjectBtnAtkWayType(), ImageImgAtkWayTypeIcon(), LabelTxtAtkWayType(), false);
  show(ObjectBtnFetter(), ImageImgFetterIcon(), LabelTxtFetter(), true);
}

void UpgradeCardPanel::ShowButtons() {
  // canRise looks at the copies and not at the coins. A card with enough copies but too few coins
  // keeps a working button, and only its price is red.
  const bool canRise = CanUpgradeCurrentCard(), isLocked = !IsEnemyCustom && !_data->IsUnlock();
  const bool hasTwoPayments = !HeroCardManager::SinglePayment;
  ObjectBtnUpgrade()->SetActive(CanOperateCard());
  ButtonExtendBtnUpgrade()->SetInteractable(canRise);
  SetRest(*ButtonExtendBtnUpgrade(), *LabelTxtCoinNum(), !canRise);
  ObjectImgUpgradeCardGreenArrow()->SetActive(canRise);
  ObjectBtnEquip()->SetActive(CanOperateCard());
  ButtonExtendBtnEquip()->SetInteractable(!_data->isEquip);
  ButtonExtendBtnEquip()->SetGrayState(_data->isEquip);
  // The exchange has two layouts, a button or a block with the joker's picture and number.
  // SinglePayment picks one, and both stay hidden when no exchange is needed.
  ObjectBtnExchangeCard()->SetActive(NeedExchangeCard() && hasTwoPayments);
  ObjectGeneralCard()->SetActive(NeedExchangeCard() && !hasTwoPayments);
  if (NeedExchangeCard()) {
    const std::string joker = HeroCardManager::GetGeneralCardIconPath(*_data);
    const int jokers = HeroCardManager::GetGeneralCardCount(*_data);
    // Both layouts get the picture, whichever of them is visible.
    ShowPicture(ImageImage(), joker).Forget();
    ShowPicture(ImageGeneralCardIcon(), joker).Forget();
    LabelGeneralCardNumber()->SetText(std::to_string(jokers));
    // Without jokers the button can still be seen but not pressed.
    ButtonExtendGeneralCardBtn()->SetInteractable(jokers > 0);
  }
  ObjectBtnGoGet()->SetActive(isLocked);
  ObjectImgLockedBg()->SetActive(isLocked);
}

void UpgradeCardPanel::UpdateCardCPUI() {
  ObjectImgCpBg()->SetActive(!IsGoldMine());
  if (IsGoldMine()) return;
  // By default the card is rated as a deck of its own; the branches below replace that where a
  // real deck is known.
  HeroCardManager::Cards deck{_data};
  HeroCardManager::LegacyTalents talents;
  if (IsEnemyCustom) {
    const auto* tile = GameModule::HomelLandCtrlNew::Instance().CurrentClickTile();
    const auto faced = tile ? tile->GetNowTileEnemyCardData() : HeroCardManager::Cards();
    // A tile without cards leaves the card rated alone.
    if (!faced.empty()) deck = faced;
    // An opponent without known talents is entered with an empty list.
    talents.Set(_data->id, customCardUnLockTalentId.value_or(std::vector<int>()));
  } else {
    const bool isV3 = TalentSystemRouter::Decided().IsBattleOverhaulV1();
    // The older talents matter only while the newer system is off. A card without a record of them
    // keeps talents empty and, under the older system, is rated alone even when it is equipped.
    const auto* own = isV3 ? nullptr : Record().UserHeroCardTalent2Data.Find(_data->id);
    if (own) talents = GameModule::CardTalent_2Manager::Instance().GetPlayerCardDeckTreeUnLock({_data});
    // Synergies of the deck count for the cards in it.
    if (_data->isEquip && (isV3 || own)) deck = Record().GetBattleCardList();
  }
  // The id picks out the card to be rated, while the deck supplies its surroundings. The profile
  // is passed as null when there is none.
  const int power = HeroCardManager::Instance().GetCardDeckCP(
      deck, talents, _data->id, customCardTalentProfileV3 ? &*customCardTalentProfileV3 : nullptr);
  LabelTxtCardCPNum()->SetText(std::to_string(power));
}

void UpgradeCardPanel::OnButtonExtendBtnAtkWayTypeClicked() {
  // In these layouts the synergies of an opponent's card can be seen but not opened.
  if (IsEnemyCustom && (IsNewArt() || HasTalentPages())) return;
  UpgradeCardPanelComponents::OnButtonExtendBtnAtkWayTypeClicked();
  ShowBubble(*ObjectBtnAtkWayType(), false);
}

void UpgradeCardPanel::OnButtonExtendBtnFetterClicked() {
  if (IsEnemyCustom && (IsNewArt() || HasTalentPages())) return;
  UpgradeCardPanelComponents::OnButtonExtendBtnFetterClicked();
  ShowBubble(*ObjectBtnFetter(), true);
}

void UpgradeCardPanel::ShowBubble(const engine::SceneObject& at, bool isFetter) {
  const Synergy* synergy = SynergyOf(*_data->GetInfo(), isFetter);
  std::string text = synergy ? GetLocalization(synergy->linesKey) : std::string();
  // The colouring depends on how many cards of the deck share the synergy, which says something
  // only about a card that is in the deck.
  if (_data->isEquip && synergy) {
    text = ColourFetterLines(text, synergy->Count(GameModule::EquipCardInfoManager::Instance().Deck()), isFetter);
  }
  LabelIntroText()->SetText(text);
  PlaceBubble(at, false);
}

void UpgradeCardPanel::PlaceBubble(const engine::SceneObject& at, bool isMirrored) {
  constexpr float kSpare = 10, kPadding = 40;
  engine::SceneObject& bubble = *ObjectIntroBack();
  bubble.SetActive(true);
  for (engine::SceneObject* side : {&bubble, ObjectIntroText()}) side->SetLocalEuler({0, isMirrored ? 180.f : 0, 0});
  // The width stays fixed and the height follows the text. With a width of 500 the text wraps at
  // 420, and if it then needs a height of 100, the bubble becomes 150 high. The text must
  // therefore be set before this is called.
  const float width = bubble.RectSize().x;
  bubble.SetRectSize({width, LabelIntroText()->Wanted(width - 2 * kPadding).y + kSpare + kPadding});
  // First put on the button in world coordinates, then read back as a local position, so that it
  // can be shifted within the page.
  bubble.SetPosition(at.Position());
  // Below the button, and no wider than the page.
  const float room = std::max(0.f, (ObjectImgBG()->RectSize().x - width) / 2);
  // On a page 1080 wide a bubble of 500 may move 290 to either side of the middle. One wider than
  // the page has no room and is centred.
  const engine::Vec3 place = bubble.LocalPosition();
  bubble.SetLocalPosition({std::clamp(place.x, -room, room), place.y - at.RectSize().y / 2, 0});
}

// --- The next level

bool UpgradeCardPanel::CanUpgradeCurrentCard() const {
  // This says nothing about the coins: the payment is tried only when the button is tapped.
  return CanOperateCard() && _data->Count() >= HeroCardManager::GetCardUpgradeConsumption(*_data);
}

void UpgradeCardPanel::OnButtonExtendBtnUpgradeClicked() {
  if (IsEnemyCustom) return;
  UpgradeCardPanelComponents::OnButtonExtendBtnUpgradeClicked();
  if (!CanUpgradeCurrentCard()) return;
  constexpr auto kScene = CurrencyTransactionSceneType::card_upgrade;
  // Read before the level rises, because the need is worked out from the card as it stands now.
  const int need = HeroCardManager::GetCardUpgradeConsumption(*_data);
  // The payment comes before any change to the card. If it fails, the panel closes and level and
  // copies stay as they were.
  if (!UserResourcesManager::Instance().Pay(ResourcesId::OutSideCoin, requireDiamond, kScene)) return Leave();
  // All that changes is saved together, before anybody hears of it.
  _data->AddCardLevel();
  _data->ChangeCardCount(-need);
  const int stones = AddRuneStone();
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerCardData>();
  SDKModule::CloudSaveManager::Instance().SaveAtOnce();

  // The old numbers are read from the labels themselves, so this must happen before UpdateOtherUI
  // overwrites them. Celebrate needs them to see what has changed.
  const auto before = Numbers();
  UpdateOtherUI();
  RefreshTalentSection();
  Celebrate(before);
  // Flown only after the redraw, although the stones were already added and saved above.
  FlyRuneStones(stones);
  auto& reports = SDKModule::ReportEventsManager::Instance();
  reports.ShardsItemTransaction(false, kScene, need, GameModule::CurrencyType::none);
  reports.UpgradeCardRbi(_data->id);
  if (auto& redDot = HeroCardManager::Instance().redDotThrottleTrigger) redDot->RegisterOneTrigger();
  // The listeners come last, when the record, the save and the page already show the new level.
  EventManager::Instance().TriggerEvent(Events::LoseCard);
  EventManager::Instance().TriggerEvent(Events::CardUpgrade, _data.get());
}

int UpgradeCardPanel::AddRuneStone() {
  // Which test decides about the stones depends on the layout: the one with talent pages asks the
  // newer system, the other one the older.
  const bool isPaid = HasTalentPages() ? TalentSystemRouter::Decided().IsBattleOverhaulV1()
                                       : GameModule::CardTalent_2Manager::NewAbility2IsBTest();
  if (!isPaid || IsGoldMine()) return 0;
  // The counter waits for the stones that fly to it. The card is paid for, whatever becomes of that.
  ToolModule::Attempt("the counter of stones",
                      [] { EventManager::Instance().TriggerEvent(Events::RuneStoneNoUpdateUI, false); });
  // The rarity's number plus one, so the lowest with number 0 still gives a stone and number 2
  // gives three.
  const int count = static_cast<int>(_data->GetRareLevel()) + 1;
  UserResourcesManager::Instance().AddResourceCount(ResourcesId::AbilityStone, count, false,
                                                    CurrencyTransactionSceneType::card_upgrade, false,
                                                    GameModule::CurrencyType::coins);
  return count;
}

void UpgradeCardPanel::FlyRuneStones(int count) {
  // No stones were added, so the counter was never told to wait and needs no release.
  if (!count) return;
  auto& flights = ToolModule::CollectTweenManager::Instance();
  if (flights.CanShowCollectTween())
    return flights.ShowCollectTween(ResourcesId::AbilityStone, ObjectBtnUpgrade()->Position(), count);
  // Without a flight nothing would wake the counter that AddRuneStone told to wait, so it is
  // released and refreshed here.
  EventManager::Instance().TriggerEvent(Events::RuneStoneNoUpdateUI, true);
  UserResourcesManager::Instance().RefreshResourcesUI();
}

UpgradeCardPanel::ShownNumbers UpgradeCardPanel::Numbers() const {
  // Level and power come first, then the lines of figures in the order in which they are found.
  // Celebrate pairs two such lists by position, so the order must be the same in both calls.
  ShownNumbers numbers{{LabelTxtLevel(), LabelTxtLevel()->GetText()},
                       {LabelTxtCardCPNum(), LabelTxtCardCPNum()->GetText()}};
  for (const auto* line : ObjectPropetryBg()->AllBelow<PropertyItem>())
    numbers.emplace_back(line->LabelTxtNumber(), line->ShownValue());
  return numbers;
}

// Light, sound, and the numbers that have grown swell. None of it holds up the next tap.
void UpgradeCardPanel::Celebrate(const ShownNumbers& before) {
  constexpr float kLarger = 1.3f, kGrow = 0.1f, kShrink = 0.25f;
  GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::UpgradeCard);
  AssetsModule::ShowEffectOver(RareLevelManager::GetBuffPath(_data->GetRareLevel()), ObjectImgCardIcon());
  const auto now = Numbers();
  // The number of lines may differ before and after the upgrade, so only the part that both lists
  // have is compared.
  for (std::size_t i = 0; i < std::min(before.size(), now.size()); ++i) {
    // The label is compared along with its text, so a line that now has another label swells as
    // well, even if its number is the same.
    if (now[i] == before[i]) continue;
    engine::SceneObject* number = &now[i].first->Object();
    // After quick taps the last swelling may still be running. It is stopped and the size put back
    // to 1, or the next one would start from a number that is already enlarged.
    engine::Tween::KillTarget(number);
    number->SetLocalScale(1);
    engine::Sequence::Make(number)
        .Append(engine::ScaleTo(number, kLarger, kGrow).SetEase(engine::Ease::OutQuad))
        .Append(engine::ScaleTo(number, 1, kShrink).SetEase(engine::Ease::OutBack));
  }
}

// --- Other screens

void UpgradeCardPanel::OnButtonExtendBtnEquipClicked() {
  if (!CanOperateCard()) return;
  // Holds the card for the events below, since the panel has already closed when they are sent and
  // a listener may open it for another card.
  const Card card = _data;
  Leave();
  EventManager::Instance().TriggerEvent(StrConstants::UIEvents::OnUpgradeCardPanelBtnEquipClicked, card.get());
  EventManager::Instance().TriggerEvent(Events::BeginChangeEquipCard, card.get());
}

void UpgradeCardPanel::OnButtonExtendBtnExchangeCardClicked() {
  // An opponent's card can't be exchanged, so the tap ends before the base class hears of it.
  if (IsEnemyCustom) return;
  UpgradeCardPanelComponents::OnButtonExtendBtnExchangeCardClicked();
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::GeneralCardExchangePanel2, PanelPaths::NewGeneralCardExchangePanel2), {_data})
      .Forget();
}

void UpgradeCardPanel::OnButtonExtendGeneralCardBtnClicked() {
  UpgradeCardPanelComponents::OnButtonExtendGeneralCardBtnClicked();
  UIManager::Instance().ShowPanel(PanelPaths::GeneralCardExchangePanel, {_data}).Forget();
}

// This week's hero comes with its activity, every other card from the shop.
void UpgradeCardPanel::OnButtonExtendBtnGoGetClicked() {
  if (IsEnemyCustom) return;
  UpgradeCardPanelComponents::OnButtonExtendBtnGoGetClicked();
  constexpr std::string_view kPlacement = "main_menu";
  auto& activity = GameModule::WeeklyCardActivityManager::Instance();
  const bool isHero = activity.IsCycleCardId(_data->id);
  // A hero outside its own week, or while the activity has no entry button, can't be had now. The
  // player gets a tip and the panel stays open.
  if (isHero && (!activity.ShouldShowEntryButton() || activity.GetNowCycleCardID() != _data->id)) {
    return TipManager::ShowTip(GetLocalization("UpgradeCardPanel_NoGetNow"));
  }
  // This panel and the other secondary ones are cleared away first, so that the shop or the battle
  // page isn't covered by them.
  Leave();
  GameModule::HideAllSecondaryPanelsExceptMetaSwitch();
  MetaGameManager::Instance().ShowMetaPanel(
      std::string(isHero ? StrConstants::MetaIds::Battle : StrConstants::MetaIds::Shop), true);
  // The shop is the goal for other cards. For the hero the battle page is only the backdrop, and
  // the activity and its gift pack open on top of it.
  if (!isHero) return;
  activity.ShowWeeklyCardActivityPanel(kPlacement);
  activity.ShowGoldCardWeekGiftPackPanel(false, kPlacement);
}

}  // namespace UIModule
