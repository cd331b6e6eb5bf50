#pragma once

#include <string>
#include <string_view>

#include "engine/base/EventBus.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Two offers that come once in a life, for a day each: the special offer for players who watch videos but have never
// paid, the elite pack for those who have. Which of them a player is tells his label, in the fourth arena only.
class UserLablePushPackManager : public ToolModule::ManagerBase<UserLablePushPackManager> {
 public:
  engine::Task<> Init() override;

  // Begins an offer that suits the player now, and queues its popup. Takes the placement, if there is one.
  void CheckShowSpecialOfferPanel(const engine::EventArgument& placement);
  static bool IsPlacementValue(std::string_view value);
  // Without a popup when a developer asks.
  void ShowUserLabelGiftPackPanel(bool isCheat, std::string_view placement);

  // On sale just now, with the time that is left, as players read it; empty without one.
  bool HasSpecialOffer() const;
  bool HasElitePack() const;
  std::string GetSpecialOfferCutDown() const;
  std::string GetElitePackCutDown() const;
  // With the product's row and the placement.
  void ShowSpecialOfferPanel(std::string_view placement);
  void ShowElitePackPanel(std::string_view placement);

 private:
  struct Offer;
  static const Offer kSpecial, kElite;

  bool TryBegin(const Offer& offer, bool isCheat, std::string_view placement);
  void Watch(const Offer& offer);
  void End(const Offer& offer);
  static bool IsLive(const Offer& offer);
};

}  // namespace GameModule
