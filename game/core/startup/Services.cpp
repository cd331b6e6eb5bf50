#include "game/core/startup/Services.h"

#include <deque>

#include "engine/base/ClassName.h"

namespace ToolModule {

namespace {

// In the order of enrolment; addresses stay.
std::deque<Service>& All() {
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
  if (alsoPlainName) {
    for (const Service& service : All()) {
      if (service.enrolled_ && engine::SimpleName(service.fullName_) == className) return &service;
    }
  }
  return nullptr;
}

bool Service::Has(std::string_view member) const {
  return std::any_of(members_.begin(), members_.end(), [&](const Member& each) { return each.name == member; });
}

std::any Service::Ask(std::string_view member, const std::string& text) const {
  for (const Member& each : members_) {
    if (each.name == member) return each.ask(text);
  }
  return {};
}

}  // namespace ToolModule
