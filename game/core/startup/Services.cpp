/*
 * Keeps one registry of classes and answers questions about their members by name. Of finds or
 * makes an entry, so enrolment and member lists can fill it in either order; Find sees only
 * enrolled entries, and Ask and AskPath call the stored getters.
 */
#include "game/core/startup/Services.h"

#include <algorithm>
#include <deque>

#include "engine/base/ClassName.h"
#include "engine/base/Text.h"

namespace ToolModule {

namespace {

// In the order of enrolment; addresses stay.
std::deque<Service>& All() {
  // Built on first use, so static objects elsewhere can register before main starts.
  static std::deque<Service> all;
  return all;
}

}  // namespace

Service& Service::Of(const std::type_info& type) {
  const std::string_view name = engine::ClassName(type);
  for (Service& service : All()) {
    if (service.fullName_ == name) return service;
  }
  All().emplace_back().fullName_ = name;
  return All().back();
}

const Service* Service::Find(std::string_view className, bool alsoPlainName) {
  for (const Service& service : All()) {
    if (service.enrolled_ && service.fullName_ == className) return &service;
  }
  // A full name wins over a plain one, whatever the order of enrolment.
  if (alsoPlainName) {
    for (const Service& service : All()) {
      if (service.enrolled_ && engine::SimpleName(service.fullName_) == className) return &service;
    }
  }
  return nullptr;
}

const Service::Member* Service::MemberCalled(std::string_view name) const {
  const auto found = std::ranges::find(members_, name, &Member::name);
  return found == members_.end() ? nullptr : &*found;
}

std::any Service::Ask(std::string_view member, const std::string& text) const {
  const Member* found = MemberCalled(member);
  return found ? found->ask(instance_ ? instance_() : nullptr, text) : std::any();
}

std::any Service::AskPath(std::string_view path, std::string& error) const {
  std::any answer = Part{this, instance_ ? instance_() : nullptr};
  for (const std::string_view name : engine::Split(path, '.')) {
    const Part* part = std::any_cast<Part>(&answer);
    const std::string member(name);
    // A null of this service's own class passes, since a static getter needs no object; other
    // nulls end the path.
    if (part && !part->object && part->type != this) {
      error = "路径解析失败，currentObj为null，路径: " + std::string(path) + "，当前部分: " + member;
      return {};
    }
    // An answer that isn't a Part, such as a bool, has no members to ask.
    const Member* found = part ? part->type->MemberCalled(name) : nullptr;
    if (!found) {
      const std::string_view type = part ? std::string_view(part->type->fullName_) : engine::ClassName(answer.type());
      error = "无法找到属性或字段: " + member + "，类型: " + std::string(type);
      return {};
    }
    // This overwrites the Part that `part` points to, so each round fetches it anew.
    answer = found->ask(part->object, {});
  }
  return answer;
}

}  // namespace ToolModule
