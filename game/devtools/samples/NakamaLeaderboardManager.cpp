/*
 * Keeps the sample player's name and score in the shared settings and exchanges them with a Nakama
 * server. Refresh sends the score, compares the online profile with the local name and asks for
 * the top of the board; profile and list arrive through callbacks. The list stays in _topRecords,
 * and the player is merged in afresh whenever a reader asks for it, so a changed score shows
 * without another request.
 */
#include "game/devtools/samples/NakamaLeaderboardManager.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/storage/Settings.h"
#include "game/backend/api/LeaderboardMessages.h"
#include "game/backend/services/session/NakamaManager.h"

namespace Brightmast::NakamaExample {

using engine::Settings;
using NakamaHttp::PlayerData;
using Zandor::Nakama::Managers::NakamaManager;

static constexpr const char *kBoard = "PVP", *kName = "ZD_example_PlayerName", *kScore = "ZD_example_Score";

NakamaLeaderboardManager& NakamaLeaderboardManager::Instance() {
  static NakamaLeaderboardManager manager;
  return manager;
}

std::string NakamaLeaderboardManager::DisplayName() const {
  constexpr int kNames = 9999;
  const std::string stored = Settings::Shared().GetText(kName);
  return stored.empty() ? "player" + std::to_string(engine::Dice::Seen().Range(0, kNames)) : stored;
}
void NakamaLeaderboardManager::SetDisplayName(const std::string& name) {
  Settings::Shared().SetText(kName, name);
}
int NakamaLeaderboardManager::Score() const {
  return Settings::Shared().GetInt(kScore);
}
void NakamaLeaderboardManager::SetScore(int score) {
  // Negative scores are stored as 0, so -5 becomes 0, which SendLeaderboardScore does not send.
  Settings::Shared().SetInt(kScore, std::max(score, 0));
}

void NakamaLeaderboardManager::Refresh() {
  SendLeaderboardScore();
  // The lambda holds this, so the object has to outlive the request; the one from Instance() lives
  // until the program ends.
  const auto keepUpToDate = [this](const PlayerData* known) {
    // A null profile counts as out of date, and has to be tested before its name is read.
    if (!known || known->DisplayName != DisplayName()) UpdatePlayerProfile({});
  };
  if (NakamaManager* manager = NakamaManager::Instance()) {
    manager->GetPlayerProfile(keepUpToDate,
                              [] { engine::Log::Error("Something went wrong collecting online profile"); });
  }
  GatherLeaderboardTop({});
}

void NakamaLeaderboardManager::SendLeaderboardScore() {
  NakamaManager* manager = NakamaManager::Instance();
  if (manager && Score() > 0) manager->SetPersonalLeaderboardRecord(Score(), kBoard, {}, {});
}

void NakamaLeaderboardManager::UpdatePlayerProfile(std::function<void()> callback) {
  if (NakamaManager* manager = NakamaManager::Instance()) {
    manager->UpdatePlayerProfile(DisplayName(), callback, callback);
  }
}

void NakamaLeaderboardManager::GatherLeaderboardTop(std::function<void()> callback) {
  constexpr int kMost = 100;
  NakamaManager* manager = NakamaManager::Instance();
  if (!manager) return;
  // Refresh passes an empty callback, and calling an empty std::function throws, so it is tested
  // here once for both outcomes.
  const auto done = [callback] {
    if (callback) callback();
  };
  manager->GetLeaderboardTop(
      kBoard, kMost,
      [this, done](const NakamaHttp::LeaderboardPlayerDataRecordList& answer) {
        // An empty answer leaves the former list standing; otherwise the new one replaces it in
        // the server's order, without records that carry no player data.
        if (!answer.Records.empty()) _topRecords.clear();
        for (const auto& record : answer.Records) {
          if (record.PlayerData) _topRecords.push_back(*record.PlayerData);
        }
        done();
      },
      done);
}

std::vector<PlayerData> NakamaLeaderboardManager::GetLeaderboardListWithPlayerInIt() const {
  PlayerData player;
  if (const NakamaManager* manager = NakamaManager::Instance()) player.UserId = manager->UserId();
  player.DisplayName = DisplayName();
  player.Points = Score();
  return PutPlayer(_topRecords, player);
}

std::vector<PlayerData> NakamaLeaderboardManager::PutPlayer(std::vector<PlayerData> top, const PlayerData& player) {
  // The server's row for the player goes first, or he would stand there twice. With 50, 30, 20
  // where the 30 is his and he now has 40, the list becomes 50, 20 and then 50, 40, 20.
  std::erase_if(top, [&](const PlayerData& each) { return each.UserId == player.UserId; });
  if (player.Points < 1) return top;
  // This expects the highest points first. At equal points the player goes ahead of the others,
  // and below all of them he goes to the end, so a full list of 100 can grow to 101.
  const auto place = std::ranges::find_if(top, [&](const PlayerData& each) { return each.Points <= player.Points; });
  top.insert(place, player);
  return top;
}

}  // namespace Brightmast::NakamaExample
