// How shared popups and widgets look in play.
#include "game/core/tools/StringTool.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/NoticePanel.h"
#include "game/ui/framework/PropDetailsPanel.h"
#include "game/ui/framework/TipPanel.h"
#include "game/ui/framework/widgets/AvatarItem.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/framework/widgets/RewardItemUIScrollView.h"
#include "game/ui/framework/widgets/SpawnTimeProgressUI.h"
#include "game/ui/framework/widgets/UserResourceUI.h"

namespace GameModule {

using ToolModule::StringTool::GetLocalization;
using UIFramework::PanelArgs;

// The last argument is the callback for the player's answer. It ignores the bool, so neither
// answer surrenders anything from here.
static const Examples::Entry kConfirm("ConfirmPanel", [] {
  return PanelArgs{GetLocalization("BattleModule_Surrender"), GetLocalization("BattleModule_SurrenderConfirm"),
                   GetLocalization("Common_Confirm"), true, [](bool) {}};
});
// The entry is listed under MiniGameTipPanel but filled through the TipPanel class, so the name
// and the type differ on purpose of lookup and must each stay as they are.
static const Examples::Entry kTip("MiniGameTipPanel", [](UIModule::TipPanel& tips) {
  tips.ShowTip(GetLocalization("TipPanel_NotEnoughDiamond"));
});
static const Examples::Entry kNotice("NoticePanel", [](UIModule::NoticePanel& notice) {
  // Only switches the child object on and fills in no text. Find is dereferenced directly, so a
  // child called Card has to be there.
  notice.Object().Find("Card")->SetActive(true);
});
static const Examples::Entry kBubble("PropDetailsPanel", [](UIModule::PropDetailsPanel& bubble) {
  // The bubble's own object goes in as the first argument, since the example has no other object
  // at hand to point to.
  bubble.ShowPropDetails(bubble.Object(), "Gems", "Rare and useful: the shop takes them for nearly everything.");
});
static const Examples::Entry kReward("RewardItemUI", [](UIModule::RewardItemUI& cell) {
  // The string reads as id, colon, count, so this is five of 1013. The RewardConfig is a temporary
  // that lives until the end of this statement, which is long enough for UpdateInfo to read its
  // first asset.
  cell.UpdateInfo(RewardConfig("1013:5", {}).RewardAssetList[0]);
});
static const Examples::Entry kRewards("RewardItemUIScrollView", [](UIModule::RewardItemUIScrollView& cell) {
  // Semicolons separate the rewards, so this string lists four of them in one argument. The rest
  // of Show is not waited for.
  cell.Show({"20005:1000;20006:50;1004:10;4003:1"}).Forget();
});
// The amount arrives as finished text, already shortened, so no formatting of a number is tried
// out here.
static const Examples::Entry kCounter("UserResourceUI",
                                      [](UIModule::UserResourceUI& counter) { counter.UpdateInfo({"12.4K"}); });
static const Examples::Entry kAvatar("AvatarItem",
                                     [](UIModule::AvatarItem& cell) { cell.InitAvatarItem("1013", true); });

}  // namespace GameModule
