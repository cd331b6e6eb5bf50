/*
 * Decides once per run whether the device can draw a battle's units as one crowd, and fills that
 * crowd. GameInit works out the unit templates from both decks, loads them, makes the crowd and
 * hands each one to Register, which lets only complete looks through. Templates given to
 * AddInstance are kept from battle to battle, while the crowd itself goes with
 * DestroyCrowdManager. Where there is no crowd, material changes and teardown do nothing.
 */
#include "game/battle/units/BFGPUInstancerManager.h"

#include <algorithm>
#include <array>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneTemplate.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/DataManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/FigureLook.h"
#include "game/presentation/WorldCrowd.h"

namespace GameModule {

using AssetsModule::AssetsManager;
using AssetsModule::Template;
using engine::Log;
using ToolModule::DebugExtend;

namespace {

// Entries must be lower case, because the GPU's name is lowered before the search: "Mali-T880"
// becomes "mali-t880" and matches "mali-t".
constexpr std::array<std::string_view, 4> kProblematic{"bxm-8-256", "mali-t", "adreno (tm) 3", "adreno 3"};

// The unit that brings others, and whom.
constexpr std::pair<std::string_view, std::string_view> kSummons[] = {
    {"Deluyi", "Bear"}, {"Silingnvwang", "Skeleton_Rogue"}, {"Silingnvwang", "Kuloubing"}, {"EMoLingZhu", "Kuloubing"}};

// Paths are compared as text later on, so a unit's name has to go through here to be found: the B
// side of the test has another path for the same unit.
std::string UnitPath(std::string_view unit, const std::string& colour) {
  const std::string path =
      "02CoreGameBundle/Prefabs/CoreGame/Character/Role_" + std::string(unit) + "_" + colour + ".prefab";
  return SDKModule::ABTestManager::Instance().BattleOverhaulV1IsBTest()
             ? StrConstants::Common::GetBattleOverhaulVariantPrefabPath(path)
             : path;
}

}  // namespace

// --- The device

bool BFGPUInstancerManager::IsProblematicGPU(std::string_view gpuName) {
  const std::string name = engine::Lower(gpuName);
  return std::any_of(kProblematic.begin(), kProblematic.end(),
                     [&](std::string_view each) { return name.find(each) != name.npos; });
}

bool BFGPUInstancerManager::IsDeviceInCrashList(std::string_view deviceModel, std::string_view deviceName) {
  // Without settings no device counts as listed. Empty names in the list are passed over, since an
  // empty text is found in every string and would rule out all devices.
  const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
  const std::string model = engine::Lower(deviceModel), name = engine::Lower(deviceName);
  const bool listed = config && std::ranges::any_of(config->crashingDevices, [&](const std::string& each) {
                        const std::string device = engine::Lower(each);
                        return !device.empty() && (model.find(device) != model.npos || name.find(device) != name.npos);
                      });
  if (listed) {
    DebugExtend::LogWarning(engine::Format("No crowd on a listed device: {0} ({1})", deviceModel, deviceName));
  }
  return listed;
}

std::string BFGPUInstancerManager::WhyUnsupported(const engine::Device& device) {
  constexpr std::string_view kEs = "OpenGL ES ";
  const std::string& api = device.graphicsVersion;
  // Where nothing is drawn, nothing can go wrong.
  if (api.empty()) return {};
  // Three characters are compared as text: "OpenGL ES 3.0" gives "3.0", which sorts before "3.1"
  // and is refused, while "3.2" goes on to the next tests.
  if (api.starts_with(kEs) && api.substr(kEs.size(), 3) < "3.1") return "HHJ设备不支持计算着色器";
  if (device.platform == "Android" && device.systemLevel < 26) return "HHJ设备API级别小于26";
  // OpenGL ES from 3.1 has come through by now, so this refuses what is neither that nor Vulkan,
  // such as desktop OpenGL.
  if (!api.starts_with(kEs) && !api.starts_with("Vulkan")) return "HHJ设备不支持的图形设备类型: " + api;
  return IsProblematicGPU(device.graphics) ? "HHJ有问题的GPU型号 不支持GPU" : "";
}

bool BFGPUInstancerManager::IsGPUInstancerSupported() {
  // The static's initialiser runs on the first call only, so the verdict is also logged just once.
  static const bool supported = [] {
    const engine::Device& device = engine::Device::Facts();
    const std::string reason = WhyUnsupported(device);
    DebugExtend::Log(
        !reason.empty() ? reason : "HHJ设备最终支持结果: True, GPU: " + device.graphics + ", 设备: " + device.model);
    return reason.empty();
  }();
  return supported;
}

// --- The battle's crowd

std::set<std::string> BFGPUInstancerManager::UnitPaths(const BattleDeck& player, const BattleDeck& enemy,
                                                       bool playerHasNecroBook, bool enemyHasNecroBook) {
  const auto& info = *DataModule::DataManager::GlobalInfo;
  std::set<std::string> paths{UnitPath("Jianshi", "Gray")};
  for (const bool isEnemy : {false, true}) {
    const std::string colour = isEnemy ? "Red" : "Blue";
    const auto add = [&](std::string_view unit) { paths.insert(UnitPath(unit, colour)); };
    for (const auto* card : (isEnemy ? enemy : player).Cards()) {
      // A card names a building and the building names the unit. A card whose chain breaks at
      // either table adds nothing.
      const auto* building = info.architectureInfos.Find(card->architecturdID);
      const auto* unit = building ? info.roleInfos.Find(building->roleID) : nullptr;
      if (unit) paths.insert(unit->GetPrefabPath(isEnemy));
    }
    add("Jianshi");
    // Runs after the cards, because it looks for summoners among the paths gathered so far. A blue
    // Silingnvwang adds a blue Skeleton_Rogue and a blue Kuloubing; the red side is unaffected.
    // The table is gone through once, so a summoned unit that summons in turn needs its own row
    // further down.
    for (const auto& [summoner, summoned] : kSummons) {
      if (paths.contains(UnitPath(summoner, colour))) add(summoned);
    }
    // The book may bring a Kuloubing that a summoner has already added; the set keeps one.
    if (isEnemy ? enemyHasNecroBook : playerHasNecroBook) {
      add("Kuloubing");
      add("Skeleton_Warrior");
    }
  }
  return paths;
}

engine::Task<> BFGPUInstancerManager::GameInit() {
  if (!IsGPUInstancerSupported()) co_return;
  const PropManager& props = PropManager::Instance();
  std::vector<engine::Task<Template>> loads;
  for (const std::string& path :
       UnitPaths(EquipCardInfoManager::Instance().Deck(), AIBehaviourManager::Instance().Deck(),
                 props.playerHasNecroBook(), props.enemyHasNecroBook())) {
    loads.push_back(AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(path));
  }
  // A copy, so that the deck's units join this battle's crowd without being carried over to the
  // next in added_.
  std::vector<Template> units = added_;
  for (auto& load : loads) units.push_back(co_await load);
  // A crowd that is still there is used again instead of a second one being made.
  if (!crowd_) {
    crowd_ = engine::SceneObject::Create("Crowd")->Add<WorldCrowd>();
    crowd_->ownRenderersBack = false;
  }
  for (const Template& unit : units) {
    // A template that failed to load is empty and is left out; the battle goes on without it.
    if (unit) Register(unit);
  }
}

void BFGPUInstancerManager::AddInstance(const Template& prefab) {
  // The search keeps each template in the list once, however often it is handed in.
  if (!prefab || !IsGPUInstancerSupported() || std::find(added_.begin(), added_.end(), prefab) != added_.end()) return;
  added_.push_back(prefab);
  // Before GameInit there is no crowd yet; the template then waits in added_.
  if (crowd_) Register(prefab);
}

void BFGPUInstancerManager::Register(const Template& prefab) {
  // Needs a crowd, which both callers make sure of. The look is found by the template's name, and
  // the null test has to come first because the others read from it.
  const auto look = FigureLook::Find(prefab->Name());
  const auto skip = [&](const std::string& reason) {
    Log::Warning("CreatCrowdManager: " + reason + "，跳过预制体: " + prefab->Name());
  };
  if (!look) {
    skip("发现 null prototype");
  } else if (look->clips.empty()) {
    skip("prototype " + look->name + " 的 animationData 为 null");
  } else if (!look->sprite) {
    skip("prototype " + look->name + " 的 animationTexture 为 null");
  } else {
    crowd_->Register(look);
  }
}

void BFGPUInstancerManager::DestroyCrowdManager() {
  // The field isn't reset here: the tests of crowd_ rely on the Ref being empty once its object is
  // destroyed. added_ stays as it is.
  if (crowd_) engine::DestroyNow(&crowd_->Object());
}

void BFGPUInstancerManager::ChangeMaterial(const FigureLook& look, const engine::Material& material) {
  if (crowd_) crowd_->SetMaterial(look, material);
}

}  // namespace GameModule
