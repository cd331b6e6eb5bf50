/*
 * Shows the current deck in its slots, the remaining cards in a scrolling list, and the deck's
 * power and synergies. Events drive it: an upgrade redraws the cells in place, while a changed
 * deck rebuilds slots and list from the player's records. Choosing a card to equip replaces the
 * list with a swap area until the card is equipped or the swap is cancelled. The same view can
 * also preview a deck alone, the player's or an enemy's; two flags then decide what is refreshed
 * and from which data, until Show, Hide or another preview resets them.
 */
#include "game/ui/cards/HeroCardView.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/ui/cards/CardItem.h"
#include "game/ui/cards/FetterIntroView.h"
#include "game/ui/cards/Synergies.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, HeroCardView);

namespace UIModule {

using DataModule::DataManager;
using GameModule::BattleDeck;
using GameModule::HeroCardManager;

static DataModule::PlayerCardData& Records() {
  return *DataManager::newUserData->playerCardData;
}

void HeroCardView::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::CardUpgrade, this, &HeroCardView::OnCardUpgrade);
  events.StartListening(Events::RefreshHeroCardViewUI, this, &HeroCardView::OnCardUpgrade);
  events.StartListening(Events::CardEquip, this, &HeroCardView::OnCardEquip);
  events.StartListening(Events::RefreshHeroCardPanelFetterUI, this, &HeroCardView::UpdateFetterCountUI);
  events.StartListening("OnUpgradeCardPanelBtnEquipClicked", this, &HeroCardView::OnChangeBottomPanel);
  // Upgrading and equipping have listeners above for the cells; these add the power, which the two
  // ability upgrades change without touching the cells.
  for (const auto event : {Events::CardUpgrade, Events::CardEquip, Events::Ability2Upgrade, Events::Ability3Upgrade}) {
    events.StartListening(event, this, &HeroCardView::UpdateAllBattleNum);
  }
  events.StartListening(Events::UpdateGoldCardWeeklyBtnSpine, this, &HeroCardView::OnCardOfTheWeek);
  events.StartListening(Events::TopAllCardShow, this, [this] { FetterIntroViewFetterIntroView()->HideIntro(); });
  // While this is set, the deck and synergy buttons ignore taps. The flag follows the events, so
  // whoever ends a swap, here or in another panel, must raise ChangeEquipCardEnd.
  events.StartListening(Events::BeginChangeEquipCard, this, [this] { _isChangeEquipCardIng = true; });
  events.StartListening(Events::ChangeEquipCardEnd, this, [this] { _isChangeEquipCardIng = false; });
}

engine::Task<> HeroCardView::Show(PanelArgs args) {
  co_await HeroCardViewComponents::Show(std::move(args));
  // Comes before ShowSwapArea, which keeps the card list hidden as long as the preview flag
  // stands.
  ResetPreviewState();
  ShowSwapArea(false);
  UpdateCardElements();
  UpdateFetterCountUI();
  UpdateCardDeckBtnUI();
  UpdateAllBattleNum();
  // Lets RefreshEquipCard see that a tap on this deck's button changes nothing.
  _nowCardDeckIndex = Records().cardDeckIndex;
}

void HeroCardView::Hide() {
  HeroCardViewComponents::Hide();
  FetterIntroViewFetterIntroView()->HideIntro();
  // The cells must not go on waiting for the card that makes room.
  if (_isChangeEquipCardIng) EventManager::Instance().TriggerEvent(Events::ChangeEquipCardEnd);
  ResetPreviewState();
}

// --- The cards

void HeroCardView::UpdateCardElements() {
  const Cards deck = HeroCardManager::Instance().GetUserCardDataList(Records().cardDeckIndex);
  RefreshEquipItems(deck);
  Cards rest;
  for (const auto& card : Records().userHeroCardDataList) {
    // Left out are empty entries, cards without a table row and those already in the deck, which
    // are told by id.
    if (card && card->GetInfo() && std::ranges::find(deck, card->id, &Card::id) == deck.end()) rest.push_back(card);
  }
  SortNoEquipCards(rest);
  // Must be in place before the list is refreshed, as its cells read _bottomItems by index.
  _bottomItems = std::move(rest);
  RefreshAllCardLoopView();
  const HeroCardManager& cards = HeroCardManager::Instance();
  LabelTxtFound()->SetText(std::to_string(cards.GetAllUnlockCardCount()) + "/" +
                           std::to_string(cards.GetAllCardCount()));
}

// Collects the slots once, in the order of the children, which is also the order in which the deck
// fills them. If none was found, the next call searches again.
void HeroCardView::EnsureEquipItems() {
  constexpr std::size_t EquipSlotCount = 8;
  if (!_equipItems.empty()) return;
  for (const engine::SceneObject* slot : ObjectEquipContent()->Children()) {
    if (CardItem* item = slot->GetBelow<CardItem>(true)) _equipItems.push_back(item);
  }
  // Another number is logged and no more: RefreshEquipItems goes by the slots that were found.
  if (_equipItems.size() == EquipSlotCount) return;
  engine::Log::Warning("NewHeroCardView 装备槽数量为 " + std::to_string(_equipItems.size()) + "，预期为 8。");
}

void HeroCardView::RefreshEquipItems(const Cards& cards) {
  EnsureEquipItems();
  for (std::size_t i = 0; i < _equipItems.size(); ++i) {
    CardItem& item = *_equipItems[i];
    // With 6 cards and 8 slots, the last two slots are hidden. Cards beyond the last slot are not
    // shown.
    item.Object().SetActive(i < cards.size());
    if (i >= cards.size()) continue;
    if (!_isEnemyPreviewMode) {
      item.UpdateEquipInfo(cards[i]);
      continue;
    }
    // An enemy's talents come from what was handed to the preview, not from the player. A card
    // without an entry gets an empty list.
    const auto* talents = _previewCardTalentUnlockDic ? _previewCardTalentUnlockDic->Find(cards[i]->id) : nullptr;
    item.UpdateEnemyInfo(cards[i], talents ? *talents : std::vector<int>(), _previewCardTalentProfileV3);
  }
}

// The strongest first, but before all the card of the week.
void HeroCardView::SortNoEquipCards(Cards& rest) const {
  // Being stable, it keeps cards of the same level in the order of the records.
  std::ranges::stable_sort(rest, std::greater(), &Card::level);
  const auto featured = std::ranges::find(rest, HeroCardManager::GetFeaturedCardId(), &Card::id);
  // Moves one card to the front and shifts those before it back by one. Levels 9, 7, 5 with the
  // featured card at 5 become 5, 9, 7, so the others stay sorted.
  if (featured != rest.end()) std::rotate(rest.begin(), featured, featured + 1);
}

void HeroCardView::RefreshAllCardLoopView() {
  const int count = static_cast<int>(_bottomItems.size());
  engine::LoopList* list = LoopListAllCardScrollView();
  // Init runs once. Later calls pass just the new count, and the callback below finds the new
  // cards because it reads the member each time.
  if (list->IsInit()) return list->SetCount(count);
  list->Init(count, [this, list](int index) {
    engine::SceneObject* item = list->New(PathInArt("CardItem", "NewHeroCardItem"));
    item->Get<CardItem>()->UpdateInfo({_bottomItems[static_cast<std::size_t>(index)]});
    return item;
  });
}

// Redraws the cells where they are. A card whose level rose keeps its place until
// UpdateCardElements sorts again.
void HeroCardView::RefreshAllCardsUI() {
  for (CardItem* item : _equipItems) {
    // A hidden slot may still hold a card of an earlier, longer deck.
    if (item->Object().ActiveSelf()) item->UpdateUI();
  }
  // In a preview the list is hidden, and if the view has shown nothing but previews it was never
  // set up.
  if (!_isTopOnlyPreviewMode && LoopListAllCardScrollView()->IsInit()) LoopListAllCardScrollView()->Refresh();
}

void HeroCardView::OnCardUpgrade() {
  if (_isEnemyPreviewMode) UpdateAllBattleNum();
  RefreshAllCardsUI();
}

// It stands first and glows, also when the week begins while the cards are open.
void HeroCardView::OnCardOfTheWeek() {
  // Nothing is lost while closed: Show rebuilds both lists anyway.
  if (!Object().ActiveInTree()) return;
  if (_isTopOnlyPreviewMode) return RefreshAllCardsUI();
  UpdateCardElements();
}

// --- The decks

void HeroCardView::RefreshEquipCard(int cardDeckIndex) {
  // The index counts from zero. An enemy's deck is fixed, so it cannot be switched.
  if (cardDeckIndex == _nowCardDeckIndex || _isEnemyPreviewMode) return;
  _nowCardDeckIndex = cardDeckIndex;
  // Has to come before the refreshes below: they read the current deck from the game's data, not
  // from the index given here.
  HeroCardManager::Instance().ChangeEquipHeroCard(cardDeckIndex);
  if (_isTopOnlyPreviewMode) return RefreshPreview();
  UpdateCardDeckBtnUI();
  UpdateFetterCountUI();
  UpdateAllBattleNum();
  UpdateCardElements();
}

void HeroCardView::UpdateCardDeckBtnUI() {
  engine::SceneObject* const banners[] = {ObjectImgBtnDeckBanner1(), ObjectImgBtnDeckBanner2(),
                                          ObjectImgBtnDeckBanner3(), ObjectImgBtnDeckBanner4(),
                                          ObjectImgBtnDeckBanner5()};
  // Index 2 lights the third banner and turns the other four off.
  for (int i = 0; i < 5; ++i) banners[i]->SetActive(i == Records().cardDeckIndex);
}

void HeroCardView::UpdateAllBattleNum() {
  const HeroCardManager& manager = HeroCardManager::Instance();
  int power = 0;
  // An enemy's power is worked out from the previewed cards and talents; missing talents count as
  // an empty table, a missing profile is passed as null. Otherwise the player's battle cards and
  // unlocked talents count.
  if (_isEnemyPreviewMode) {
    power = manager.GetCardDeckCP(_previewCards, _previewCardTalentUnlockDic.value_or(Talents()), {},
                                  _previewCardTalentProfileV3 ? &*_previewCardTalentProfileV3 : nullptr);
  } else {
    const Cards cards = Records().GetBattleCardList();
    power =
        manager.GetCardDeckCP(cards, GameModule::CardTalent_2Manager::Instance().GetPlayerCardDeckTreeUnLock(cards));
  }
  LabelTxtAllBattleNum()->SetText(std::to_string(power));
}

// Makes the handler for one deck button. Buttons count from one and decks from zero, so button 3
// opens deck 2. During a swap the tap ends before the base class hears of it.
#define DECK_BUTTON(number)                                               \
  void HeroCardView::OnButtonExtendBtnCardDeck##number##Clicked() {       \
    if (_isChangeEquipCardIng) return;                                    \
    HeroCardViewComponents::OnButtonExtendBtnCardDeck##number##Clicked(); \
    RefreshEquipCard(number - 1);                                         \
  }
DECK_BUTTON(1)
DECK_BUTTON(2)
DECK_BUTTON(3)
DECK_BUTTON(4)
DECK_BUTTON(5)
#undef DECK_BUTTON

// --- The synergies

std::vector<HeroCardView::FetterButton> HeroCardView::FetterButtons() const {
  // The order must match kSynergies and the numbers given to FETTER_BUTTON below, since one index
  // serves them all: 4 is melee in each place.
  return {{ObjectBtnOrcs(), ImageBtnOrcs(), LabelTxtOrcsCount()},
          {ObjectBtnUndead(), ImageBtnUndead(), LabelTxtUndeadCount()},
          {ObjectBtnTerran(), ImageBtnTerran(), LabelTxtTerranCount()},
          {ObjectBtnMachine(), ImageBtnMachine(), LabelTxtMachineCount()},
          {ObjectBtnMelee(), ImageBtnMelee(), LabelTxtMeleeCount()},
          {ObjectBtnRemote(), ImageBtnRemote(), LabelTxtRemoteCount()}};
}

void HeroCardView::UpdateFetterCountUI() {
  std::vector<std::string> previewed;
  for (const auto& card : _previewCards) previewed.push_back(card->id);
  // The previewed ids matter for an enemy alone; a preview of the player's own deck counts what is
  // equipped.
  const BattleDeck deck =
      _isEnemyPreviewMode ? BattleDeck(previewed) : GameModule::EquipCardInfoManager::Instance().Deck();
  const auto buttons = FetterButtons();
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    const int level = kSynergies[i].Level(deck);
    // ShowFetterIntro reads this text back as the active count and the bubble turns it into a
    // number, so it must stay a bare number.
    buttons[i].count->SetText(std::to_string(kSynergies[i].Count(deck)));
    // Level 0 means the synergy is not active yet: its count is dimmed, and the icon is the one
    // for level 0.
    buttons[i].count->SetAlpha(level > 0 ? 1 : 0.6f);
    ShowPicture(buttons[i].icon, kSynergies[i].IconPath(level)).Forget();
  }
}

void HeroCardView::ShowFetterIntro(int synergy) {
  const Synergy& shown = kSynergies[synergy];
  const FetterButton button = FetterButtons()[static_cast<std::size_t>(synergy)];
  // In the old art's preview the bubble is fixed to the button by the synergy's own pivot.
  // Elsewhere it gets none and looks for room by itself.
  const bool hasPivot = _isTopOnlyPreviewMode && !IsNewArt();
  FetterIntroViewFetterIntroView()->ShowIntro(shown.linesKey, button.count->GetText(), shown.isFetter, button.button,
                                              shown.value, GetLocalization(shown.titleKey),
                                              hasPivot ? std::optional(shown.pivot) : std::nullopt);
}

#define FETTER_BUTTON(name, number)                             \
  void HeroCardView::OnButtonExtendBtn##name##Clicked() {       \
    if (_isChangeEquipCardIng) return;                          \
    HeroCardViewComponents::OnButtonExtendBtn##name##Clicked(); \
    ShowFetterIntro(number);                                    \
  }
FETTER_BUTTON(Orcs, 0)
FETTER_BUTTON(Undead, 1)
FETTER_BUTTON(Terran, 2)
FETTER_BUTTON(Machine, 3)
FETTER_BUTTON(Melee, 4)
FETTER_BUTTON(Remote, 5)
#undef FETTER_BUTTON

// --- A new card comes into the deck

void HeroCardView::ShowSwapArea(bool shown) {
  // Swap area and list take turns, but in a preview both stay hidden whatever is asked for. So the
  // preview flag must be set before this is called.
  ObjectHideInterface()->SetActive(shown && !_isTopOnlyPreviewMode);
  for (engine::SceneObject* part : {ObjectAllCardScrollView(), ObjectAllCardTitle()}) {
    part->SetActive(!shown && !_isTopOnlyPreviewMode);
  }
}

void HeroCardView::OnChangeBottomPanel(const engine::EventArgument& card) {
  if (_isTopOnlyPreviewMode) return;
  ShowSwapArea(true);
  const auto* chosen = card.Get<Card*>();
  // The card is looked up again by its id, so the current record is shown. If the event brings no
  // card, the area opens with what it showed before.
  if (chosen)
    ObjectChosen()->GetBelow<CardItem>(true)->UpdateDisplayOnlyInfo(
        HeroCardManager::Instance().GetCardInfo(chosen->id));
}

void HeroCardView::OnCardEquip() {
  // Equipping ends the swap, so the list comes back before it is rebuilt without the new card.
  ShowSwapArea(false);
  if (_isTopOnlyPreviewMode) return RefreshPreview();
  UpdateCardElements();
}

void HeroCardView::OnButtonExtendBtnCancelClicked() {
  HeroCardViewComponents::OnButtonExtendBtnCancelClicked();
  ShowSwapArea(false);
  // This view listens to the event too: it clears _isChangeEquipCardIng, and the deck and synergy
  // buttons work again.
  EventManager::Instance().TriggerEvent(Events::ChangeEquipCardEnd);
}

// --- Only a deck

void HeroCardView::ShowDeckPreview(Cards cardDatas, bool isEnemy, std::optional<Talents> cardTalentUnlockDic,
                                   std::optional<TalentProfiles> cardTalentProfileV3) {
  // Clears what an earlier preview left, so it has to run before the new values are set.
  ResetPreviewState();
  _isTopOnlyPreviewMode = true;
  _isEnemyPreviewMode = isEnemy;
  // These are drawn for an enemy. For the player's own deck RefreshPreview takes the cards from
  // the records instead, so that the deck buttons can switch between decks.
  _previewCards = std::move(cardDatas);
  _previewCardTalentUnlockDic = std::move(cardTalentUnlockDic);
  _previewCardTalentProfileV3 = std::move(cardTalentProfileV3);
  FetterIntroViewFetterIntroView()->HideIntro();
  ShowSwapArea(false);
  // With an enemy there is no deck to choose, and the synergies can be seen but not tapped.
  ObjectBtnCardDeckRoot()->SetActive(!isEnemy);
  for (const FetterButton& each : FetterButtons()) {
    each.button->Get<UIAnim::ButtonExtend>()->SetInteractable(!isEnemy);
  }
  RefreshPreview();
  // The base class's Show is meant: the one of this class would reset the preview that was just
  // set up.
  HeroCardViewComponents::Show({}).Forget();
}

// Drops the previewed data and gives back the buttons an enemy preview took away. It does not
// bring back the card list; ShowSwapArea does that once the flags are down.
void HeroCardView::ResetPreviewState() {
  _isTopOnlyPreviewMode = _isEnemyPreviewMode = false;
  _previewCardTalentUnlockDic.reset();
  _previewCardTalentProfileV3.reset();
  _previewCards.clear();
  ObjectBtnCardDeckRoot()->SetActive(true);
  for (const FetterButton& each : FetterButtons()) each.button->Get<UIAnim::ButtonExtend>()->SetInteractable(true);
}

void HeroCardView::RefreshPreview() {
  if (!_isEnemyPreviewMode) {
    // Taken from the records, as the deck may have changed since this view last showed it.
    _nowCardDeckIndex = Records().cardDeckIndex;
    UpdateCardDeckBtnUI();
  }
  RefreshEquipItems(_isEnemyPreviewMode ? _previewCards
                                        : HeroCardManager::Instance().GetUserCardDataList(_nowCardDeckIndex));
  UpdateFetterCountUI();
  UpdateAllBattleNum();
}

// --- Wild cards

void HeroCardView::OnOpenTheUniversalCard() {
  using DataModule::RareLevel;
  using StrConstants::ResourcesId;
  const auto& resources = *DataManager::newUserData->playerResourcesData;
  // The rarities are tried from R upwards and the first with a wild card in stock wins: with no R,
  // 3 SR and 5 SSR it is SR. SR also stands when there are none at all.
  RareLevel rarity = RareLevel::SR;
  for (const auto& [id, of] :
       {std::pair(ResourcesId::UniversalCardR, RareLevel::R), std::pair(ResourcesId::UniversalCardSR, RareLevel::SR),
        std::pair(ResourcesId::UniversalCardSSR, RareLevel::SSR),
        std::pair(ResourcesId::UniversalCardSSSR, RareLevel::SSSR)}) {
    if (resources.GetResourceCount(id) <= 0) continue;
    rarity = of;
    break;
  }
  const Cards& cards = Records().userHeroCardDataList;
  // Takes the first card of that rarity in the order of the records, unlocked or not; the screen
  // is told which. Without such a card nothing opens.
  const auto card = std::ranges::find_if(cards, [&](const auto& each) { return each->GetRareLevel() == rarity; });
  if (card == cards.end()) return;
  OpenScreen(SDKModule::ABTestManager::Instance().UpgradeCardPanelPath(), {*card, (*card)->IsUnlock()});
}

}  // namespace UIModule
