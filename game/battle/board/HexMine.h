#pragma once

#include <array>

namespace GameModule {

class HexBehaviour;
enum class GoldMineNodeOwner : int;

// A tile's mine in the wild: nobody buys the tile, whoever keeps the mines says whose it is.
class HexMine {
 public:
  explicit HexMine(HexBehaviour& hex) : hex_(hex) {}

  void Begin();
  // Nobody's goes back to the half on which it lies.
  void GoTo(GoldMineNodeOwner owner);
  void Join(bool player, bool enemy);
  // It touches that side's land, which goes on behind it.
  bool IsJoinedTo(bool isEnemy) const { return joined_[isEnemy]; }

 private:
  HexBehaviour& hex_;
  // The player's first.
  std::array<bool, 2> joined_{};
};

}  // namespace GameModule
