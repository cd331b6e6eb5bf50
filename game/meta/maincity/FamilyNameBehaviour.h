#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace GameModule {

// The plate over a tile of the city with the name of who lives there: the player himself, or a family, which can be
// tapped.
class FamilyNameBehaviour final : public engine::Component {
 public:
  // A family's name is a text's key.
  void Init(std::string familyName, bool player);
  void OnCreated() override;

 private:
  void UpdateLanguage();

  std::string familyName;
  bool player = true;
};

}  // namespace GameModule
