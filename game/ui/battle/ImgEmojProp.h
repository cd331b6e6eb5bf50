#pragma once

#include "game/ui/bindings/ImgEmojPropComponents.h"

namespace engine {
class Skeletal;
}

namespace DataModule {
struct GlobalPropInfo;
}

namespace UIModule {

// Shows the emote that the player has equipped at a place from 1 to 4; nothing changes where there is none.
engine::Task<> ShowEmote(engine::Skeletal* element, int place);

// An emote or an artifact that a side has just used, for a few seconds, or as long as the artifact works.
class ImgEmojProp : public ImgEmojPropComponents {
 public:
  engine::Task<> Init(std::string id, bool isEnemy);
  // Its picture alone; none for an unknown id.
  const DataModule::GlobalPropInfo* ShowArtifact(const std::string& id);
};

}  // namespace UIModule
