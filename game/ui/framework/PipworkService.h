#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/ui/framework/BadgeNode.h"

namespace Pipwork {

// A tree as a list of nodes with the names of their children.
struct PipworkScriptable {
  struct BadgeData {
    std::string m_Key;
    std::vector<std::string> m_Children;
  };
  std::string m_RootNodeName = "Root";
  char m_SplitSymbol = '/';
  std::vector<BadgeData> m_BadgeDataList;
};

// The red-dot tree. Nodes are known by their own names, which are unique.
class PipworkService {
 public:
  // From paths like "root/Feature_Store/Primary_FreeCoin".
  static void Initialize(std::string rootName, char splitSymbol, const std::vector<std::string>& pathList);
  static void Initialize(const PipworkScriptable& tree);

  // Sets a leaf.
  static void InvokeNode(std::string_view nodeName, int number);
  // From the root to the node itself; empty for a node that there is not.
  static std::vector<std::string> GetNodePath(std::string_view nodeName);
  // 0 for a node that there is not.
  static int GetNodeNumber(std::string_view nodeName);
  // The callback takes the node or nothing, and ends with its owner. With `invoke` it is called at once, as if the node
  // had been set anew.
  template <class O, class M>
  static void SetBadgeNodeCallback(std::string_view nodeName, bool subscribe, O* owner, M method, bool invoke = false) {
    BadgeNode* node = Find(nodeName);
    if (!node) return;
    if (!subscribe) {
      node->OnPointNumberChangedEvent.Remove(owner, method);
      return;
    }
    node->OnPointNumberChangedEvent.Add(owner, method);
    if (invoke) Notify(*node);
  }

 private:
  // None, and a warning in the log, for a node that there is not.
  static BadgeNode* Find(std::string_view nodeName);
  static void Notify(const BadgeNode& node);
};

}  // namespace Pipwork
