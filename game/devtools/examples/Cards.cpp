// How the cards page looks in play.
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/devtools/Examples.h"
#include "game/ui/cards/BackpackView.h"
#include "game/ui/cards/ExpressionView.h"
#include "game/ui/cards/HeroCardView.h"

namespace GameModule {

// Parts of a page that fill themselves.
template <class View>
static void Shown(View& view) {
  view.Show({}).Forget();
}
static const Examples::Entry kBackpack("BackpackView", Shown<UIModule::BackpackView>);
static const Examples::Entry kEmotes("ExpressionView", Shown<UIModule::ExpressionView>);
static const Examples::Entry kCards("HeroCardView", Shown<UIModule::HeroCardView>);

}  // namespace GameModule
