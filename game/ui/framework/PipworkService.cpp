#include "game/ui/framework/PipworkService.h"

#include "engine/base/Log.h"
#include "game/core/tools/StringTool.h"

namespace Pipwork {

using engine::Log;

namespace {

struct Tree {
  std::unique_ptr<BadgeNode> root = std::make_unique<BadgeNode>();
  // All below the root, by name.
  engine::OrderedMap<std::string, BadgeNode*> nodes;
};

Tree& Shared() {
  static auto* tree = new Tree;
  return *tree;
}

}  // namespace

void PipworkService::Initialize(std::string rootName, char splitSymbol, const std::vector<std::string>& pathList) {
  Tree& tree = Shared() = {};
  tree.root->NodeName = std::move(rootName);
  for (const std::string& path : pathList) {
    const std::vector<std::string> parts = ToolModule::StringTool::ToList(path, splitSymbol);
    if (parts.empty() || parts[0] != tree.root->NodeName) {
      Log::Warning("BadgeTree Root Node Error: " + (parts.empty() ? std::string() : parts[0]));
      continue;
    }
    if (parts.size() == 1) continue;
    if (tree.nodes.Find(parts.back())) {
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
    tree.nodes[parts.back()] = node;
  }
}

BadgeNode* PipworkService::Find(std::string_view nodeName) {
  BadgeNode* const* node = Shared().nodes.Find(nodeName);
  if (!node) Log::Warning("Get wrong root node, name: " + std::string(nodeName));
  return node ? *node : nullptr;
}

void PipworkService::InvokeNode(std::string_view nodeName, int number) {
  if (BadgeNode* node = Find(nodeName)) node->SetNumber(number);
}

int PipworkService::GetNodeNumber(std::string_view nodeName) {
  const BadgeNode* node = Find(nodeName);
  return node ? node->PointNumber : 0;
}

void PipworkService::Notify(const BadgeNode& node) {
  node.OnPointNumberChangedEvent(node);
  if (node.Parent) node.Parent->ChangePredPointNum();
}

}  // namespace Pipwork
