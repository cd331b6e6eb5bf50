#include "game/core/startup/Services.h"

#include <cxxabi.h>

#include <deque>

namespace ToolModule {

namespace {

// In the order of enrolment; addresses stay.
std::deque<Service>& All() {
  static std::deque<Service> all;
  return all;
}

std::string FullNameOf(const std::type_info& type) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                    std::free);
  std::string full = status == 0 ? name.get() : type.name();
  for (std::size_t at; (at = full.find("::")) != std::string::npos;) full.replace(at, 2, ".");
  return full;
}

}  // namespace

Service& Service::Of(const std::type_info& type) {
  const std::string name = FullNameOf(type);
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
      const std::string_view full = service.fullName_;
      if (service.enrolled_ && full.substr(full.rfind('.') + 1) == className) return &service;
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
