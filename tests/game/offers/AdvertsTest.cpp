// The network of adverts: what it is told, and what comes from it.
#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "engine/storage/Settings.h"
#include "game/publisher/AdButtonManager.h"
#include "game/publisher/oxa/OxaPublisherSignals.h"
#include "game/publisher/oxa/OxaSdk.h"

namespace Zandor::OXA {
namespace {

using engine::JsonValue;
using testing::ElementsAre;

// Writes down each call as its name and arguments with spaces between, and answers with an empty
// text. The signals are noted without their argument; the tests read their content through Signals
// instead.
struct Recorded : IOxaSdk {
  std::string Call(std::string_view method, const std::vector<std::string>& arguments) override {
    std::string call(method);
    if (method != "setPublisherSignals") {
      for (const std::string& argument : arguments) call += " " + argument;
    }
    calls.push_back(call);
    return {};
  }
  std::vector<std::string> calls;
};

// Starts the adverts against a Recorded library and reads either the calls made to it or the
// signals gathered for it. Work is queued for the main thread, so RunQueued has to come before a
// look at the results. The destructor puts back what is shared by the whole process: the library,
// the signals, the logger, which holds this fixture's address, and the stored settings.
class Adverts : public testing::Test {
 protected:
  Adverts() {
    Begin();
    OxaLogger::CustomLogger = [this](std::string_view, std::string_view text, OxaLogger::LogLevel) {
      said += std::string(text) + "\n";
    };
  }
  ~Adverts() override {
    OxaSdk::Use(std::make_shared<IOxaSdk>());
    OxaPublisherSignals::Forget();
    OxaLogger::CustomLogger = {};
    engine::Settings::Shared().DeleteAll();
  }
  // As at the program's start.
  void Begin() {
    // A new recorder and forgotten signals, while the stored settings remain. A second call in a
    // test therefore acts like a restart on the same device.
    sdk = std::make_shared<Recorded>();
    OxaSdk::Use(sdk);
    OxaPublisherSignals::Forget();
    OxaSdk::Initialize(OxaSdkInitializationMode::WithMediation, true, false);
    OxaEventExecutor::RunQueued();
  }
  // Runs the queue first, so that signals still waiting there are counted. The text must be valid
  // JSON, since the result of Parse is used without a check.
  static JsonValue Signals() {
    OxaEventExecutor::RunQueued();
    return *JsonValue::Parse(OxaSdk::LogSdkDebugInfo());
  }
  std::shared_ptr<Recorded> sdk;
  std::string said;
};

TEST_F(Adverts, SwitchesOutlastTheProgramAndMediationStartsNothing) {
  OxaPreferences::SetIsDebugModeEnabled(true);
  Begin();
  // The calls of the second start alone, in their order. The debug switch set before it has
  // lasted, and no call in the list starts the library itself.
  EXPECT_THAT(sdk->calls, ElementsAre("setPublisherSignals", "setSdkParameter enable_self_attribution_tracking true",
                                      "setSdkParameter tcf_mode 1", "setTestMode false", "setVerboseLogging true",
                                      "setSdkParameter diagnostic_sampling_percentage 100"));
}

TEST_F(Adverts, AreRememberedFromTheirLoadingToTheirEnd) {
  using S = OxaPublisherSignals;
  EXPECT_EQ(Signals()["prev_session_start_date"].ToText(), "");
  // One advert under one id from request to end, which must add up to a single entry in the
  // session's list.
  S::LoadRequested("rv", "1");
  S::Loaded("rv", "1", "net", "hero", 2.5);
  S::Shown("rv");
  S::Clicked("rv");
  S::ImpressionTracked("rv", 0.5);
  // Milliseconds go in and whole seconds come out, cut and not rounded: 15999 gives 15. The false
  // at the end counts as a skipped advert.
  S::Closed("rv", "1", "net", "hero", 15999, false);
  S::AttributionChanged({.Network = "friends", .CostAmount = 0.25});
  JsonValue signals = Signals();
  const JsonValue ad = signals["last_x_session_desc"][0];
  EXPECT_EQ(signals["last_x_session_desc"].AsList()->size(), 1u);
  EXPECT_EQ(ad["cpm"].ToDouble(), 2.5);
  EXPECT_EQ(ad["duration"].ToInt(), 15);
  EXPECT_EQ(ad["is_clicked"].ToInt(), 1);
  EXPECT_EQ(signals["rev_gen"]["rv"].ToDouble(), 0.5);
  EXPECT_EQ(signals["has_skip_prior_rv"].ToInt(), 1);
  // Twenty more make 21 with the first. The list of the last ones holds 20 and drops the oldest,
  // while the list of the first ones still begins with it.
  for (int i = 2; i <= 21; ++i) S::Loaded("fs", std::to_string(i), "", "", {});
  signals = Signals();
  EXPECT_EQ(signals["last_x_session_desc"].AsList()->size(), 20u);
  EXPECT_EQ(signals["last_x_session_desc"][0]["placement"].ToText(), "fs");
  EXPECT_EQ(signals["first_x_session_desc"][0]["placement"].ToText(), "rv");
  // After the restart the last session's list has become the previous one, and the sums since
  // installation go on.
  Begin();
  signals = Signals();
  EXPECT_EQ(signals["prev_x_session_desc"].AsList()->size(), 20u);
  EXPECT_EQ(signals["rev_gen_since_install"]["rv"].ToDouble(), 0.5);
  EXPECT_EQ(signals["rv_click_count_since_install"].ToInt(), 1);
  EXPECT_EQ(signals["attribution"].Write(), R"({"network":"friends","cost_amount":0.25})");
}

TEST_F(Adverts, WithoutConsentOnlyTheVersionIsToldOnce) {
  // A fresh recorder, so that the start made by the fixture, with consent, isn't counted.
  OxaSdk::Use(sdk = std::make_shared<Recorded>());
  OxaPublisherSignals::Forget();
  OxaSdk::Initialize(OxaSdkInitializationMode::WithMediation, false, false);
  OxaPublisherSignals::LoadRequested("rv", "1");
  EXPECT_EQ(Signals().AsObject()->size(), 1u);
  // The request for an advert afterwards must not send the signals again.
  EXPECT_EQ(std::ranges::count(sdk->calls, "setPublisherSignals"), 1);
  EXPECT_EQ(std::ranges::count(sdk->calls, "setSdkParameter tcf_mode 2"), 1);
}

TEST_F(Adverts, EventsOfTheLibraryReachTheMainThread) {
  std::vector<std::string> heard;
  // Adding a listener returns a number, which is needed to remove it at the end: the lists of
  // listeners are shared, and these lambdas refer to a local vector.
  const int hidden = OxaSdkCallbacks::Rewarded.OnAdHidden +=
      [&](bool earned, const OxaAdInfo& ad) { heard.push_back(ad.Id + (earned ? " earned" : " left")); };
  const int failed = OxaSdkCallbacks::Interstitial.OnAdLoadFailed +=
      [&](const OxaErrorInfo& error) { heard.push_back(error.ToString()); };
  // Nothing is heard until RunQueued. An event that doesn't say whether the reward was earned
  // counts as earned, and an error without a message gets an empty one.
  OxaSdkCallbacks::ForwardEvent(R"({"name":"OnRewardedAdHiddenEvent","id":"a"})");
  OxaSdkCallbacks::ForwardEvent(R"({"name":"OnInterstitialLoadFailedEvent","errorCode":"12"})");
  EXPECT_TRUE(heard.empty());
  OxaEventExecutor::RunQueued();
  EXPECT_THAT(heard, ElementsAre("a earned", "[ErrorInfo code: 12, message: ]"));
  // Each of these must leave a message in the log and not throw.
  for (const char* bad : {"null", "{}", "no json", R"({"name":"OnSomethingElse"})"}) {
    said.clear();
    OxaSdkCallbacks::ForwardEvent(bad);
    EXPECT_FALSE(said.empty()) << bad;
  }
  OxaSdkCallbacks::Rewarded.OnAdHidden -= hidden;
  OxaSdkCallbacks::Interstitial.OnAdLoadFailed -= failed;
}

TEST(AdButtons, AreUnlockedByTheFirstCoupon) {
  struct Button : SDKModule::AdButtonManager::Button {
    void SetVideoBtnInter(bool interactable) override { told += interactable ? "+" : "-"; }
    std::string told;
  } button, gone;
  auto& manager = SDKModule::AdButtonManager::Instance();
  manager.RegisterButtonToButtonEvents(button);
  manager.btnInteractable = false;
  manager.RegisterButtonToButtonEvents(button);
  manager.RegisterButtonToButtonEvents(gone);
  manager.UnRegisterButtonToButtonEvents(gone);
  for (const char* count : {"0", "3", "5"}) {
    manager.OnVideoCouponsNumberChanged(count);
    EXPECT_EQ(manager.IsNeedWatchAds(), std::string_view(count) == "0");
  }
  // The button hears + when it is registered, nothing when it is registered again, and + at the
  // first coupons; 5 after 3 changes nothing. The other one came while buttons were locked, heard
  // -, and left before the coupons arrived.
  EXPECT_EQ(button.told + " " + gone.told, "++ -");
  // A text that is no number counts as having no coupons.
  manager.OnVideoCouponsNumberChanged("none");
  EXPECT_TRUE(manager.IsNeedWatchAds());
  // The button is a local that is still registered, so the scene is cleared while it exists.
  engine::Scene::Clear();
}

}  // namespace
}  // namespace Zandor::OXA
