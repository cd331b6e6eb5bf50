/*
 * Shows one ranked player with name, avatar and score, the name coloured by whether it is the
 * player's own. The stored playerName is not shown as it is: GetLeaderboardDisplayData draws both
 * the name and the avatar's id from it.
 */
#include "game/ui/events/WeeklyClashRoleRankingItem.h"

#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/data/records/SeasonData.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/AvatarItem.h"

PANEL_CLASS(UIModule, WeeklyClashRoleRankingItem);

namespace UIModule {

engine::Task<> WeeklyClashRoleRankingItem::Show(PanelArgs args) {
  constexpr engine::Colour kOwn = engine::Colour::Rgb(0xffba4e), kOther = engine::Colour::Rgb(0xffffff);
  co_await WeeklyClashRoleRankingItemComponents::Show(args);
  // Opened without an entry, the item leaves its labels untouched.
  if (!args.Has<DataModule::SeasonRankData>(0)) co_return;
  const auto entry = args.Get<DataModule::SeasonRankData>(0);
  const auto who = GameModule::BFLeaderboardManager::GetLeaderboardDisplayData(entry.playerName);
  LabelRoleName()->SetText(who.name);
  LabelRoleName()->SetColour(args.Get<bool>(1) ? kOwn : kOther);
  // An entry with no name has no avatar to look up, so the picture stays as it was.
  if (!entry.playerName.empty()) AvatarItemNewAvatarItem()->InitAvatarItem(who.headShotId, false);
  LabelScoresText()->SetText(std::to_string(entry.score));
}

}  // namespace UIModule
