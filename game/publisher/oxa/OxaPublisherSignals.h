#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Zandor::OXA {

// One advert that was loaded or seen.
struct OxaAdData {
  // Known by the id of its impression; "fs" covers the screen, "rv" earns something.
  std::string Id, Placement, AdNetwork;
  std::optional<double> Cpm;
  std::string CreativeId, ReviewCreativeId;
  bool IsShown = false;
  std::optional<bool> IsClicked;
  // Whole seconds.
  std::optional<int> Duration;
  std::optional<bool> IsSkipped;
  std::string Date;
};

// Where the player came from, as far as anybody knows.
struct OxaAttributionData {
  std::string Network, Campaign, CostType;
  std::optional<double> CostAmount;
  std::string CostCurrency;
};

// What is known of the player and the adverts he has seen: a JSON object that the network of adverts gets. Nothing of
// it leaves this computer. Whoever shows adverts tells of them here, from any thread.
class OxaPublisherSignals {
 public:
  // Without consent nothing is collected, and only the program's version is told.
  static void Initialize(bool consent, bool isCcpaApplicable);
  // Empty before the first sending.
  static std::string GetLastCollectedSignals();
  // For tests: as in a program that has just begun. What is stored stays.
  static void Forget();

  // What the publisher's services know; asked at each sending, in the main thread only.
  struct Facts {
    std::string userId, attributionUserId, sessionId, installDate;
    int launches = 0, sessions = 0, games = 0, interstitials = 0, videos = 0;
    // Id and price of each purchase.
    std::vector<std::pair<std::string, double>> purchases;
    bool isPremium = false;
  };
  static inline std::function<Facts()> facts;
  static constexpr std::string_view DateForm = "yyyy-MM-ddTHH:mm:ss.fffZ";

  // --- Adverts, by their placement
  static void LoadRequested(std::string_view placement, std::string_view impressionId);
  static void Loaded(std::string_view placement, std::string_view impressionId, std::string_view network,
                     std::string_view creative, std::optional<double> cpm);
  static void Shown(std::string_view placement);
  static void Clicked(std::string_view placement);
  static void Closed(std::string_view placement, std::string_view impressionId, std::string_view network,
                     std::string_view creative, int milliseconds, bool rewarded);
  static void Reviewed(std::string_view placement, std::string_view reviewCreativeId);
  static void ImpressionTracked(std::string_view placement, double revenue);

  // --- The game
  static void GameFinished(bool won, int milliseconds);
  static void PerformanceTracked(int badFrames, int terribleFrames);
  static void AttributionChanged(const OxaAttributionData& attribution);
};

}  // namespace Zandor::OXA
