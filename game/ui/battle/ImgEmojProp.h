#pragma once

#include "game/ui/bindings/ImgEmojPropComponents.h"

namespace engine {
class Skeletal;
}

namespace UIModule {

// Shows the emote that the player has equipped at a place from 1 to 4; nothing changes where there is none.
engine::Task<> ShowEmote(engine::Skeletal* element, int place);

// An emote or an artifact that a side has just used, for a few seconds, or as long as the artifact works.
class ImgEmojProp : public ImgEmojPropComponents {
 public:
  engine::Task<> Init(std::string id, bool isEnemy);
};

}  // namespace UIModule
