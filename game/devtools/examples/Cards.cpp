// How the cards page looks in play.
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/devtools/Examples.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/BackpackManager.h"
#include "game/ui/cards/BackpackItem.h"
#include "game/ui/cards/BackpackView.h"
#include "game/ui/cards/CardItem.h"
#include "game/ui/cards/ExpressionView.h"
#include "game/ui/cards/ExpressionViewLoopItem.h"
#include "game/ui/cards/ExpressionViewUsingItem.h"
#include "game/ui/cards/FetterIntroView.h"
#include "game/ui/cards/FetterShowCardItem.h"
#include "game/ui/cards/HeroCardView.h"

namespace GameModule {

// Parts of a page that fill themselves.
template <class View>
static void Shown(View& view) {
  // Show returns a handle to work that may still be running, and Forget drops it, so the entry
  // comes back without waiting for the view to finish.
  view.Show({}).Forget();
}
// Each entry ties a name to a callable, and the View parameter of Shown settles which widget type
// that callable accepts. The empty braces mean these views get no data from here and have to find
// their own.
static const Examples::Entry kBackpack("BackpackView", Shown<UIModule::BackpackView>);
static const Examples::Entry kEmotes("ExpressionView", Shown<UIModule::ExpressionView>);
static const Examples::Entry kCards("HeroCardView", Shown<UIModule::HeroCardView>);

static const Examples::Entry kPlace("BackpackItem", [](UIModule::BackpackItem& cell) {
  // Takes the first backpack record, so the list must hold at least one by the time the example
  // runs.
  cell.InitItem(BackpackManager::Instance().GetAllBackpackDatas().front());
});
static const Examples::Entry kEmote("ExpressionViewLoopItem", [](UIModule::ExpressionViewLoopItem& cell) {
  // The pointer leads into the global table itself, so the cell relies on that table staying
  // loaded.
  cell.UpdateItem(&DataModule::DataManager::GlobalInfo->GlobalExpressionInfos[0], nullptr);
});

static const Examples::Entry kUsedEmote("ExpressionViewUsingItem", [](UIModule::ExpressionViewUsingItem& cell) {
  cell.InitExpression(0, &DataModule::DataManager::GlobalInfo->GlobalExpressionInfos[0], nullptr).Forget();
});

static std::shared_ptr<DataModule::UserHeroCardData> Card(const char* id) {
  // Hands out a shared_ptr, so a caller that wants to alter a card for show should copy the record
  // first, as the locked example does.
  return HeroCardManager::Instance().GetCardInfo(id);
}
static const Examples::Entry kCard("CardItem", [](UIModule::CardItem& cell) { cell.UpdateInfo({Card("1002")}); });
static const Examples::Entry kLocked("CardItem/Locked", [](UIModule::CardItem& cell) {
  // Copies the record before changing it, so that level 0 lands on the copy and the card held by
  // the manager keeps its own level. The lookup is dereferenced at once, so card 1002 has to be
  // found.
  auto card = std::make_shared<DataModule::UserHeroCardData>(*Card("1002"));
  card->level = 0;
  cell.UpdateInfo({card});
});
// This cell takes the bare id, where CardItem wants the whole record.
static const Examples::Entry kSmallCard("FetterShowCardItem",
                                        [](UIModule::FetterShowCardItem& cell) { cell.Init("1038"); });
static void Humans(UIModule::FetterIntroView& bubble) {
  // Shared by two entries, since the current and the old bubble are both filled through
  // FetterIntroView. A change to these arguments shows in both.
  bubble.ShowIntro("HeroCardPanel_TerranFettersBuff_B", "3", true, nullptr, 2,
                   ToolModule::StringTool::GetLocalization("Fetter_TerranName"));
}
static const Examples::Entry kSynergy("FetterIntroView", Humans);
static const Examples::Entry kOldSynergy("OldFetterIntroView", Humans);
// The panel is given the record itself, not the shared_ptr that CardItem takes.
static const Examples::Entry kNewCard("GetNewCardPanel", [] { return UIFramework::PanelArgs{*Card("1007")}; });

}  // namespace GameModule
