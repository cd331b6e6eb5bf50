/*
 * Cuts a comma-separated column into strings that the caller owns; "a,,b" gives three pieces.
 */
#include "game/data/tables/GlobalTutorialInfo.h"

#include "engine/base/Text.h"

namespace DataModule {

std::vector<std::string> GlobalTutorialInfo::Pieces(const std::string& list) {
  if (list.empty()) return {};
  const auto pieces = engine::Split(list, ',');
  return {pieces.begin(), pieces.end()};
}

}  // namespace DataModule
