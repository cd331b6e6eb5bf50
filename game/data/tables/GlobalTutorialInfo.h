#pragma once

#include "game/data/tables/GlobalTutorialInfoColumns.h"

namespace DataModule {

// A step of a tutorial.
struct GlobalTutorialInfo : GlobalTutorialInfoColumns {
  // Split at commas, with empty pieces; an empty column gives none.
  std::vector<std::string> MaskPoints() const { return Pieces(maskPoints); }
  std::vector<std::string> SlideAnimPoints() const { return Pieces(slideAnimPoints); }

 private:
  static std::vector<std::string> Pieces(const std::string& list);
};

}  // namespace DataModule
