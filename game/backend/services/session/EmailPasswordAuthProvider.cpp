/*
 * Links, unlinks and signs in with an email and password that the caller has handed over
 * beforehand. SetEmailAndPassword must come first, since the three requests read the stored pair
 * and take no arguments. The shared base turns the answers into results, using the texts below.
 */
#include "game/backend/services/session/EmailPasswordAuthProvider.h"

#include "game/backend/api/AccountMessages.h"
#include "game/backend/services/session/NakamaServer.h"

namespace Zandor::Nakama::AuthProviders {

using engine::Task;
using Utils::NakamaLog;

namespace {

constexpr NakamaAuthProvider::Texts kTexts = {
    "Succesfully linked with email/password!", "Failed To link with email/password. -> ", "Email unlinked",
    "Failed to unlink email/password.\n", "Failed to create session with email/password.\n"};

}  // namespace

EmailPasswordAuthProvider::EmailPasswordAuthProvider(Server::NakamaServer& server)
    : NakamaAuthProvider(server, kTexts) {}

void EmailPasswordAuthProvider::SetEmailAndPassword(std::string email, std::string password) {
  email_ = std::move(email);
  password_ = std::move(password);
}

// Fails without asking the server when either half of the pair is empty.
Task<LinkResult> EmailPasswordAuthProvider::Link() {
  if (email_.empty() || password_.empty()) {
    NakamaLog::LogError("Email and password wasn't set correctly! Email: " + email_);
    co_return LinkResult::Fail;
  }
  co_return co_await LinkBy(CurrentClient().LinkEmailAsync({email_, password_}));
}

// The server is sent the same pair as for linking, so it has to be set again after a restart
// before unlinking can work.
Task<bool> EmailPasswordAuthProvider::Unlink() {
  if (email_.empty() || password_.empty()) {
    NakamaLog::LogError("Email and password wasn't set correctly!");
    co_return false;
  }
  SetUnlinked();
  co_return co_await UnlinkBy(CurrentClient().UnlinkEmailAsync({email_, password_}));
}

// Signs in on a client of its own instead of the current one, and sends the pair as it stands.
Task<NakamaAuthProvider::Client> EmailPasswordAuthProvider::Authenticate() {
  const auto client = Nakama.NewClient();
  co_return co_await SignInBy(client,
                              client->AuthenticateEmailAsync({NakamaHttp::AccountEmail{email_, password_}, false}));
}

}  // namespace Zandor::Nakama::AuthProviders
