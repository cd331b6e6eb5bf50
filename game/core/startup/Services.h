// The services that configured texts may name, and what they may ask of them. Nothing else can be reached by name.
#pragma once

#include <any>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace ToolModule {

class Service {
 public:
  // A member that Members<T> names, without a text or with the one it takes. Empty when there is no such member; a bool
  // member answers with a bool.
  bool Has(std::string_view member) const;
  std::any Ask(std::string_view member, const std::string& text = {}) const;

  // By full class name and, if wanted, also by the class's name alone. None when there is no such service.
  static const Service* Find(std::string_view className, bool alsoPlainName = false);

 private:
  friend class ServiceEnrolment;
  template <class T>
  friend class ServiceMembers;

  struct Member {
    std::string name;
    std::function<std::any(const std::string& text)> ask;
  };
  static Service& Of(const std::type_info& type);

  // With its namespace: "SDKModule.ABTestManager".
  std::string fullName_;
  bool enrolled_ = false;
  std::vector<Member> members_;
};

// The bases of the managers hold one for each class.
class ServiceEnrolment {
 public:
  explicit ServiceEnrolment(const std::type_info& type) { Service::Of(type).enrolled_ = true; }
};

// At namespace scope, beside the service's code:
//   const ToolModule::ServiceMembers<SteerManager> members{{"Get1015aPoint", &SteerManager::Get1015aPoint}};
template <class T>
class ServiceMembers {
 public:
  struct Entry {
    template <class R>
    Entry(std::string_view name, R (T::*get)())
        : member(name, [get](const std::string&) { return (T::Instance().*get)(); }) {}
    template <class R>
    Entry(std::string_view name, R (T::*get)() const)
        : member(name, [get](const std::string&) { return (T::Instance().*get)(); }) {}
    template <class R, class P>
    Entry(std::string_view name, R (T::*get)(P))
        : member(name, [get](const std::string& text) { return (T::Instance().*get)(text); }) {}
    template <class R>
    Entry(std::string_view name, R (*get)()) : member(name, [get](const std::string&) { return get(); }) {}
    Entry(std::string_view name, std::function<std::any(const std::string&)> ask) : member(name, std::move(ask)) {}
    template <class R>
    requires(!std::is_function_v<R>) Entry(std::string_view name, R T::*field)
        : member(name, [field](const std::string&) { return T::Instance().*field; }) {}
    std::pair<std::string_view, std::function<std::any(const std::string&)>> member;
  };
  ServiceMembers(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) {
      Service::Of(typeid(T)).members_.push_back({std::string(entry.member.first), entry.member.second});
    }
  }
};

}  // namespace ToolModule
