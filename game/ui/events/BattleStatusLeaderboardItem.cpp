/*
 * Fills one row of a leaderboard from a record: rank, name, avatar and score. The old and the new
 * art share the code and differ in the rank's text and in the colours.
 */
#include "game/ui/events/BattleStatusLeaderboardItem.h"

#include "engine/base/Format.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/AvatarItem.h"

PANEL_CLASS(UIModule, BattleStatusLeaderboardItem);

namespace UIModule {

using GameModule::BFLeaderboardManager;

// Ranks 1 to 3 have a picture each, and everything else gets the fourth: 2 gives BG2, while 17, 0
// and -1 give BG4.
std::string BattleStatusLeaderboardItem::GetRankingBgPath(int ranking) {
  constexpr int kOthers = 4;
  return engine::Format("SpritesBundleNew/NewPanel/NewWeeklyClashPanel/WeeklyClashRankingBG{0}.png",
                        ranking >= 1 && ranking < kOthers ? ranking : kOthers);
}

engine::Task<> BattleStatusLeaderboardItem::Show(PanelArgs args) {
  constexpr engine::Colour kOwnRank = engine::Colour::Rgb(0xffed25), kRank = engine::Colour::Rgb(0x7fdbff),
                           kOwnName = engine::Colour::Rgb(0xffba4e), kRed = engine::Colour::Rgb(0xff0000),
                           kWhite = engine::Colour::Rgb(0xffffff);
  // The arguments are passed on without a move, because they are read again below.
  co_await BattleStatusLeaderboardItemComponents::Show(args);
  const auto record = args.Get<BFLeaderboardManager::Record>(0);
  // A record without player data leaves the row as it was.
  if (!record.PlayerData) co_return;
  const bool own = args.Get<bool>(1);
  const auto& player = *record.PlayerData;
  const int place = player.PositionInRanking;
  const auto who = BFLeaderboardManager::GetLeaderboardDisplayData(player.DisplayName);
  LabelRoleName()->SetText(who.name);
  if (!player.DisplayName.empty()) AvatarItemNewAvatarItem()->InitAvatarItem(who.headShotId, false);
  ShowPicture(ImageRankingBG(), GetRankingBgPath(place)).Forget();
  // A place below 1 means no rank and shows as a dash; in the old art it reads "#-".
  const std::string number = place < 1 ? "-" : std::to_string(place);
  LabelRankingText()->SetText(IsNewArt() ? number : "#" + number);
  if (!IsNewArt()) {
    LabelRankingText()->SetColour(own ? kOwnRank : kRank);
    LabelRoleName()->SetColour(own ? kOwnName : kWhite);
    // So light a name needs it on parchment.
    LabelRoleName()->SetOutline(5);
  }
  // Points of -1 stand for no score and show as a red dash, while 0 is a real score. White is set
  // again for the others, so a row that is used again doesn't stay red.
  LabelScoresText()->SetText(player.Points == -1 ? "-" : std::to_string(player.Points));
  LabelScoresText()->SetColour(player.Points == -1 ? kRed : kWhite);
}

}  // namespace UIModule
