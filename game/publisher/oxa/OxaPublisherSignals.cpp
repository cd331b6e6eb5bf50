/*
 * Keeps one shared state of adverts, play and attribution under a mutex and turns it into the JSON
 * text that OxaSdk passes on. Calls about adverts change that state through With; load requests
 * and finished loads also queue SendSignals for the main thread, while other changes wait for the
 * next sending. Adverts, revenue, clicks and attribution are written to the settings too, where
 * Begin reads them back in the next run. Until Initialize has been called with consent, calls
 * about adverts change nothing.
 */
#include "game/publisher/oxa/OxaPublisherSignals.h"

#include <algorithm>
#include <deque>
#include <mutex>

#include "engine/base/DateTime.h"
#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "engine/storage/Settings.h"
#include "game/publisher/oxa/OxaSdk.h"

namespace Zandor::OXA {

using engine::JsonValue;
using engine::Settings;

namespace {

constexpr std::size_t kSessionCapacity = 20;
constexpr int kMillisPerSecond = 1000;
// Keys in the settings. With a changed key, what earlier runs stored is no longer found.
constexpr std::string_view kFirst = "first_ad_sessions_key", kPrevious = "prev_ad_session_key",
                           kRevenue = "total_ads_revenue_key", kStart = "session_start_date_key",
                           kAttribution = "attribution_data_key";

// The form ends in Z whatever the time is, so only a time in UTC may be passed, as Now and Begin
// do.
std::string Date(engine::DateTime time) {
  return time.ToString(OxaPublisherSignals::DateForm);
}
std::string Now() {
  return Date(engine::DateTime::UtcNow());
}

// What is kept of adverts by their format.
struct Format {
  std::string name;
  // Of the last load request, and of what was loaded in this run.
  std::string impressionId;
  // Starts at 1 and rises with each load, so after two loads it is 3: the number of the load to
  // come.
  int loadIndex = 1;
  std::string reviewCreativeId;
  bool isClicked = false;
  int clicks = 0;
  // ImpressionTracked sets lastRevenue, and Closed adds it to both sums: 0.02 in the run and 0.01
  // last make 0.03. Of the three only allRevenue is stored for later runs.
  double lastRevenue = 0, runRevenue = 0, allRevenue = 0;

  // The name is part of the key, as in fs_click_count_key, so a renamed format starts without its
  // stored clicks.
  std::string ClickKey() const { return name + "_click_count_key"; }
};

// Read and changed only with the lock held; the helpers below expect their caller to hold it. A
// default one stands for a run that has collected nothing.
struct State {
  bool isInitialized = false, canCollect = false;
  std::string lastSignals;

  engine::DateTime start;
  std::string startDate, previousStartDate;
  int gamesAtStart = 0, won = 0, playTime = 0, badFrames = 0, terribleFrames = 0;
  OxaAttributionData attribution;

  Format fs{"fs"}, rv{"rv"};
  std::string currentAdId;
  int loadRequests = 0;
  bool isSkipped = false;
  std::deque<OxaAdData> run;
  std::vector<OxaAdData> first;
  // Already in the form that is sent, as these adverts no longer change during the run.
  JsonValue previous = JsonValue::List();

  // The pointer leads into the state itself, so changes made through it stay, and its address
  // tells which format it is.
  Format* Of(std::string_view placement) { return placement == fs.name ? &fs : placement == rv.name ? &rv : nullptr; }
};

// Adverts may be told of from any thread.
std::mutex lock;
State state;
const engine::FreshStart first(&OxaPublisherSignals::Forget);

// Members without a value are left out, or null where they are stored.
template <class T>
JsonValue Value(const std::optional<T>& value) {
  return value ? JsonValue(*value) : JsonValue();
}
JsonValue Value(const std::string& text) {
  return text.empty() ? JsonValue() : JsonValue(text);
}
// An unknown flag becomes null and is left out of the signals, while one known to be false is sent
// as 0.
JsonValue Flag(const std::optional<bool>& flag) {
  return flag ? JsonValue(*flag ? 1 : 0) : JsonValue();
}

// Looks at the outermost members only. An object inside has to be cleaned by itself first, as is
// done for each advert and for the attribution.
JsonValue::Object WithoutNulls(JsonValue::Object all) {
  JsonValue::Object some;
  for (auto& [name, value] : all) {
    if (!value.IsNull()) some.Set(name, std::move(value));
  }
  return some;
}

// As it is sent.
JsonValue Sent(const OxaAdData& ad) {
  return WithoutNulls({{"placement", ad.Placement},
                       {"crea_id", Value(ad.CreativeId)},
                       {"review_crea_id", Value(ad.ReviewCreativeId)},
                       {"ad_network", Value(ad.AdNetwork)},
                       {"cpm", Value(ad.Cpm)},
                       {"date", Value(ad.Date)},
                       {"duration", Value(ad.Duration)},
                       {"is_shown", ad.IsShown ? 1 : 0},
                       {"is_clicked", Flag(ad.IsClicked)},
                       {"is_skipped", Flag(ad.IsSkipped)}});
}

// These names are the ones Read looks up, so both must change together. Unlike in Sent, flags stay
// booleans and missing values stay as nulls.
JsonValue Stored(const OxaAdData& ad) {
  return JsonValue::Object{{"Id", ad.Id},
                           {"Placement", ad.Placement},
                           {"AdNetwork", Value(ad.AdNetwork)},
                           {"Cpm", Value(ad.Cpm)},
                           {"CreativeId", Value(ad.CreativeId)},
                           {"ReviewCreativeId", Value(ad.ReviewCreativeId)},
                           {"IsShown", ad.IsShown},
                           {"IsClicked", Value(ad.IsClicked)},
                           {"Duration", Value(ad.Duration)},
                           {"IsSkipped", Value(ad.IsSkipped)},
                           {"Date", ad.Date}};
}

template <class T, class Read>
std::optional<T> Known(const JsonValue& value, const Read& read) {
  return value.IsNull() ? std::nullopt : std::optional<T>(read(value));
}

const auto number = [](const JsonValue& value) { return value.ToDouble(); };

// Fills the advert by position, so the order here must follow the order of the fields in
// OxaAdData.
OxaAdData Read(const JsonValue& ad) {
  const auto flag = [](const JsonValue& value) { return value.ToBool(); };
  return {ad["Id"].ToText(),
          ad["Placement"].ToText(),
          ad["AdNetwork"].ToText(),
          Known<double>(ad["Cpm"], number),
          ad["CreativeId"].ToText(),
          ad["ReviewCreativeId"].ToText(),
          ad["IsShown"].ToBool(),
          Known<bool>(ad["IsClicked"], flag),
          Known<int>(ad["Duration"], [](const JsonValue& value) { return value.ToInt(); }),
          Known<bool>(ad["IsSkipped"], flag),
          ad["Date"].ToText()};
}

// With the names under which it is sent, or stored.
JsonValue::Object Told(const OxaAttributionData& data, const char* const (&names)[5]) {
  // Names and values are matched by position, so both tables of names must keep this order.
  return {{names[0], Value(data.Network)},
          {names[1], Value(data.Campaign)},
          {names[2], Value(data.CostType)},
          {names[3], Value(data.CostAmount)},
          {names[4], Value(data.CostCurrency)}};
}
constexpr const char* kSentAttribution[] = {"network", "campaign", "cost_type", "cost_amount", "cost_currency"};
constexpr const char* kStoredAttribution[] = {"Network", "Campaign", "CostType", "CostAmount", "CostCurrency"};

// An empty one where nothing is stored that could be read.
JsonValue Stored(std::string_view key) {
  const auto value = JsonValue::Parse(Settings::Shared().GetText(key));
  return value ? *value : JsonValue();
}
std::vector<OxaAdData> StoredAds(std::string_view key) {
  std::vector<OxaAdData> ads;
  const JsonValue stored = Stored(key);
  // Anything but a list gives no adverts, as on a first run.
  if (const auto* list = stored.AsList()) {
    for (const JsonValue& ad : *list) ads.push_back(Read(ad));
  }
  return ads;
}

// The settings belong to the main thread.
void Store(std::string_view key, const JsonValue& value) {
  // The text is written out now, while the caller holds the lock, and the key is copied, because
  // the action runs later without the lock. Actions run in the order they were queued, so the last
  // text for a key wins.
  OxaEventExecutor::ExecuteOnMainThread(
      [key = std::string(key), text = value.Write()] { Settings::Shared().SetText(key, text); });
}
template <class Ads>
void StoreAll(std::string_view key, const Ads& ads) {
  JsonValue::List list;
  for (const OxaAdData& ad : ads) list.push_back(Stored(ad));
  Store(key, list);
}

template <class Ads>
JsonValue SentAll(const Ads& ads) {
  JsonValue::List list;
  for (const OxaAdData& ad : ads) list.push_back(Sent(ad));
  return list;
}

// What was known when it was loaded stays.
void Merge(OxaAdData& ad, const OxaAdData& later) {
  // Later values only fill gaps here: an advert loaded with a Cpm of 2.5 keeps it when Closed
  // brings 0.01. The date and IsShown are always taken from the later one.
  for (const auto text : {&OxaAdData::AdNetwork, &OxaAdData::CreativeId, &OxaAdData::ReviewCreativeId}) {
    if ((ad.*text).empty()) ad.*text = later.*text;
  }
  if (!ad.Cpm) ad.Cpm = later.Cpm;
  if (!ad.IsClicked) ad.IsClicked = later.IsClicked;
  if (!ad.Duration) ad.Duration = later.Duration;
  if (!ad.IsSkipped) ad.IsSkipped = later.IsSkipped;
  ad.Date = later.Date;
  ad.IsShown = later.IsShown;
}

template <class Ads>
bool MergeInto(Ads& ads, const OxaAdData& ad) {
  // Adverts with the same id count as one, which is how Closed finds the entry that Loaded made.
  const auto known = std::ranges::find(ads, ad.Id, &OxaAdData::Id);
  if (known == ads.end()) return false;
  Merge(*known, ad);
  return true;
}

// Puts an advert into two lists of at most 20. The run keeps the latest ones and the other list
// the first ones since the install: the 21st pushes the oldest out of the run, but does not enter
// the first list.
void Keep(const OxaAdData& ad) {
  if (!MergeInto(state.run, ad)) {
    if (state.run.size() == kSessionCapacity) state.run.pop_front();
    state.run.push_back(ad);
  }
  // From the first advert on, this replaces the list of the run before, which Begin has already
  // read.
  StoreAll(kPrevious, state.run);
  if (!MergeInto(state.first, ad)) {
    // Nothing has changed in a full list, so nothing is stored. Adverts already in it are still
    // updated by the merge above.
    if (state.first.size() == kSessionCapacity) return;
    state.first.push_back(ad);
  }
  StoreAll(kFirst, state.first);
}

JsonValue::Object Pair(const char* names[2], JsonValue fs, JsonValue rv) {
  return {{names[0], std::move(fs)}, {names[1], std::move(rv)}};
}

// Builds the whole object from the state and the facts given. The lock must be held, and the facts
// are fetched beforehand so that the callback does not run under it.
JsonValue::Object Signals(const OxaPublisherSignals::Facts& facts) {
  if (!state.canCollect) return {{"korrin_version", engine::Program::Version()}};
  const char* formats[2] = {"fs", "rv"};
  JsonValue::List purchases;
  for (const auto& [id, price] : facts.purchases) {
    // Takes the first 20 purchases in the order given and drops the rest.
    if (purchases.size() == kSessionCapacity) break;
    purchases.push_back(JsonValue::Object{{"id", id}, {"price", price}, {"currency", "USD"}});
  }
  // Only values that went through Value or Flag can be null and so be left out. Dates of sessions
  // and plain counts are sent even when empty or 0. The count of games is the difference since the
  // start: 57 now and 50 then give 7.
  return WithoutNulls(
      {{"korrin_version", engine::Program::Version()},
       {"zpellow_version", engine::Program::Version()},
       {"plugin_version", OxaSdk::PluginVersion},
       {"session_id", Value(facts.sessionId)},
       {"install_date", Value(facts.installDate)},
       {"session_start_date", state.startDate},
       {"prev_session_start_date", state.previousStartDate},
       {"app_open_count_since_install", facts.launches},
       {"session_count_since_install", facts.sessions},
       {"zel_user_id", Value(facts.userId)},
       {"mmp_id", Value(facts.attributionUserId)},
       {"game_count_since_install", facts.games},
       {"game_count", facts.games - state.gamesAtStart},
       {"perf_metrics", JsonValue::Object{{"bad_frames", state.badFrames}, {"terrible_frames", state.terribleFrames}}},
       {"game_count_success", state.won},
       {"play_time", state.playTime},
       {"total_time", static_cast<int>((engine::DateTime::UtcNow() - state.start).TotalSeconds())},
       {"attribution", WithoutNulls(Told(state.attribution, kSentAttribution))},
       {"fs_load_index", state.fs.loadIndex},
       {"rv_load_index", state.rv.loadIndex},
       {"fs_count_since_install", facts.interstitials},
       {"rv_count_since_install", facts.videos},
       {"fs_click_count_since_install", state.fs.clicks},
       {"rv_click_count_since_install", state.rv.clicks},
       {"rev_gen", Pair(formats, state.fs.runRevenue, state.rv.runRevenue)},
       {"rev_gen_since_install", Pair(formats, state.fs.allRevenue, state.rv.allRevenue)},
       {"zel_impression_id", Value(state.currentAdId)},
       {"zel_fs_impression_id", Value(state.fs.impressionId)},
       {"zel_rv_impression_id", Value(state.rv.impressionId)},
       {"count_req", state.loadRequests},
       {"has_last_click", Pair(formats, state.fs.isClicked ? 1 : 0, state.rv.isClicked ? 1 : 0)},
       {"last_x_session_desc", SentAll(state.run)},
       {"prev_x_session_desc", state.previous},
       {"first_x_session_desc", SentAll(state.first)},
       {"has_skip_prior_rv", state.isSkipped ? 1 : 0},
       {"purchase_since_install", std::move(purchases)},
       {"is_premium", facts.isPremium ? 1 : 0}});
}

// Without a callback the facts are zeros and empty texts, and the empty texts then drop out of the
// signals.
OxaPublisherSignals::Facts Ask() {
  return OxaPublisherSignals::facts ? OxaPublisherSignals::facts() : OxaPublisherSignals::Facts();
}

// Uses the settings directly instead of queueing, so it has to run on the main thread. The
// callback for the facts is called here with the lock held and must not call back into this class,
// as the mutex cannot be taken twice by one thread.
void Begin() {
  Settings& settings = Settings::Shared();
  state.start = engine::DateTime::UtcNow();
  state.startDate = Date(state.start);
  // Read before the next line overwrites the same key with the start of this run.
  state.previousStartDate = settings.GetText(kStart);
  settings.SetText(kStart, state.startDate);
  state.gamesAtStart = Ask().games;
  const JsonValue attribution = Stored(kAttribution);
  state.attribution = {attribution["Network"].ToText(), attribution["Campaign"].ToText(),
                       attribution["CostType"].ToText(), Known<double>(attribution["CostAmount"], number),
                       attribution["CostCurrency"].ToText()};
  // The first adverts go on from earlier runs, so their 20 places are filled once and not anew in
  // each run.
  state.first = StoredAds(kFirst);
  state.previous = SentAll(StoredAds(kPrevious));
  const JsonValue revenue = Stored(kRevenue);
  state.fs.allRevenue = revenue["FsAmount"].ToDouble();
  state.rv.allRevenue = revenue["RvAmount"].ToDouble();
  for (Format* format : {&state.fs, &state.rv}) format->clicks = settings.GetInt(format->ClickKey());
}

// False for something that nobody collects, or of another format: that is not told.
template <class Work>
bool With(std::string_view placement, const Work& work) {
  // The lock is held while the work runs, so the work may queue actions but must not call
  // SendSignals itself, which takes the same lock.
  const std::lock_guard hold(lock);
  Format* format = state.canCollect ? state.Of(placement) : nullptr;
  if (format) work(*format);
  return format;
}

// On the main thread: the publisher's services are asked where they live.
void SendSignals() {
  try {
    const OxaPublisherSignals::Facts known = Ask();
    // The lock is released as soon as the text is built, so the library is called without it and
    // other threads are not held up meanwhile.
    const auto build = [&known] {
      const std::lock_guard hold(lock);
      return JsonValue(Signals(known)).Write();
    };
    std::string signals = build();
    OxaSdk::SetPublisherSignals(signals);
    // Reached only if the library's call did not throw; otherwise the last signals stay as they
    // were.
    const std::lock_guard hold(lock);
    state.lastSignals = std::move(signals);
  } catch (...) {
    OxaLogger::LogError("Send Publisher Signals error: " + engine::Log::CurrentException());
  }
}

}  // namespace

// Has to run on the main thread, for the settings in Begin and for the facts in SendSignals. If
// Begin throws, the error is logged and the signals are still sent with what had been filled in.
void OxaPublisherSignals::Initialize(bool consent, bool isCcpaApplicable) {
  try {
    const std::lock_guard hold(lock);
    // Only the first call counts. A later one returns without sending and does not change the
    // consent, until Forget clears the mark.
    if (std::exchange(state.isInitialized, true)) return;
    state.canCollect = consent;
    if (consent) Begin();
  } catch (...) {
    OxaLogger::LogError("Oxa publisher signals: initialization error: " + engine::Log::CurrentException());
  }
  // The lock above ended with the try block; SendSignals needs it free.
  SendSignals();
}

std::string OxaPublisherSignals::GetLastCollectedSignals() {
  const std::lock_guard hold(lock);
  return state.lastSignals;
}

// Clears the mark of Initialize too, so that it can run again and read the stored values anew.
void OxaPublisherSignals::Forget() {
  const std::lock_guard hold(lock);
  state = {};
}

// --- Adverts

void OxaPublisherSignals::LoadRequested(std::string_view placement, std::string_view impressionId) {
  // Requests of both formats share one count and one current id, while each format also remembers
  // its own last id.
  const bool isTold = With(placement, [&](Format& format) {
    ++state.loadRequests;
    state.currentAdId = format.impressionId = impressionId;
  });
  if (isTold) OxaEventExecutor::ExecuteOnMainThread(SendSignals);
}

void OxaPublisherSignals::Loaded(std::string_view placement, std::string_view impressionId, std::string_view network,
                                 std::string_view creative, std::optional<double> cpm) {
  const bool isTold = With(placement, [&](Format& format) {
    ++format.loadIndex;
    // Click, duration and skip are not known yet and stay without a value, so they are not sent
    // until Closed fills them in.
    Keep({.Id = std::string(impressionId),
          .Placement = format.name,
          .AdNetwork = std::string(network),
          .Cpm = cpm,
          .CreativeId = std::string(creative),
          .Date = Now()});
  });
  if (isTold) OxaEventExecutor::ExecuteOnMainThread(SendSignals);
}

void OxaPublisherSignals::Shown(std::string_view placement) {
  With(placement, [](Format& format) {
    // Clears what belonged to the advert before. Clicked and Reviewed must therefore come after
    // this and before Closed, which reads both.
    format.isClicked = false;
    format.reviewCreativeId.clear();
    if (&format == &state.rv) state.isSkipped = false;
  });
}

void OxaPublisherSignals::Clicked(std::string_view placement) {
  With(placement, [](Format& format) {
    format.isClicked = true;
    // Only counted in memory here; Closed writes the count to the settings.
    ++format.clicks;
  });
}

void OxaPublisherSignals::Closed(std::string_view placement, std::string_view impressionId, std::string_view network,
                                 std::string_view creative, int milliseconds, bool rewarded) {
  With(placement, [&](Format& format) {
    state.isSkipped = !rewarded;
    // The impression must have been tracked by now, or its revenue is missing from these sums.
    format.runRevenue += format.lastRevenue;
    format.allRevenue += format.lastRevenue;
    // Completes the entry from Loaded with the same id, or makes a new one if there is none. The
    // duration loses its fraction: 15900 milliseconds become 15. An fs advert always gets false
    // for IsSkipped.
    Keep({.Id = std::string(impressionId),
          .Placement = format.name,
          .AdNetwork = std::string(network),
          .Cpm = format.lastRevenue,
          .CreativeId = std::string(creative),
          .ReviewCreativeId = format.reviewCreativeId,
          .IsShown = true,
          .IsClicked = format.isClicked,
          .Duration = milliseconds / kMillisPerSecond,
          .IsSkipped = &format == &state.rv && state.isSkipped,
          .Date = Now()});
    Store(kRevenue, JsonValue::Object{{"FsAmount", state.fs.allRevenue}, {"RvAmount", state.rv.allRevenue}});
    // Key and count are copied, as the action runs later and without the lock.
    OxaEventExecutor::ExecuteOnMainThread(
        [key = format.ClickKey(), clicks = format.clicks] { Settings::Shared().SetInt(key, clicks); });
  });
}

void OxaPublisherSignals::Reviewed(std::string_view placement, std::string_view reviewCreativeId) {
  With(placement, [&](Format& format) { format.reviewCreativeId = reviewCreativeId; });
}
void OxaPublisherSignals::ImpressionTracked(std::string_view placement, double revenue) {
  With(placement, [&](Format& format) { format.lastRevenue = revenue; });
}

// --- The game

void OxaPublisherSignals::GameFinished(bool won, int milliseconds) {
  // Needs no consent, but without it Signals leaves these counts out.
  const std::lock_guard hold(lock);
  state.won += won;
  // Each game is cut to whole seconds before it is added, so two games of 1500 milliseconds make 2
  // and not 3.
  state.playTime += milliseconds / kMillisPerSecond;
}
void OxaPublisherSignals::PerformanceTracked(int badFrames, int terribleFrames) {
  const std::lock_guard hold(lock);
  // Replaces the counts instead of adding to them: 3 and then 5 leaves 5, so the caller passes
  // totals.
  state.badFrames = badFrames;
  state.terribleFrames = terribleFrames;
}
void OxaPublisherSignals::AttributionChanged(const OxaAttributionData& attribution) {
  const std::lock_guard hold(lock);
  // Before Initialize, or without consent, the attribution is neither kept nor stored.
  if (!state.canCollect) return;
  state.attribution = attribution;
  Store(kAttribution, Told(attribution, kStoredAttribution));
}

}  // namespace Zandor::OXA
