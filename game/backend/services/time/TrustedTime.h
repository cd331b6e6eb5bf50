#pragma once

#include <cstdint>
#include <string>

#include "engine/base/TimeSpan.h"
#include "engine/scene/Component.h"

namespace engine {
struct HttpReply;
}

namespace Zandor::Utils {

// The backend layer's clock in Unix seconds: the game server's time plus what the engine has counted since. One
// component has to run from the first frame on, before the layer starts; without it the clock stands at 0.
class TrustedTime : public engine::Component {
 public:
  explicit TrustedTime(std::string serverEndpoint) : ServerEndpoint(std::move(serverEndpoint)) {}

  static std::int64_t Timestamp() { return epochSecs_ + static_cast<std::int64_t>(localSecs_); }
  static std::int64_t TimestampFromNow(std::int64_t seconds) { return Timestamp() + seconds; }
  static std::int64_t TimestampFromNow(engine::TimeSpan span) {
    return Timestamp() + static_cast<std::int64_t>(span.TotalSeconds());
  }
  static std::string ToString(std::int64_t timestamp, const std::string& format);
  // The time that is left, as a time of day.
  static std::string GetRemainingTimeFormatted(std::int64_t futureTimestamp, const std::string& format);
  static bool IsExpired(std::int64_t futureTimestamp) { return futureTimestamp < Timestamp(); }

  // Back to the device's time; the next frame asks the server.
  static void ResetTime();

  // Developer's shifts; the server's next answer ends them.
  static void DEBUG_addTime(engine::TimeSpan span);
  static void DEBUG_addHours(int hours);
  static void DEBUG_resetTime();

  // The last value came from the server.
  static inline bool Trusted = false;
  static inline bool DebugUsed = false;

  void OnCreated() override;
  void OnTick() override;

  std::string ServerEndpoint;

 private:
  static void Synchronise(const engine::HttpReply& reply);

  // A single-precision count would lose frames, and at high frame rates stand still.
  static inline double localSecs_ = 0;
  static inline std::int64_t epochSecs_ = 0;
};

}  // namespace Zandor::Utils
