/*
 * Holds one tutorial step and answers the conditions that choose its successor. A condition is
 * text that names a service and a member; it is split here, and the service found by name gives
 * the value. Paths with ".Instance." go through AskInstance, which can follow members of members,
 * and the rest go through Ask. Whatever fails or is not a bool ends as false, so NextId then falls
 * back to the plain next id.
 */
#include "game/meta/loop/TutorialSetupInfo.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/startup/Services.h"
#include "game/core/tools/StringTool.h"

namespace Wayfinch {

using engine::Log;

// The fields are copies that may be changed for the run, but the next id and the text are still
// read through the kept pointer, so the row must outlive this object.
TutorialSetupInfo::TutorialSetupInfo(const DataModule::GlobalTutorialInfo& info)
    : ID(info.id),
      TutorialActionType(info.tutorialActionType),
      MaskType(static_cast<float>(info.maskType)),
      TutorialTextPos(static_cast<float>(info.tutorialTextPos)),
      MaskPoints(info.MaskPoints()),
      SlideAnimPoints(info.SlideAnimPoints()),
      StartTriggerEvent(info.startTriggerEvent),
      EndTriggerEvent(info.endTriggerEvent),
      info_(&info) {}

std::string TutorialSetupInfo::NextId() const {
  return EvaluateCondition(info_->useNextIdCondition) ? info_->nextIdCondition : info_->nextId;
}
std::string TutorialSetupInfo::TutorialContent() const {
  return info_->tutorialContent.empty() ? std::string()
                                        : ToolModule::StringTool::GetLocalization(info_->tutorialContent);
}

static bool IsWord(std::string_view text, bool dots) {
  return !text.empty() && std::all_of(text.begin(), text.end(), [dots](unsigned char c) {
    return std::isalnum(c) || c == '_' || (dots && c == '.');
  });
}

std::any TutorialSetupInfo::Ask(const std::string& reference, bool alsoPlainName) {
  std::string_view name = reference;
  std::string text;
  if (const std::size_t open = name.find('['); open != name.npos) {
    // The first bracket after the opening one must be the closing one at the very end, so "A.B[x]"
    // passes while "A.B[x", "A.B[x]y" and "A.B[x[y]]" give an empty answer.
    if (name.find_first_of("[]", open + 1) != name.size() - 1 || name.back() != ']') return {};
    text = name.substr(open + 1, name.size() - open - 2);
    name = name.substr(0, open);
  }
  // The text is already cut off, so its dots don't matter: "M.Shop.Has[a.b]" asks M.Shop for Has
  // with "a.b".
  const std::size_t dot = name.rfind('.');
  if (dot == name.npos || !IsWord(name.substr(0, dot), true) || !IsWord(name.substr(dot + 1), false)) return {};
  const auto* service = ToolModule::Service::Find(name.substr(0, dot), alsoPlainName);
  const std::string_view member = name.substr(dot + 1);
  return service && service->Has(member) ? service->Ask(member, text) : std::any();
}

static bool AskInstance(const std::string& path, std::size_t at, std::size_t length) {
  const std::string type = path.substr(0, at), member = path.substr(at + length);
  const auto refuse = [](const std::string& why) {
    Log::Error(why);
    return false;
  };
  if (type.find('.') == type.npos) {
    return refuse("引导条件配置错误: " + path +
                  "，类名必须包含命名空间，例如: SDKModule.ABTestManager.Instance.ChestImprove01IsBTest");
  }
  const auto* service = ToolModule::Service::Find(type);
  if (!service) return refuse("无法找到类型: " + type + "，请检查命名空间和类名是否正确");
  std::string error;
  const std::any answer = service->AskPath(member, error);
  if (!error.empty()) return refuse(error + "，完整路径: " + path);
  if (const bool* holds = std::any_cast<bool>(&answer)) return *holds;
  return refuse("路径解析结果不是bool类型: " + member + "，完整路径: " + path);
}

bool TutorialSetupInfo::EvaluateCondition(const std::string& path) {
  constexpr std::string_view kInstance = ".Instance.";
  // No condition is a normal case and is not logged.
  if (path.empty()) return false;
  try {
    const std::size_t at = path.find(kInstance);
    // The first ".Instance." splits the path; a later one stays in the member part. AskInstance
    // logs its own refusals, so its result is returned at once.
    if (at != path.npos && at > 0) return AskInstance(path, at, kInstance.size());
    const std::any answer = Ask(path, true);
    if (const bool* holds = std::any_cast<bool>(&answer)) return *holds;
  } catch (...) {
    Log::Error("评估引导条件失败: " + path + ", 错误: " + Log::CurrentException());
  }
  // Reached after an exception too, which is then logged twice: as an error and as this warning.
  Log::Warning("无法解析引导条件路径: " + path + "，将使用默认nextId");
  return false;
}

}  // namespace Wayfinch
