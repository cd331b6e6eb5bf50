/*
 * Keeps one shared tree of badge nodes and passes their changes on to listeners and parents.
 * Initialize builds the tree from paths, or first makes such paths from a list of nodes; the other
 * methods then look nodes up by name. Parents own their children and the index holds plain
 * pointers, so a node pointer must not be kept across an Initialize.
 */
#include "game/ui/framework/PipworkService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/tools/StringTool.h"

namespace Pipwork {

using engine::Log;

namespace {

struct Tree {
  std::unique_ptr<BadgeNode> root = std::make_unique<BadgeNode>();
  // By name; the root only if it was listed.
  engine::OrderedMap<std::string, BadgeNode*> nodes;
};

Tree& Shared() {
  static auto* tree = new Tree;
  return *tree;
}

}  // namespace

void PipworkService::Initialize(std::string rootName, char splitSymbol, const std::vector<std::string>& pathList) {
  // Drops the old nodes along with their callbacks, so listeners have to subscribe again
  // afterwards.
  Tree& tree = Shared() = {};
  tree.root->NodeName = std::move(rootName);
  for (const std::string& path : pathList) {
    const std::vector<std::string> parts = ToolModule::StringTool::ToList(path, splitSymbol);
    if (parts.empty() || parts[0] != tree.root->NodeName) {
      Log::Warning("BadgeTree Root Node Error: " + (parts.empty() ? std::string() : parts[0]));
      continue;
    }
    if (parts.size() == 1) {
      tree.nodes[parts[0]] = tree.root.get();
      continue;
    }
    // The index knows last names only, so Root/B/X is refused once Root/A/X is in.
    if (tree.nodes.Find(parts.back())) {
      Log::Error("Two red-dot nodes are called " + parts.back());
      continue;
    }
    BadgeNode* node = tree.root.get();
    for (std::size_t i = 1; i < parts.size(); ++i) {
      // Parents on the way are made when needed but not indexed: Root/Shop/Free alone makes Shop,
      // yet Find knows it only once Root/Shop is listed too.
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

void PipworkService::Initialize(const PipworkScriptable& tree) {
  const auto& nodes = tree.m_BadgeDataList;
  std::vector<std::string> paths;
  for (const auto& node : nodes) {
    std::string path = node.m_Key, top = node.m_Key;
    // No deeper than there are nodes, whoever is said to be whose child.
    for (std::size_t depth = 1; depth < nodes.size(); ++depth) {
      // Climbs from child to parent: Free becomes Shop/Free, then Root/Shop/Free. The root must be
      // in the list with its children, because a path that starts with another name is skipped by
      // the other Initialize.
      const auto parent = std::ranges::find_if(
          nodes, [&](const auto& each) { return std::ranges::find(each.m_Children, top) != each.m_Children.end(); });
      if (parent == nodes.end()) break;
      top = parent->m_Key;
      path = top + tree.m_SplitSymbol + path;
    }
    paths.push_back(path);
  }
  Initialize(tree.m_RootNodeName, tree.m_SplitSymbol, paths);
}

std::vector<std::string> PipworkService::GetNodePath(std::string_view nodeName) {
  std::vector<std::string> path;
  for (const BadgeNode* node = Find(nodeName); node; node = node->Parent) path.insert(path.begin(), node->NodeName);
  return path;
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
  // The node's own listeners hear of the change before its parent does.
  node.OnPointNumberChangedEvent(node);
  if (node.Parent) node.Parent->ChangePredPointNum();
}

}  // namespace Pipwork
