// The widgets that many screens share: rewards, balances, portraits, the bubble that tells what things are.
#include "engine/assets/Skeletal.h"
#include "engine/platform/Desktop.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Skeletal.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalFeatureUnlockInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/presentation/AssetStore.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/battle/UIHUDManager.h"
#include "game/ui/battle/UITextEffectManager.h"
#include "game/ui/framework/AssetLoads.h"
#include "game/ui/framework/HyperLinkOpener.h"
#include "game/ui/framework/PropDetailsManager.h"
#include "game/ui/framework/widgets/AvatarItem.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/framework/widgets/RewardItemUIScrollView.h"
#include "game/ui/framework/widgets/SpawnTimeProgressUI.h"
#include "game/ui/framework/widgets/SubMetaSwitchBtn.h"
#include "game/ui/framework/widgets/TabButtonGroup.h"
#include "game/ui/framework/widgets/UITextEffect.h"
#include "game/ui/framework/widgets/UserResourceUI.h"
#include "tests/game/ui/PanelKit.h"

namespace {

using engine::SceneObject;
using EventModule::EventManager;
using StrConstants::Events;
using UIModule::RewardItemUI;

// Both parameters are taken by value because the task goes on after its caller has returned. The
// real load begins only once `until` is set, and the copy is released together with the one in the
// map.
engine::Task<AssetsModule::LoadedAsset> Held(std::string key, engine::Completion<> until) {
  co_await until;
  co_return co_await AssetsModule::AssetStore::Load(std::move(key));
}

// Offers a canvas, a few rows of tables and a way to hold back the loading of pictures, so that
// tests can choose the order in which they arrive.
class SharedWidgetsTest : public kit::Panels {
 protected:
  SharedWidgetsTest() {
    canvas = SceneObject::Create("Canvas");
    UIFramework::UIManager::InitToCanvas(*canvas, 0);
    const auto panel = [](const char* name) {
      return Make<DataModule::PanelConfig>(name, [&](auto& row) { row.panelName = name, row.layer = 50; });
    };
    Fill(Tables().panelConfigs, {panel("PropDetailsPanel"), panel("NewUserResourcesPanel")});
    Fill(Tables().baseAssetInfos,
         {Resource("20005"), Resource("20006"), Resource("20008"), Resource("20009"), Resource("20018")});
    // Both closed chests use the same asset, so it makes no difference which of the two a cell
    // picks.
    Fill(Tables().boxInfos, {Make<DataModule::GlobalBoxInfo>("4001", [](auto& row) {
           row.CloseSpineAPath = row.CloseSpineBPath = "Spines/Chest/Chest_iron_Close_SkeletonData.asset";
         })});
    Fill(Tables().heroCardInfos, {Card("1003", "Skeleton"), Card("1004", "Archer")});
  }
  static DataModule::GlobalAssetInfo Resource(const char* id) {
    return Make<DataModule::GlobalAssetInfo>(id, [&](auto& row) {
      row.iconPath = row.defaultIconPath = row.NewIcon = std::string("SpritesBundle/Dynamic/ResourceIcon/") + id;
      row.name = row.des = "Common_Coin";
    });
  }
  static DataModule::GlobalHeroCardInfo Card(const char* id, const char* name) {
    return Make<DataModule::GlobalHeroCardInfo>(
        id, [&](auto& row) { row.showModelPath = std::string("SpritesBundle/Dynamic/HeroShow/") + name; });
  }
  static auto Reward(std::string_view text) {
    // Takes the first reward of a text such as "20005:10", an id and an amount. An empty list
    // would throw at `at`.
    return GameModule::RewardManager::Instance().GetRewardConfig(text, {}).RewardAssetList.at(0);
  }
  template <class T>
  T* Add(const char* layout) {
    return engine::Layouts::Make(layout, canvas)->Get<T>();
  }
  // Pictures whose keys hold a word wait until they are released.
  engine::Completion<>& Hold(const std::string& word) {
    // The source looks through the map anew for each load, so words that are added later count as
    // well. If a key holds several of them, the first in alphabetical order decides.
    AssetsModule::AssetsManager::Instance().SetSource([this](std::string key) {
      for (const auto& [held, until] : held_) {
        if (key.find(held) != key.npos) return Held(std::move(key), until);
      }
      return AssetsModule::AssetStore::Load(std::move(key));
    });
    // References to the entries of a std::map stay valid when others are added, so a test may keep
    // several at once.
    return held_[word];
  }

  std::map<std::string, engine::Completion<>> held_;
  SceneObject* canvas;
};

TEST_F(SharedWidgetsTest, TheNewestRewardIsSeen) {
  auto* cell = Add<RewardItemUI>("NewRewardItemUI");
  auto &coin = Hold("20005"), &gem = Hold("20006"), &archer = Hold("Archer");
  cell->UpdateInfo(Reward("20005:10"));
  // The coin was asked for first and the gem second, but the gem is released first. The coin that
  // arrives late must not replace it.
  cell->UpdateInfo(Reward("20006:12345"));
  EXPECT_EQ(cell->LabelCount()->GetText(), "+12K");
  gem.Set();
  Seconds(0.1);
  EXPECT_TRUE(cell->ObjectResource()->ActiveSelf());
  // Pictures are told apart by the x of their sprite.
  const float place = cell->ImageResource()->GetSprite().x;
  coin.Set();
  Seconds(0.1);
  EXPECT_EQ(cell->ImageResource()->GetSprite().x, place);
  // One that is gone has no more steps to go.
  cell->UpdateInfo(Reward("1004:1"));
  // The cell goes while its portrait is still held back. When the picture arrives, the waiting
  // task has to end without touching the cell, or a warning would land in `said`.
  Destroy(&cell->Object());
  archer.Set();
  Seconds(0.1);
  EXPECT_EQ(said, "");
}

TEST_F(SharedWidgetsTest, APortraitKeepsItsFrameWhenItIsFilledBeforeItIsShown) {
  auto* item = Add<UIModule::AvatarItem>("NewAvatarItem");
  // The frame of a portrait that nobody has filled yet, which is also the one for the player's own
  // side.
  const float frame = item->Imagebackground()->GetSprite().x;
  // Below an inactive canvas the new item is filled before it is ever shown, so filling must not
  // rely on steps that run on showing.
  canvas->SetActive(false);
  item = Add<UIModule::AvatarItem>("NewAvatarItem");
  // The enemy comes first, so that the second round proves that the usual frame is put back.
  for (const bool isEnemy : {true, false}) {
    item->InitAvatarItem("1003", isEnemy);
    Seconds(0.1);
    EXPECT_EQ(item->Imagebackground()->GetSprite().x == frame, !isEnemy);
  }
}

TEST_F(SharedWidgetsTest, AnImageShowsThePictureThatWasAskedForLast) {
  auto* image = engine::Layouts::MakeElement("picture", "Picture", canvas)->Get<engine::Image>();
  const std::string folder = "SpritesBundle/Dynamic/ResourceIcon/";
  auto &coin = Hold("20005"), &gem = Hold("20006");
  std::string ended;
  // All that the task needs comes as parameters, which are kept with it while it waits. It notes
  // the last digit of the path when ShowPicture returns, or "-" for an empty path.
  const auto show = [](engine::Image* image, std::string path, std::string* ended) -> engine::Task<> {
    co_await UIFramework::ShowPicture(image, path);
    *ended += path.empty() ? "-" : path.substr(path.size() - 1);
  };
  show(image, folder + "20005", &ended).Forget();
  show(image, folder + "20006", &ended).Forget();
  gem.Set();
  const float place = image->GetSprite().x;
  coin.Set();
  Seconds(0.1);
  EXPECT_EQ(image->GetSprite().x, place);
  // The "5" is missing: a call that a newer one has overtaken doesn't return to its caller, so
  // what follows it is not run either.
  EXPECT_EQ(ended, "6");
  // An empty path takes the picture away and returns within the call, as there is nothing to load.
  show(image, "", &ended).Forget();
  EXPECT_EQ(ended, "6-");
  EXPECT_FALSE(image->GetSprite());
}

TEST_F(SharedWidgetsTest, ChestsMoveAsTheyWereToldWhileLoading) {
  auto* cell = Add<RewardItemUI>("RewardItemUI");
  auto& chest = Hold("Chest");
  cell->UpdateInfo(Reward("4001:1"));
  // The state is set while the chest is still loading, so the cell has to remember it and apply it
  // once the skeleton is there.
  cell->SetBoxAnimState(RewardItemUI::BoxAnimState::Claimed);
  chest.Set();
  EXPECT_EQ(cell->SkeletalCardSpine()->State()->Playing(0), "ylq");
  cell->SetBoxAnimState(RewardItemUI::BoxAnimState::Unlocked);
  EXPECT_EQ(cell->SkeletalCardSpine()->State()->Playing(0), "klq");
  cell->noUseType = true;
  // The same cell now shows a coin, and the chest from before must be hidden.
  cell->UpdateInfo(Reward("20005:10000"));
  EXPECT_EQ(cell->LabelCount()->GetText(), "10K");
  EXPECT_FALSE(cell->ObjectCardSpine()->ActiveSelf());
}

TEST_F(SharedWidgetsTest, ARewardListReusesItsCells) {
  auto* list = Add<UIModule::RewardItemUIScrollView>("NewRewardItemUIScrollView");
  const auto shown = [&](const char* rewards) {
    list->Show({rewards}).Forget();
    // Counts the cells in use; the spare ones are inactive and are not found.
    return list->ObjectContent()->AllBelow<RewardItemUI>().size();
  };
  EXPECT_EQ(shown("20005:10;20006:5;1004:2"), 3u);
  EXPECT_EQ(shown("20006:5"), 1u);
  EXPECT_EQ(shown(""), 0u);
  EXPECT_EQ(shown("20005:10;20006:5"), 2u);
  // The longest list had three rewards, and no list after it needed a new cell, though the empty
  // one had put all three aside.
  EXPECT_EQ(list->ObjectContent()->ChildCount(), 3);
}

TEST_F(SharedWidgetsTest, CountersCountWhatArrives) {
  auto* counter = Add<UIModule::UserResourceUI>("UserResourceUI");
  const auto after = [&](const char* shown, std::initializer_list<const char*> arrivals) {
    // Sets the counter back first, so the cases don't build on each other. The 0.3 seconds leave
    // time for arrivals of 0.1 each to end.
    counter->UpdateInfo({shown});
    for (const char* amount : arrivals) counter->DoAni(amount, 0.1f);
    Seconds(0.3);
    return counter->LabelValueText()->GetText();
  };
  // The shown text is all that the counter adds to, and it keeps its unit: 5000 is 5K and makes
  // 1239K, while 999 is less than 1K and is lost.
  EXPECT_EQ(after("1234K", {"5000"}), "1239K");
  EXPECT_EQ(after("1234K", {"999"}), "1234K");
  EXPECT_EQ(after("9999", {"1"}), "10000");
  // The second amount comes before the first has been counted up. It must be added to the goal and
  // not to what is shown: 12 + 2 + 2 = 16.
  EXPECT_EQ(after("12M", {"2000000", "2000000"}), "16M");
  EXPECT_EQ(after("12B", {"5000"}), "12B");
  // The next coin may arrive while the counter still bounces.
  counter->DoAni("1", 0.1f);
  Seconds(0.06);
  counter->DoAni("1", 0.1f);
  Seconds(0.5);
  EXPECT_EQ(counter->Object().LocalScale(), (engine::Vec3{1, 1, 1}));
}

TEST_F(SharedWidgetsTest, BalancesWaitForWhatFliesToThem) {
  UseFlags(R"({"ArtVisualV1": 1})");
  NewPlayer();
  Manager()
      .ShowPanel(StrConstants::NewPanelPaths::NewUserResourcesPanel,
                 {std::vector<std::string>{"1", "2", "3", "4", "5"}})
      .Forget();
  const auto text = [](const std::string& counter) {
    return engine::PanelProbe::Text("UserResourceUI" + counter + "/ValueText");
  };
  EventManager& events = EventManager::Instance();
  // From here on a plain update leaves the coins alone, because they are to grow by what arrives.
  events.TriggerEvent(Events::CoinNoUpdateUI, false);
  engine::Ref<UIFramework::UIPanel> bar;
  Manager().IsPanelShowing(StrConstants::NewPanelPaths::NewUserResourcesPanel, &bar);
  bar->UpdateInfo({std::vector<std::string>{"11", "12", "13", "14", "15"}});
  // Coins keep their "1", gems have "12", rune stones "14", and the hidden crystals add nothing,
  // which together reads "11214".
  EXPECT_EQ(text("Coin") + text("Gem") + text("RuneStone") + text("Crystal"), "11214");
  // An arrival names the resource and its share, so the coins count from 1 to 7.
  events.TriggerEvent(Events::RewardSingleReached, "20005;6");
  Seconds(0.3);
  EXPECT_EQ(text("Coin"), "7");
  events.TriggerEvent(Events::SwitchCrystalUIActive, true);
  // Crystals take the place of the rune stones, whose text is now empty; the "0" is the crystals'.
  EXPECT_EQ(text("RuneStone") + text("Crystal"), "0");
  events.TriggerEvent(Events::UpdateResourcesUI);
  // This event reads the balance of the player, who is new and has nothing, and so replaces the 7.
  EXPECT_EQ(text("Coin"), "0");
  // Coins and gems of a battle fly in the lobby.
  GameModule::GameReadyManager::Instance().isAnimation = true;
  bar->UpdateInfo({std::vector<std::string>{"21", "22", "23", "24", "25"}});
  // Coins and gems stay at 0 while the animation is pending; wood and crystals take their new
  // values 23 and 25 at once.
  EXPECT_EQ(text("Coin") + text("Gem") + text("Wood") + text("Crystal"), "002325");
  // There is no shop to go to.
  Tap("UserResourceUIGem");
  EXPECT_EQ(said, "当前五栏商店页不支持资源跳转。\n");
}

TEST_F(SharedWidgetsTest, TheBubbleStaysOnTheScreenAndHandsOnTaps) {
  UIModule::PropDetailsManager& details = UIModule::PropDetailsManager::Instance();
  details.Init().Forget();
  auto* cell = Add<RewardItemUI>("NewRewardItemUI");
  cell->UpdateInfo(Reward("20005:10"));
  const auto tellOf = [&](engine::Vec2 place) {
    cell->Object().SetRectPosition(place);
    Tap("NewRewardItemUI/ShowDes");
    Seconds(0.3);
    const SceneObject* bubble = engine::PanelProbe::Find("Bubble");
    const engine::Vec2 middle = bubble->RectPosition(), half = bubble->RectSize() / 2;
    // The lower left and the upper right corner of the bubble, as the middle minus and plus half
    // its size.
    return std::pair(middle - half, middle + half);
  };
  const auto close = [&] {
    Tap("TouchBack");
    Seconds(0.5);
  };
  // Near the corner it hangs below, pushed inwards.
  const auto corner = tellOf({500, 1000});
  // Centred on the cell at 500 the bubble would reach too far right, so its right edge stops at
  // 520. Its upper edge lies at 904, below the cell at 1000.
  EXPECT_NEAR(corner.second.x, 540 - 20, 0.1);
  EXPECT_NEAR(corner.second.y, 1000 - 88 - 8, 0.1);
  close();
  EXPECT_FALSE(Shows("Bubble"));
  const auto middle = tellOf({0, 0});
  // With room on both sides the bubble is centred on the cell, so its edges mirror each other
  // around 0, and it stands above, from 96 upwards.
  EXPECT_NEAR(middle.first.x, -middle.second.x, 0.1);
  EXPECT_NEAR(middle.first.y, 88 + 8, 0.1);
  // The tap that closes it hits the cell, which opens it again.
  close();
  EXPECT_TRUE(Shows("Bubble"));
}

TEST_F(SharedWidgetsTest, TabsOpenWithTheirFeatures) {
  // The index makes an entry without data, so the feature counts as locked. The reference is kept
  // to fill that same entry later.
  auto& feature = NewPlayer().playerGuideData->UserUnlockFeatureList["Feature_Sales"];
  Fill(Tables().globalFeatureUnlockInfos, {Make<DataModule::GlobalFeatureUnlockInfo>("Feature_Sales", [](auto& row) {
         row.type = DataModule::FeatureUnlockType::Arena;
         row.args = "4";
       })});
  auto* tabs = Add<UIModule::TabButtonGroup>("TabGroup");
  tabs->OnTabChanged().Add([this](int index) { raised += std::to_string(index); });
  Seconds(0.1);
  // Chooses another tab without telling anyone, so that the first tap on BtnSales is a real change
  // and `raised` is still empty.
  tabs->RefreshWithoutNotify(1);
  Tap("BtnSales");
  EXPECT_TRUE(Shows("BtnSales/SubMetaLock"));
  // The hint is built from the type and the argument "4" of the feature's row.
  EXPECT_EQ(engine::PanelProbe::Text("TipPop"), "Opens in arena 4");
  // Lets the first message vanish, so that the next text found is not the old one.
  Seconds(2);

  feature = std::make_shared<DataModule::UserFeatureUnlockData>();
  feature->isUnlock = true;
  // The event carries the feature's name; the button hears it and takes its lock away. Filling the
  // data alone would not tell it.
  EventManager::Instance().TriggerEvent("Feature_Sales");
  EXPECT_FALSE(Shows("BtnSales/SubMetaLock"));
  Tap("BtnSales");
  Tap("BtnSales");
  // The tap while it was locked and the second tap on the open tab are not reported, so the index
  // 0 appears once.
  EXPECT_EQ(raised, "0");
  auto* button = engine::PanelProbe::Find("BtnSales")->Get<UIModule::SubMetaSwitchBtn>();
  // A condition of its own comes before the feature's state: the tab is locked again although the
  // feature is unlocked, and the second function gives the text.
  button->SetCustomUnlock([] { return false; }, [] { return "Later"; });
  Tap("BtnSales");
  EXPECT_EQ(engine::PanelProbe::Text("TipPop"), "Later");
}

TEST_F(SharedWidgetsTest, FloatingTextsReturnToTheirPool) {
  auto& texts = UIModule::UITextEffectManager::Instance();
  texts.Init().Forget();
  texts.ShowTextEffect("+15", {}, UIModule::TextEffImgType::Coin, 1, UIModule::PositionType::UIPosition);
  const auto* text = engine::Scene::FindFirst<UIModule::UITextEffect>();
  ASSERT_TRUE(text);
  EXPECT_TRUE(text->Object().Find("ImgCoin")->ActiveSelf());
  Seconds(0.7);
  EXPECT_TRUE(text->Object().ActiveSelf());
  Seconds(0.2);
  // The text is switched off and not destroyed, so the pointer is still good after its 0.9
  // seconds.
  EXPECT_FALSE(text->Object().ActiveSelf());
}

TEST_F(SharedWidgetsTest, BarsFollowTheirBuilding) {
  auto& bars = UIModule::UIHUDManager::Instance();
  bars.Init().Forget();
  SceneObject* building = SceneObject::Create("Building");
  auto* bar = bars.GetProgressHUD(building, -30);
  // Gives the bar a new goal and returns what it shows after some frames; 0.02 seconds is a single
  // frame.
  const auto fillAfter = [&](float fill, double seconds) {
    bar->UpdateInfo({fill});
    Seconds(seconds);
    return bar->ImageSpawnTimeProgress()->Fill();
  };
  EXPECT_NEAR(fillAfter(0.9f, 1), 0.9f, 0.01f);
  // After one frame a small step, from 0.9 to 0.85, is still under way. A fall to 0.02 is taken
  // for a restart and is shown at once, since gliding all the way back would look like progress
  // undone.
  EXPECT_GT(fillAfter(0.85f, 0.02), 0.85f) << "it glides";
  EXPECT_NEAR(fillAfter(0.02f, 0.02), 0.02f, 0.001f) << "a new cycle";
  EXPECT_EQ(bar->Object().RectPosition().y, bar->YOffset);
  // The bar must notice by itself, within a frame, that its building is gone and hide. Handing it
  // back afterwards still has to work.
  Destroy(building);
  Seconds(0.02);
  EXPECT_FALSE(bar->Object().ActiveSelf());
  bars.RecycleProgressHUD(bar);
}

TEST_F(SharedWidgetsTest, OnlyWebLinksAreOpened) {
  std::string opened;
  const auto before = engine::Desktop::Shared().openUrl;
  // Appends first and then reports success, as the text can't be empty after that.
  engine::Desktop::Shared().openUrl = [&](const std::string& url) { return !(opened += url + " ").empty(); };
  SceneObject* element = engine::Layouts::MakeElement("text", "Terms", canvas);
  element->SetRectSize({600, 100});
  element->Add<UIModule::HyperLinkOpener>();
  // The three links differ in their scheme, and only the https one may reach the opener, though
  // each is tapped in the same way.
  for (const char* link : {"https://a.example/terms", "file:///etc/passwd", "javascript:1"}) {
    element->Get<engine::Label>()->SetText("<link=\"" + std::string(link) + "\">Terms</link>");
    Tap("Terms");
  }
  engine::Desktop::Shared().openUrl = before;
  EXPECT_EQ(opened, "https://a.example/terms ");
}

}  // namespace
