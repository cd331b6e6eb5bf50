/*
 * Fills a tile for one card or artifact: the number added, the copies held against those needed,
 * pictures and rarity. Init sets the kind, UpdateInfo cuts id and number out of the text, and
 * UpdateUI draws from the tables and the player's records. Card tiles run UpdateUI again when
 * cards are gained or lost. A tap either opens the choice of cards or sends the card's id out
 * under the event of its rarity.
 */
#include "game/ui/shop/ImgIAPCardItem.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/tools/FormulaTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ImgIAPCardItem);

namespace UIModule {

using DataModule::DataManager;
using DataModule::IGlobalAssetsInfo;
using DataModule::RareLevel;

namespace {

// The held copies stay text because they go straight into the label; UpdateUI makes a number of
// them only for the bar.
struct Copies {
  std::string held;
  int needed = 0;
};

// None for what the player has no record of.
constexpr struct {
  // The table is indexed by rarity, 0 to 3, so the order of its entries counts.
  const char* name;
  engine::Colour colour;
} kRarities[] = {{"Hex_RareLevel_Common", engine::Colour::Rgb(0x79dc4e)},
                 {"Hex_RareLevel_Rare", engine::Colour::Rgb(0x27aef7)},
                 {"Hex_RareLevel_Epic", engine::Colour::Rgb(0xdb58fa)},
                 {"Hex_RareLevel_Legendary", engine::Colour::Rgb(0xfcee28)}};

// Cards are looked up by id and HeroCardManager gives their cost, while artifacts are searched for
// in a list and their cost is a formula of level and rarity. Without a record the result is empty,
// and UpdateUI then draws nothing.
std::optional<Copies> CopiesOf(const std::string& id, bool isArtifact) {
  const auto& player = *DataManager::newUserData;
  if (!isArtifact) {
    const auto card = player.playerCardData->userHeroCardDataDic.Get(id);
    if (!card) return {};
    return Copies{card->count, GameModule::HeroCardManager::GetCardUpgradeConsumption(*card)};
  }
  const auto& all = player.playerArtifactData->userPropDataList;
  const auto found = std::ranges::find(all, id, [](const auto& each) { return each->infoId; });
  if (found == all.end()) {
    engine::Log::Error("ImgIAPCardItem.ShowCardName() =>不存在id为" + id + "的神器");
    return {};
  }
  const auto& artifact = **found;
  // Rarity goes into the formula one higher than its enum value, so 0 becomes 1.
  return Copies{artifact.count,
                ToolModule::FormulaTool::EvaluateFormula(artifact.GetInfo().upgradeRequireCount, artifact.level,
                                                         static_cast<int>(artifact.GetRareLevel()) + 1)
                    .ToInt()};
}

}  // namespace

// Both tables give rows with the same base, so the callers can draw either kind alike. They take
// null as nothing to show.
const IGlobalAssetsInfo* ImgIAPCardItem::Row(bool ofArtifacts) const {
  const auto& tables = *DataManager::GlobalInfo;
  if (ofArtifacts) return tables.propInfoList.Find(cardId);
  return tables.heroCardInfos.Find(cardId);
}

void ImgIAPCardItem::Init(std::string_view rewardCofig, bool ofArtifact) {
  isArtifact = ofArtifact;
  // It may have stood over another card.
  ObjectTxtRareLevelDes()->SetActive(false);
  // Only the first Init for a card subscribes; otherwise a tile filled again would handle each
  // event more than once.
  if (!isArtifact && !std::exchange(listens_, true)) {
    for (const std::string_view event : {Events::GetCard, Events::LoseCard}) {
      EventManager::Instance().StartListening(event, this, &ImgIAPCardItem::CopiesChanged);
    }
  }
  UpdateInfo({rewardCofig});
}

void ImgIAPCardItem::UpdateInfo(const PanelArgs& args) {
  ImgIAPCardItemComponents::UpdateInfo(args);
  const std::string text = args.Text(0);
  const std::size_t colon = text.find(':'), comma = text.find(',');
  // Text without both marks, or with the comma first, leaves the former id and number in place and
  // skips the drawing.
  if (colon == std::string::npos || comma == std::string::npos || comma < colon) return;
  // In "Card:1013,10" the colon is at 4 and the comma at 9, so four characters from 5 on give
  // "1013" and the rest gives 10.
  cardId = text.substr(colon + 1, comma - colon - 1);
  cardNum = ToInt(text.substr(comma + 1));
  UpdateUI(isArtifact);
}

void ImgIAPCardItem::UpdateUI(bool ofArtifact) {
  const IGlobalAssetsInfo* row = Row(ofArtifact);
  const auto copies = row ? CopiesOf(cardId, ofArtifact) : std::nullopt;
  if (!copies) return;
  // The flag counts as 1 in the subtraction: 10 copies are shown as "+9". A number set by
  // CustomSetCardAddNumTxt is left alone.
  if (!customSetCardAddNumTxt) LabelTxtNum()->SetText("+" + std::to_string(cardNum - isDecreaseOne));
  LabelTxtProgress()->SetText(copies->held + "/" + std::to_string(copies->needed));
  // With 3 held of 4 needed the bar stands at 0.75. A need of zero gives an empty bar instead of a
  // division by zero.
  const float share = copies->needed > 0 ? ToFloat(copies->held) / static_cast<float>(copies->needed) : 0;
  ImageImgProgress()->SetFill(share);
  ObjectImgType()->SetActive(!ofArtifact);
  ShowPicture(ImageImgCardIcon(), row->IconSpritePath(ofArtifact ? -1 : -2)).Forget();
  ShowPicture(ImageImgBg(), row->BgIconPath()).Forget();
  // A rarity outside 0 to 3 takes the nearer end, which keeps the index within the table.
  const auto& [name, colour] = kRarities[std::clamp(row->RareLevel(), 0, 3)];
  LabelTxtRareLevelDes()->SetTerm(name);
  LabelTxtRareLevelDes()->SetColour(colour);
  if (!ofArtifact) ShowPicture(ImageImgTypeIcon(), row->TypeIconPath()).Forget();
}

// Nothing in this class clears the flag, so the number outlasts later draws by UpdateUI.
void ImgIAPCardItem::CustomSetCardAddNumTxt(int num) {
  LabelTxtNum()->SetText("+" + std::to_string(num));
  customSetCardAddNumTxt = true;
}

void ImgIAPCardItem::SetBtnToCanClick(bool opensChoice) {
  isShowCustomSelectCardPanel = opensChoice;
  ButtonExtendImgBg()->SetInteractable(true);
  ImageImgBg()->SetHitTarget(true);
}

// Looks the row up by cardId, so it has to come after Init.
void ImgIAPCardItem::ShowCardName(bool ofArtifact) {
  const IGlobalAssetsInfo* row = Row(ofArtifact);
  if (!row) return;
  ObjectTxtCardName()->SetActive(true);
  LabelTxtCardName()->SetTerm(row->Name());
}

void ImgIAPCardItem::ShowRareLevel() {
  ObjectTxtRareLevelDes()->SetActive(true);
}

void ImgIAPCardItem::ShowGoldLight() {
  ObjectImgGoldLight()->SetActive(true);
  isShowGoldLight = true;
}

void ImgIAPCardItem::OnTick() {
  constexpr float kDegrees = 0.5f;
  // The step is taken per tick, not per second: a full turn needs 720 ticks.
  if (isShowGoldLight) ObjectImgGoldLight()->Rotate({0, 0, 1}, kDegrees);
}

void ImgIAPCardItem::OnButtonExtendImgBgClicked() {
  ImgIAPCardItemComponents::OnButtonExtendImgBgClicked();
  const IGlobalAssetsInfo* row = Row(isArtifact);
  if (!row) return;
  const int rarity = row->RareLevel();
  if (isShowCustomSelectCardPanel) {
    const bool picksCards = DataManager::newUserData->playerShopData->timingPushGiftPackType ==
                            DataModule::TimingPushGiftPackType::CardCustom;
    UIManager::Instance().ShowPanel(PanelPaths::CustomSelectCardPanel, {rarity, picksCards}).Forget();
    // Returning here keeps the tap that opens the choice from also sending a card as chosen.
    return;
  }
  ObjectTxtRareLevelDes()->SetActive(true);
  constexpr std::string_view kChosen[] = {
      {}, Events::RefreshCustomSeletSR, Events::RefreshCustomSeletSSR, Events::RefreshCustomSeletSSSR};
  // Rarity 2 gives RefreshCustomSeletSSR; rarity 0 has no event, so its tap only shows the rarity
  // label.
  const std::string_view event = kChosen[std::clamp(rarity, 0, 3)];
  if (!event.empty()) EventManager::Instance().TriggerEvent(event, cardId);
}

}  // namespace UIModule
