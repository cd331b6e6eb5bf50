#pragma once

#include <limits>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace UIModule {

// Reports once for each showing that the player has really seen an offer: the element's centre is on the screen, and
// inside of the list that holds it.
class OfferShownTracker : public engine::Component {
 public:
  // Adds a tracker to the element unless it has one. Does nothing without a product.
  static void Track(engine::SceneObject* element, std::string_view productId, std::string_view placement);

  // Another product or placement is another showing.
  void SetProductId(std::string_view productId, std::string_view placement);
  bool IsVisible() const;

  void OnEnabled() override { _reported = false; }
  void OnLateTick() override;

 private:
  void Report();

  std::string _productId, _placement;
  bool _reported = false;
  // In real seconds.
  double _lastReportTime = -std::numeric_limits<double>::infinity();
};

}  // namespace UIModule
