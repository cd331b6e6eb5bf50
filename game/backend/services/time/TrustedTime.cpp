/*
 * Keeps one static clock as a sum of two parts: a base in epochSecs_ and the seconds counted since
 * in localSecs_. Each tick adds to the count; when it passes the refresh interval, a request goes
 * out and the count moves into the base. A valid answer then replaces the base.
 */
#include "game/backend/services/time/TrustedTime.h"

#include "engine/base/Clock.h"
#include "engine/base/DateTime.h"
#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/json/JsonValue.h"
#include "engine/scene/Scene.h"
#include "game/backend/services/time/WebRequest.h"

namespace Zandor::Utils {

static const engine::FreshStart first(TrustedTime::Trusted, TrustedTime::DebugUsed);
namespace {

// Four hours between two questions to the server.
constexpr std::int64_t ServerRefreshInSec = 14400;

}  // namespace

void TrustedTime::OnCreated() {
  engine::Scene::Survive(Object());
  ResetTime();
}

void TrustedTime::ResetTime() {
  Trusted = false;
  // The two parts add up to the device's time while the count already stands at the limit, so the
  // next tick with a positive delta sends a request. At 1,000,000 the base is 985,600 and the
  // count 14,400.
  epochSecs_ = static_cast<std::int64_t>(engine::Clock::UnixTime()) - ServerRefreshInSec;
  localSecs_ = ServerRefreshInSec;
}

void TrustedTime::OnTick() {
  localSecs_ += engine::Clock::DeltaTime();
  if (localSecs_ <= ServerRefreshInSec) return;
  Network::WebRequest::Get(ServerEndpoint, Synchronise, [](const engine::HttpReply& reply) {
    engine::Log::Error("ERROR in Trusted Time." + reply.url);
  });
  // The clock goes on from here whether or not an answer comes; after a failure the next request
  // waits for another full interval.
  epochSecs_ += static_cast<std::int64_t>(localSecs_);
  localSecs_ = 0;
}

void TrustedTime::Synchronise(const engine::HttpReply& reply) {
  const auto json = engine::JsonValue::Parse(reply.body);
  const std::int64_t seconds = json ? (*json)["epoch_seconds"].ToInt64() : 0;
  // A body that can't be parsed or a time of 0 or less leaves the base and Trusted as they were.
  if (seconds <= 0) return engine::Log::Error("ERROR in Trusted Time. The answer holds no time.");
  epochSecs_ = seconds;
  Trusted = true;
}

std::string TrustedTime::ToString(std::int64_t timestamp, const std::string& format) {
  return engine::DateTime::FromUnix(static_cast<double>(timestamp)).ToString(format);
}

std::string TrustedTime::GetRemainingTimeFormatted(std::int64_t futureTimestamp, const std::string& format) {
  // A moment that has passed counts as 0 seconds left, not as a date before 1970.
  return ToString(std::max<std::int64_t>(futureTimestamp - Timestamp(), 0), format);
}

void TrustedTime::DEBUG_addTime(engine::TimeSpan span) {
  DebugUsed = true;
  epochSecs_ += static_cast<std::int64_t>(span.TotalSeconds());
}
void TrustedTime::DEBUG_addHours(int hours) {
  DebugUsed = true;
  epochSecs_ += hours * std::int64_t{3600};
}
void TrustedTime::DEBUG_resetTime() {
  ResetTime();
  DebugUsed = true;
}

}  // namespace Zandor::Utils
