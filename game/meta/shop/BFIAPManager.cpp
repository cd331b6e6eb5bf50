/*
 * Runs a purchase as a coroutine: it looks up the product, asks the player through `ask` or the
 * confirm panel, and waits for the answer. A yes is recorded and saved, then the reward is given,
 * then the product's listeners are called, and last the caller's `done`. The answer travels
 * through a shared optional that the question fills and the coroutine polls. The isPurchasing_
 * flag spans the time from the question to the answer and turns other purchases away meanwhile.
 */
#include "game/meta/shop/BFIAPManager.h"

#include <optional>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/task/Waits.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/TipManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace SDKModule {

using DataModule::DataManager;
using ToolModule::Attempt;
using ToolModule::StringTool::GetLocalization;

namespace {

// What the player has said; no, when the question went before he did.
using Said = std::shared_ptr<std::optional<bool>>;

// The returned callback shares one Question among its copies. When the last copy goes, the
// destructor says no, so the waiting purchase ends even if nobody answered. Only the first answer
// is written: after a yes, the no of the destructor changes nothing.
BFIAPManager::Answer QuestionFor(const Said& said) {
  struct Question {
    explicit Question(Said said) : said(std::move(said)) {}
    ~Question() { Hear(false); }
    Question(const Question&) = delete;
    Question& operator=(const Question&) = delete;
    void Hear(bool yes) const {
      if (!said->has_value()) *said = yes;
    }
    Said said;
  };
  return [question = std::make_shared<Question>(said)](bool yes) { question->Hear(yes); };
}

// The card of the week stands as "-" in rewards.
std::string WithFeaturedCard(const std::string& reward) {
  std::string text;
  for (const std::string_view entry : engine::Split(reward, ';')) {
    if (!text.empty()) text += ';';
    if (entry.starts_with('-')) {
      text += GameModule::WeeklyCardActivityManager::Instance().GetNowCycleCardID();
      // Only the dash is replaced and the amount stays: with card id X, "-:3" becomes "X:3". A
      // bare "-" has no colon, and the min turns npos into the entry's size, so substr yields
      // nothing instead of throwing.
      text += entry.substr(std::min(entry.find(':'), entry.size()));
    } else {
      text += entry;
    }
  }
  return text;
}

}  // namespace

const DataModule::GlobalIAPInfo* BFIAPManager::GetProduct(std::string_view productId) {
  // A product's id is its row's.
  return DataManager::GlobalInfo->iapInfoList.Find(StrConstants::IApId::NormalizeRuneStonePackId(productId));
}

std::string BFIAPManager::GetLocalizedPrice(std::string_view productId) const {
  const auto* product = GetProduct(productId);
  // Two decimals are forced, so 4.9 reads "$4.90".
  return product ? engine::Format("${0:0.00}", product->price) : std::string();
}

void BFIAPManager::PurchaseProduct(std::string_view productId, std::string_view placement, Answer done) {
  // The coroutine outlives this call, so it gets strings of its own instead of the caller's views.
  Purchase(std::string(productId), std::string(placement), std::move(done)).Forget();
}

engine::Task<> BFIAPManager::Purchase(std::string productId, std::string placement, Answer done) {
  const DataModule::GlobalIAPInfo* product = GetProduct(productId);
  const bool isFree = !isPurchasing_;
  if (!isFree || !product) {
    UIModule::TipManager::ShowTip(GetLocalization(isFree ? "ShopPanel_BuyFailed" : "PurchaseRequestIng_Tip"));
    // A refusal waits a frame too, so that `done` is not called from within PurchaseProduct. The
    // flag of a purchase that is still running stays untouched.
    co_await engine::NextFrame();
    if (done) done(false);
    co_return;
  }
  // Set before the first co_await, so a call that comes while the question is open already finds
  // it.
  isPurchasing_ = true;
  engine::Log::Info("purchase " + product->id + " from " + placement);
  const auto said = std::make_shared<std::optional<bool>>();
  if (ask) {
    ask(*product, QuestionFor(said));
  } else {
    AskWithPanel(GetLocalizedPrice(productId), QuestionFor(said)).Forget();
  }
  // An `ask` that answers at once has filled `said` by now; the pause still keeps `done` out of
  // the caller's own call.
  co_await engine::NextFrame();
  co_await engine::Until([said] { return said->has_value(); });
  // Whoever hears the answer may buy the next thing.
  isPurchasing_ = false;
  const bool isBought = **said;
  if (isBought) Complete(*product);
  if (done) Attempt("the answer to a purchase", [&] { done(isBought); });
  // Saved last, so that changes made by the reward, the listeners and `done` come before it.
  if (isBought) CloudSaveManager::Instance().SaveAtOnce();
}

// The answer lives in this coroutine until the panel takes it, so the question stays open during
// the wait below.
engine::Task<> BFIAPManager::AskWithPanel(std::string price, Answer answer) {
  using StrConstants::PanelPaths;
  const std::string path = StrConstants::PathInArt(PanelPaths::ConfirmPanel, PanelPaths::NewConfirmPanel);
  // A panel that still closes would take the question with it.
  co_await engine::Until([path] {
    engine::Ref<UIFramework::UIPanel> panel;
    // The panel is looked at only if it is showing; one that is open and not shrinking doesn't
    // hold up the question.
    return !UIFramework::UIManager::Instance().IsPanelShowing(path, &panel) || !panel->IsShrinking();
  });
  GameModule::GameManager::Instance().ShowConfirmPanel(GetLocalization("ShopPanel_ConfirmingPurchase"),
                                                       GetLocalization("ShopPanel_NoMoneyIsTaken", price),
                                                       GetLocalization("Common_Confirm"), true, std::move(answer));
}

void BFIAPManager::Complete(const DataModule::GlobalIAPInfo& product) {
  using GameModule::CurrencyTransactionSceneType;
  // The purchase is on record before the reward and the listeners run, so trouble in them cannot
  // leave it unrecorded.
  DataManager::newUserData->playerShopData->RecordPurchase(product.id);
  DataModule::PlayerShopData::Save();
  Attempt("the reward of " + product.id, [&] {
    const std::string reward = WithFeaturedCard(product.reward());
    if (reward.empty()) return;
    // A scene name that doesn't parse counts as shop_related.
    const auto scene = engine::ParseEnum<CurrencyTransactionSceneType>(product.rewardScene);
    GameModule::RewardManager::Instance().RewardUserAndShowPanel(
        {reward, scene.value_or(CurrencyTransactionSceneType::shop_related)});
  });
  // Looked up by the row's own id, which for a renamed pack may differ from the id that was asked
  // for; listeners must be registered under the row's id.
  const auto listeners = listeners_.Get(product.id);
  Attempt("the purchase of " + product.id, [&] { listeners(product.id); });
}

}  // namespace SDKModule
