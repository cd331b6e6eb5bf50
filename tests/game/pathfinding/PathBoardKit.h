// A board without a scene: tiles and walls set by hand, or a whole map as a battle has it.
#pragma once

#include <unistd.h>

#include <random>
#include <unordered_map>

#include "engine/storage/Files.h"
#include "game/battle/pathfinding/HexPathBoard.h"
#include "game/core/abtest/ABTestManager.h"

namespace kit {

using namespace GameModule;

// As the player's test flag has it.
inline void UseHexMovement(bool on) {
  // Tests run beside each other.
  const std::string file = "/tmp/brackenfall-flags-" + std::to_string(getpid());
  if (!engine::Files::Write(file, on ? R"({"PerformanceImproveV1": 1})" : "{}")) std::abort();
  SDKModule::ABTestManager::UseFile(file);
  SDKModule::ABTestManager::Instance().Init().Forget();
  SDKModule::ABTestManager::UseFile({});
  if (!engine::Files::Delete(file)) std::abort();
}

class PathBoard : public HexPathBoard {
 public:
  void Add(HexCoord coord) {
    HexNode tile;
    tile.Coord = coord;
    tile.WorldCenter = {1.73f * static_cast<float>(coord.q), 0, static_cast<float>(coord.q + 2 * coord.r)};
    tile.IsEnemyHex = tile.WorldCenter.z > 0;
    places_[coord] = static_cast<int>(tiles_.size());
    tiles_.push_back(tile);
  }
  // A row of tiles upwards from (0, 0).
  static PathBoard Column(int length) {
    PathBoard board;
    for (int r = 0; r < length; ++r) board.Add({0, r});
    return board;
  }
  // Eleven columns of eighteen tiles, from the middle outwards.
  static PathBoard Rectangle() {
    PathBoard board;
    board.Add({0, 0});
    for (std::size_t next = 0; next < board.tiles_.size(); ++next) {
      for (const WallType side : {WallType::LeftUp, WallType::Up, WallType::RightUp, WallType::RightDown,
                                  WallType::Down, WallType::LeftDown}) {
        const HexCoord coord = board.tiles_[next].Coord + Across(side);
        const int z = coord.q + 2 * coord.r;
        if (std::abs(coord.q) <= 5 && z > -18 && z <= 18 && !board.places_.count(coord)) board.Add(coord);
      }
    }
    return board;
  }

  HexNode& Tile(HexCoord coord) { return tiles_[places_.at(coord)]; }
  int Count() const { return static_cast<int>(tiles_.size()); }
  HexNode& At(int index) { return tiles_[index]; }
  const HexNode& At(int index) const { return tiles_[index]; }

  void SetWall(HexCoord tile, WallType side, HexWallState wall) { Tile(tile).Walls[static_cast<int>(side)] = wall; }

  // Opens tiles of both sides at random and walls in their buildings, until so many walls stand.
  void Settle(int walls, unsigned seed) {
    std::mt19937 random(seed);
    int standing = 0;
    while (standing < walls) {
      HexNode& tile = tiles_[random() % tiles_.size()];
      if (tile.IsOpened) continue;
      tile.IsOpened = tile.HasArchitecture = true;
      for (int side = 0; side < kHexSides && standing < walls; ++side) {
        const auto beyond = places_.find(tile.Coord + Across(static_cast<WallType>(side)));
        if (beyond != places_.end()) {
          const HexNode& neighbour = tiles_[beyond->second];
          if (neighbour.IsOpened && neighbour.IsEnemyHex == tile.IsEnemyHex) continue;
        }
        tile.Walls[side] = tile.IsEnemyHex ? HexWallState::Enemy : HexWallState::Player;
        ++standing;
      }
    }
  }

  void ReadTiles(std::vector<HexNode>& tiles) const override { tiles = tiles_; }
  bool ReadTile(HexCoord coord, HexNode& tile) const override {
    const auto place = places_.find(coord);
    if (place == places_.end()) return false;
    tile = tiles_[place->second];
    return true;
  }

 private:
  std::vector<HexNode> tiles_;
  std::unordered_map<HexCoord, int> places_;
};

}  // namespace kit
