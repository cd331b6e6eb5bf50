#include "game/ui/framework/PipworkService.h"

#include "engine/base/Log.h"
#include "game/core/tools/StringTool.h"

namespace Pipwork {

using engine::Log;

namespace {

struct Tree {
  std::unique_ptr<BadgeNode> root = std::make_unique<BadgeNode>();
  char splitSymbol = '/';
  // Names to whole paths.
  engine::OrderedMap<std::string, std::string> paths;
};

Tree& Shared() {
  static auto* tree = new Tree;
  return *tree;
}

}  // namespace

void PipworkService::Initialize(std::string rootName, char splitSymbol, const std::vector<std::string>& pathList) {
  Tree& tree = Shared() = {};
  tree.root->NodeName = std::move(rootName);
  tree.splitSymbol = splitSymbol;
  for (const std::string& path : pathList) {
    const std::vector<std::string> parts = ToolModule::StringTool::ToList(path, splitSymbol);
    if (parts.empty() || parts[0] != tree.root->NodeName) {
      Log::Warning("BadgeTree Root Node Error: " + (parts.empty() ? std::string() : parts[0]));
      continue;
    }
    if (parts.size() == 1) continue;
    if (!tree.paths.TryAdd(parts.back(), path).second) {
      Log::Error("Two red-dot nodes are called " + parts.back());
      continue;
    }
    BadgeNode* node = tree.root.get();
    for (std::size_t i = 1; i < parts.size(); ++i) {
      std::unique_ptr<BadgeNode>& child = node->ChildNodeDict[parts[i]];
      if (!child) {
        child = std::make_unique<BadgeNode>();
        child->NodeName = parts[i];
        child->Parent = node;
      }
      node = child.get();
    }
  }
}

std::vector<std::string> PipworkService::GetNodePath(std::string_view nodeName) {
  const std::string* path = Shared().paths.Find(nodeName);
  if (!path) {
    Log::Warning("Get wrong root node, name: " + std::string(nodeName));
    return {};
  }
  return ToolModule::StringTool::ToList(*path, Shared().splitSymbol);
}

BadgeNode* PipworkService::Find(std::string_view nodeName) {
  const std::vector<std::string> path = GetNodePath(nodeName);
  if (path.empty()) return nullptr;
  BadgeNode* node = Shared().root.get();
  for (std::size_t i = 1; i < path.size(); ++i) node = node->ChildNodeDict.Find(path[i])->get();
  return node;
}

void PipworkService::InvokeNode(std::string_view nodeName, int number) {
  if (BadgeNode* node = Find(nodeName)) node->SetNumber(number);
}

int PipworkService::GetNodeNumber(std::string_view nodeName) {
  const BadgeNode* node = Shared().paths.Find(nodeName) ? Find(nodeName) : nullptr;
  return node ? node->PointNumber : 0;
}

void PipworkService::Notify(const BadgeNode& node) {
  node.OnPointNumberChangedEvent(node);
  if (node.Parent) node.Parent->ChangePredPointNum();
}

}  // namespace Pipwork
