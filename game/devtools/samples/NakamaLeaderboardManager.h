#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/backend/api/ProfileMessages.h"

namespace Brightmast::NakamaExample {

// A name and a score on a leaderboard of all who try the sample.
class NakamaLeaderboardManager {
 public:
  static NakamaLeaderboardManager& Instance();

  // Another one at each reading, until one is set.
  std::string DisplayName() const;
  void SetDisplayName(const std::string& name);
  int Score() const;
  void SetScore(int score);

  // Brings score and name to the server, and its list here.
  void Refresh();
  void SendLeaderboardScore();
  // The callback comes whether it worked or not.
  void UpdatePlayerProfile(std::function<void()> callback);
  void GatherLeaderboardTop(std::function<void()> callback);
  // The server's list, in which the player stands as he is now.
  std::vector<NakamaHttp::PlayerData> GetLeaderboardListWithPlayerInIt() const;
  static std::vector<NakamaHttp::PlayerData> PutPlayer(std::vector<NakamaHttp::PlayerData> top,
                                                       const NakamaHttp::PlayerData& player);

 private:
  std::vector<NakamaHttp::PlayerData> _topRecords;
};

}  // namespace Brightmast::NakamaExample
