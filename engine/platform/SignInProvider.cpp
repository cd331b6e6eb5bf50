/*
 * Keeps one provider for each service name in a map made at first use; Find hands out a bare
 * pointer and leaves the ownership here.
 */
#include "engine/platform/SignInProvider.h"

#include <map>

namespace engine {

namespace {

std::map<std::string, std::shared_ptr<SignInProvider>, std::less<>>& Offered() {
  static std::map<std::string, std::shared_ptr<SignInProvider>, std::less<>> offered;
  return offered;
}

}  // namespace

SignInProvider* SignInProvider::Find(std::string_view service) {
  const auto at = Offered().find(service);
  return at == Offered().end() ? nullptr : at->second.get();
}

void SignInProvider::Offer(std::string_view service, std::shared_ptr<SignInProvider> provider) {
  // A second offer for a service replaces the first, so pointers found before may dangle.
  Offered()[std::string(service)] = std::move(provider);
}

}  // namespace engine
