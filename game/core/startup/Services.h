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
  bool Has(std::string_view member) const { return MemberCalled(member) != nullptr; }
  std::any Ask(std::string_view member, const std::string& text = {}) const;
  // "shop.offer.isOpen": a member that answers with a pointer is an object, and the next one is what Members<T> names
  // for its class. Empty when the path leads nowhere; `error` tells why.
  std::any AskPath(std::string_view path, std::string& error) const;

  // By full class name and, if wanted, also by the class's name alone. None when there is no such service.
  static const Service* Find(std::string_view className, bool alsoPlainName = false);

 private:
  friend class ServiceEnrolment;
  template <class T>
  friend class ServiceMembers;

  struct Member {
    std::string name;
    std::function<std::any(void* object, const std::string& text)> ask;
  };
  // An answer whose own members can be asked.
  struct Part {
    const Service* type;
    void* object;
  };
  static Service& Of(const std::type_info& type);
  const Member* MemberCalled(std::string_view name) const;

  // With its namespace: "SDKModule.ABTestManager".
  std::string fullName_;
  bool enrolled_ = false;
  std::vector<Member> members_;
  // None for classes that are only part of others.
  void* (*instance_)() = nullptr;
};

// The bases of the managers hold one for each class.
class ServiceEnrolment {
 public:
  explicit ServiceEnrolment(const std::type_info& type) { Service::Of(type).enrolled_ = true; }
};

// At namespace scope, beside the service's code:
//   const ToolModule::ServiceMembers<TrainingGroundManager> members{
//       {"TakesMineBesideTower", &TrainingGroundManager::TakesMineBesideTower}};
template <class T>
class ServiceMembers {
 public:
  struct Entry {
    template <class R>
    Entry(std::string_view name, R (T::*get)())
        : member{std::string(name), [get](void* object, const std::string&) { return Answer((Of(object).*get)()); }} {}
    template <class R>
    Entry(std::string_view name, R (T::*get)() const)
        : member{std::string(name), [get](void* object, const std::string&) { return Answer((Of(object).*get)()); }} {}
    template <class R, class P>
    Entry(std::string_view name, R (T::*get)(P))
        : member{std::string(name),
                 [get](void* object, const std::string& text) { return Answer((Of(object).*get)(text)); }} {}
    template <class R>
    Entry(std::string_view name, R (*get)())
        : member{std::string(name), [get](void*, const std::string&) { return Answer(get()); }} {}
    Entry(std::string_view name, std::function<std::any(const std::string&)> ask)
        : member{std::string(name), [ask](void*, const std::string& text) { return ask(text); }} {}
    template <class R>
    requires(!std::is_function_v<R>) Entry(std::string_view name, R T::*field)
        : member{std::string(name), [field](void* object, const std::string&) { return Answer(Of(object).*field); }} {}
    Service::Member member;
  };
  ServiceMembers(std::initializer_list<Entry> entries) {
    Service& service = Service::Of(typeid(T));
    for (const Entry& entry : entries) service.members_.push_back(entry.member);
    if constexpr (requires { T::Instance(); }) service.instance_ = []() -> void* { return &T::Instance(); };
  }

 private:
  static T& Of(void* object) { return *static_cast<T*>(object); }
  template <class R>
  static std::any Answer(const R& value) {
    if constexpr (std::is_pointer_v<R> && std::is_class_v<std::remove_pointer_t<R>>) {
      using Object = std::remove_cv_t<std::remove_pointer_t<R>>;
      return Service::Part{&Service::Of(typeid(Object)), const_cast<Object*>(value)};
    } else if constexpr (requires { value.get(); }) {
      return ServiceMembers::Answer(value.get());
    } else {
      return value;
    }
  }
};

}  // namespace ToolModule
