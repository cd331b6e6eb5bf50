/*
 * Sets the counts in the red-dot tree and tells those who listen for a single name. Init turns the
 * nested names in RedDotData.json into a flat list of paths, from which PipworkService is
 * initialized; the numbers are read back from there. AddBadge and SubBadge go through
 * SetBadgeCount, so their changes reach the same listeners.
 */
#include "game/ui/framework/BadgeManager.h"

#include "engine/base/Log.h"
#include "engine/json/JsonValue.h"
#include "engine/storage/Shipped.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/PipworkService.h"

namespace Pipwork {

using engine::JsonValue;

namespace {

// {"Feature_Store": {"Feature_Primary": {"Primary_FreeCoin": {}}}}
void ListPaths(const JsonValue& children, std::string parent, std::vector<std::string>& paths) {
  // A value that is not an object ends the descent, just as an empty object does.
  if (!children.AsObject()) return;
  for (const auto& [name, below] : *children.AsObject()) {
    // A parent is listed before its children. The example above, below root, gives
    // root/Feature_Store, then root/Feature_Store/Feature_Primary, then
    // root/Feature_Store/Feature_Primary/Primary_FreeCoin.
    paths.push_back(parent + "/" + name);
    // The parent is taken by value because the vector may move its strings as it grows; a
    // reference to back() would not survive that.
    ListPaths(below, paths.back(), paths);
  }
}

}  // namespace

std::string BadgeManager::GetPath(const std::vector<std::string>& parts) {
  std::string path = Root;
  for (const std::string& part : parts) path += "/" + part;
  return path;
}

engine::Task<> BadgeManager::Init() {
  engine::Log::Info("badgeManager.init");
  std::vector<std::string> paths;
  const engine::Result<std::string> text = engine::Shipped::Read("RedDotData.json");
  // A failed read becomes a failed parse, so that one check below covers both.
  const auto data = text ? JsonValue::Parse(*text) : engine::Result<JsonValue>(engine::Failure{text.Error()});
  if (data) {
    paths.emplace_back(Root);
    ListPaths(*data, Root, paths);
  } else {
    engine::Log::Warning("Red dot data is not loaded!");
  }
  // Also called when the data failed to load, then with no paths at all, not even the root.
  PipworkService::Initialize(Root, '/', paths);
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::InviteToSignIn, this,
                                                       &BadgeManager::InviteToSignIn);
  co_return;
}

void BadgeManager::InviteToSignIn(bool invites) {
  // Acts only when the answer changes, so a repeated event does not call the listeners again. True
  // is set as 1 and false as 0.
  if (invites != (GetBadgeNodeNumber(BadgeName::SigninBtn) > 0)) SetBadgeCount(BadgeName::SigninBtn, invites);
}

void BadgeManager::SetBadgeCount(std::string_view badgeName, int num) {
  PipworkService::InvokeNode(badgeName, num);
  // Listeners come after the node is set, so the tree is told of the number before they are.
  if (const auto* actions = onBadgeCountChangeAction.Find(badgeName)) (*actions)(num);
}

void BadgeManager::AddBadge(std::string_view badgeName) {
  SetBadgeCount(badgeName, GetBadgeNodeNumber(badgeName) + 1);
}

void BadgeManager::SubBadge(std::string_view badgeName) {
  // At 0 nothing is set, so no listener is called either.
  if (const int count = GetBadgeNodeNumber(badgeName); count > 0) SetBadgeCount(badgeName, count - 1);
}

int BadgeManager::GetBadgeNodeNumber(std::string_view badgeName) const {
  return PipworkService::GetNodeNumber(badgeName);
}

}  // namespace Pipwork
