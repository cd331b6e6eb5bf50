#pragma once

// How far the player is. Whoever opens, hides or pays something by that asks here, not the records. What kind of battle
// is played tells GuidedBattle.
namespace GameModule::PlayerProgress {

// The first battle of all is not over yet.
bool IsInFirstBattle();
// Not all of the battles that teach the game are over, the first one counted in; also between them.
bool IsInTraining();
// The first battle's steps are done: from there on the board holds everything, and units have their skills.
bool KnowsBattles();
// And the first ones in the lobby: it may show what a battle brought.
bool KnowsLobby();

}  // namespace GameModule::PlayerProgress
