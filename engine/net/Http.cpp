#include "engine/net/Http.h"

#include <curl/curl.h>

#include <atomic>
#include <cassert>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

#include "engine/base/SocketFile.h"
#include "engine/base/Text.h"
#include "engine/task/Waits.h"

namespace engine {

struct HttpCall::State {
  HttpRequest request;
  std::shared_ptr<HttpClient::Store> store;
  HttpReply reply;
  std::atomic<bool> finished = false, aborted = false;
  std::mutex mutex;
  std::condition_variable changed;
  std::optional<CallInFlight> inFlight;
  // Where the server listens, when the host's name leads to a file.
  std::string socketFile;

  // What the worker thread holds while the exchange runs.
  CURL* easy = nullptr;
  curl_slist* headers = nullptr;
  curl_mime* form = nullptr;
  char error[CURL_ERROR_SIZE] = "";

  void Finish() {
    {
      const std::lock_guard lock(mutex);
      finished = true;
    }
    changed.notify_all();
    inFlight.reset();
  }
};

struct HttpClient::Store {
  Store() : share(curl_share_init()) {
    curl_share_setopt(
        share, CURLSHOPT_LOCKFUNC,
        +[](CURL*, curl_lock_data, curl_lock_access, void* self) { static_cast<Store*>(self)->mutex.lock(); });
    curl_share_setopt(
        share, CURLSHOPT_UNLOCKFUNC,
        +[](CURL*, curl_lock_data, void* self) { static_cast<Store*>(self)->mutex.unlock(); });
    curl_share_setopt(share, CURLSHOPT_USERDATA, this);
    curl_share_setopt(share, CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
  }
  Store(const Store&) = delete;
  ~Store() { curl_share_cleanup(share); }

  CURLSH* share;
  std::recursive_mutex mutex;
};

namespace {

using State = HttpCall::State;

bool IsLocal(std::string_view address) {
  return address == "localhost" || address.starts_with("127.") || address == "::1" || address == "[::1]";
}

// Host and scheme of an absolute address, in lower case; empty when it is none.
struct Address {
  explicit Address(const std::string& url) {
    CURLU* parser = curl_url();
    if (curl_url_set(parser, CURLUPART_URL, url.c_str(), 0) == CURLUE_OK) {
      scheme = Lower(Get(parser, CURLUPART_SCHEME));
      host = Lower(Get(parser, CURLUPART_HOST));
      path = Get(parser, CURLUPART_PATH);
    }
    curl_url_cleanup(parser);
  }
  std::string scheme, host, path;

 private:
  static std::string Get(CURLU* parser, CURLUPart part) {
    char* text = nullptr;
    curl_url_get(parser, part, &text, 0);
    std::string result(text ? text : "");
    curl_free(text);
    return result;
  }
};

// The socket files that hosts lead to.
class SocketFiles {
 public:
  static SocketFiles& The() {
    static SocketFiles files;
    return files;
  }
  void Set(const std::string& host, std::string file) {
    const std::lock_guard lock(mutex_);
    files_[Lower(host)] = std::move(file);
  }
  // Empty for all other hosts.
  std::string Find(const std::string& host) const {
    const std::lock_guard lock(mutex_);
    const auto found = files_.find(host);
    return found == files_.end() ? std::string() : found->second;
  }

 private:
  mutable std::mutex mutex_;
  std::map<std::string, std::string> files_;
};

bool HasLineBreak(std::string_view text) {
  return text.find_first_of(std::string_view("\r\n\0", 3)) != std::string_view::npos;
}

// Finds the way to the server. Gives why the request must not be sent; empty when it may.
std::string Objection(State& state) {
  const HttpRequest& request = state.request;
  const Address address(request.url);
  if (address.host.empty()) return "not an absolute address: " + request.url;
  state.socketFile = SocketFiles::The().Find(address.host);
  const bool local = IsLocal(address.host) || !state.socketFile.empty();
  if (address.scheme != "https" && !(address.scheme == "http" && local)) {
    return "refused without encryption: " + request.url;
  }
  for (const auto& [name, value] : request.headers) {
    if (name.empty() || name.find(':') != std::string::npos || HasLineBreak(name) || HasLineBreak(value)) {
      return "not a header: " + name;
    }
  }
  return {};
}

std::size_t TakeBody(char* data, std::size_t size, std::size_t count, void* state) {
  static_cast<State*>(state)->reply.body.append(data, size * count);
  return size * count;
}

std::size_t TakeHeader(char* data, std::size_t size, std::size_t count, void* state) {
  HttpReply& reply = static_cast<State*>(state)->reply;
  const std::string_view line(data, size * count);
  const std::size_t colon = line.find(':');
  // Every answer of a chain of redirections begins with its status line.
  if (line.starts_with("HTTP/")) {
    reply.headers.clear();
    reply.error = Trim(line);
  } else if (colon != std::string_view::npos) {
    reply.headers.emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
  }
  return line.size();
}

// The last word on plain HTTP: redirections and names pass here with the address they really lead to.
int CheckConnection(void* state, char* address, char*, int, int) {
  char* scheme = nullptr;
  curl_easy_getinfo(static_cast<State*>(state)->easy, CURLINFO_SCHEME, &scheme);
  const bool safe = IsLocal(address) || (scheme && EqualIgnoringCase(scheme, "https"));
  return safe ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

void AddHeader(State& state, const std::string& line) {
  state.headers = curl_slist_append(state.headers, line.c_str());
}

void Prepare(State& state) {
  const HttpRequest& request = state.request;
  CURL* easy = state.easy = curl_easy_init();
  curl_easy_setopt(easy, CURLOPT_PRIVATE, &state);
  curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  if (state.socketFile.empty()) {
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(easy, CURLOPT_PREREQFUNCTION, CheckConnection);
    curl_easy_setopt(easy, CURLOPT_PREREQDATA, &state);
  } else {
    // Redirections would lead other hosts' requests to it too.
    curl_easy_setopt(easy, CURLOPT_UNIX_SOCKET_PATH, state.socketFile.c_str());
  }
  if (request.url.starts_with("http:")) curl_easy_setopt(easy, CURLOPT_PROXY, "");
  curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, state.error);
  curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000));
  curl_easy_setopt(easy, CURLOPT_SHARE, state.store->share);
  curl_easy_setopt(easy, CURLOPT_COOKIEFILE, "");
  curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, TakeBody);
  curl_easy_setopt(easy, CURLOPT_WRITEDATA, &state);
  curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, TakeHeader);
  curl_easy_setopt(easy, CURLOPT_HEADERDATA, &state);

  if (!request.form.empty()) {
    state.form = curl_mime_init(easy);
    for (const HttpPart& part : request.form) {
      curl_mimepart* added = curl_mime_addpart(state.form);
      curl_mime_name(added, part.name.c_str());
      curl_mime_data(added, part.content.data(), part.content.size());
      if (!part.type.empty()) curl_mime_type(added, part.type.c_str());
      if (!part.fileName.empty()) curl_mime_filename(added, part.fileName.c_str());
    }
    curl_easy_setopt(easy, CURLOPT_MIMEPOST, state.form);
  } else if (request.body || request.method == "POST" || request.method == "PUT" || request.method == "PATCH") {
    const std::string_view body = request.body ? std::string_view(*request.body) : std::string_view("");
    curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
    curl_easy_setopt(easy, CURLOPT_POSTFIELDS, body.data());
  }
  if (request.method == "HEAD") {
    curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
  } else if (request.method != (request.form.empty() && !request.body ? "GET" : "POST")) {
    curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }

  bool typed = !request.form.empty();
  for (const auto& [name, value] : request.headers) {
    typed |= EqualIgnoringCase(name, "Content-Type");
    // A header with nothing behind the colon would be taken out instead of sent.
    AddHeader(state, value.empty() ? name + ";" : name + ": " + value);
  }
  if (!typed) AddHeader(state, "Content-Type:");
  AddHeader(state, "Expect:");
  curl_easy_setopt(easy, CURLOPT_HTTPHEADER, state.headers);
}

// Reads the outcome and lets go of all that belonged to the exchange.
void Conclude(State& state, CURLcode code) {
  HttpReply& reply = state.reply;
  if (state.easy) {
    long status = 0;
    char* url = nullptr;
    curl_easy_getinfo(state.easy, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(state.easy, CURLINFO_EFFECTIVE_URL, &url);
    reply.status = status;
    reply.url = url ? url : state.request.url;
    curl_easy_cleanup(state.easy);
    curl_slist_free_all(state.headers);
    curl_mime_free(state.form);
    state.easy = nullptr;
  }
  reply.outcome = state.aborted                      ? HttpReply::Outcome::Aborted
                  : code == CURLE_OK                 ? HttpReply::Outcome::Answered
                  : code == CURLE_OPERATION_TIMEDOUT ? HttpReply::Outcome::TimedOut
                                                     : HttpReply::Outcome::Failed;
  // Of an answered exchange the status line is the error, if it tells of one.
  if (reply.Ok()) {
    reply.error.clear();
  } else if (state.aborted) {
    reply.error = "aborted";
  } else if (code != CURLE_OK) {
    reply.error = state.error[0] ? state.error : curl_easy_strerror(code);
  }
  state.Finish();
}

// The thread on which all exchanges run.
class Exchanges {
 public:
  static Exchanges& The() {
    static Exchanges exchanges;
    return exchanges;
  }

  void Add(std::shared_ptr<State> state) {
    {
      const std::lock_guard lock(mutex_);
      added_.push_back(std::move(state));
    }
    Wake();
  }
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  // Made after the libraries below it, so it ends before they do.
  Exchanges() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    thread_ = std::thread([this] { Run(); });
  }
  ~Exchanges() {
    ending_ = true;
    Wake();
    thread_.join();
    curl_multi_cleanup(multi_);
  }

  void Run() {
    while (!ending_) {
      {
        const std::lock_guard lock(mutex_);
        for (std::shared_ptr<State>& state : std::exchange(added_, {})) Begin(std::move(state));
      }
      int count = 0;
      curl_multi_perform(multi_, &count);
      while (const CURLMsg* message = curl_multi_info_read(multi_, &count)) {
        if (message->msg != CURLMSG_DONE) continue;
        State* state = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &state);
        End(state, message->data.result);
      }
      for (std::size_t i = running_.size(); i-- > 0;) {
        if (running_[i]->aborted) End(running_[i].get(), CURLE_ABORTED_BY_CALLBACK);
      }
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
    const std::lock_guard lock(mutex_);
    running_.insert(running_.end(), added_.begin(), added_.end());
    for (const std::shared_ptr<State>& state : running_) {
      state->aborted = true;
      if (state->easy) curl_multi_remove_handle(multi_, state->easy);
      Conclude(*state, CURLE_ABORTED_BY_CALLBACK);
    }
    running_.clear();
  }
  void Begin(std::shared_ptr<State> state) {
    Prepare(*state);
    curl_multi_add_handle(multi_, state->easy);
    running_.push_back(std::move(state));
  }
  void End(State* state, CURLcode code) {
    const auto at = std::find_if(running_.begin(), running_.end(), [&](const auto& one) { return one.get() == state; });
    const std::shared_ptr<State> kept = std::move(*at);
    running_.erase(at);
    curl_multi_remove_handle(multi_, state->easy);
    Conclude(*state, code);
  }

  CURLM* multi_ = nullptr;
  std::vector<std::shared_ptr<State>> running_, added_;
  std::mutex mutex_;
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};

Task<> Deliver(HttpCall call, std::function<void(const HttpReply&)> finished) {
  co_await Until([call] { return call.Finished(); });
  finished(call.Reply());
}

}  // namespace

std::string_view HttpReply::Header(std::string_view name) const {
  for (const auto& [header, value] : headers) {
    if (EqualIgnoringCase(header, name)) return value;
  }
  return {};
}

bool HttpCall::Finished() const {
  return state_->finished;
}

const HttpReply& HttpCall::Reply() const {
  assert(Finished());
  return state_->reply;
}

void HttpCall::Abort() {
  state_->aborted = true;
  Exchanges::The().Wake();
}

const HttpReply& HttpCall::Wait() const {
  std::unique_lock lock(state_->mutex);
  state_->changed.wait(lock, [this] { return state_->finished.load(); });
  return state_->reply;
}

HttpClient::HttpClient() {
  Exchanges::The();
  store_ = std::make_shared<Store>();
}

HttpCall HttpClient::Start(HttpRequest request) {
  HttpCall call;
  call.state_ = std::make_shared<HttpCall::State>();
  call.state_->request = std::move(request);
  call.state_->reply.url = call.state_->request.url;
  call.state_->store = store_;
  if (std::string objection = Objection(*call.state_); !objection.empty()) {
    call.state_->reply.error = std::move(objection);
    call.state_->finished = true;
    return call;
  }
  call.state_->inFlight.emplace();
  Exchanges::The().Add(call.state_);
  return call;
}

Task<HttpReply> HttpClient::Send(HttpRequest request) {
  struct Guard {
    HttpCall call;
    ~Guard() {
      if (!call.Finished()) call.Abort();
    }
  };
  const Guard guard{Start(std::move(request))};
  co_await Until([&guard] { return guard.call.Finished(); });
  co_return guard.call.Reply();
}

HttpCall HttpClient::Send(HttpRequest request, std::function<void(const HttpReply&)> finished) {
  HttpCall call = Start(std::move(request));
  Deliver(call, std::move(finished)).Forget();
  return call;
}

void HttpClient::LeadTo(const std::string& host, const std::string& socketFile) {
  SocketFiles::The().Set(host, ShortWayTo(socketFile));
}

HttpHeaders HttpClient::Cookies(std::string_view url) const {
  const Address address{std::string(url)};
  CURL* easy = curl_easy_init();
  curl_easy_setopt(easy, CURLOPT_SHARE, store_->share);
  curl_slist* lines = nullptr;
  curl_easy_getinfo(easy, CURLINFO_COOKIELIST, &lines);
  HttpHeaders cookies;
  for (const curl_slist* line = lines; line; line = line->next) {
    // Domain, whether hosts below it count, path, whether it needs encryption, end, name, value.
    std::string_view text = line->data;
    if (text.starts_with("#HttpOnly_")) text.remove_prefix(10);
    const std::vector<std::string_view> parts = Split(text, '\t');
    if (parts.size() < 7) continue;
    const std::string domain = Lower(parts[0].substr(parts[0].starts_with('.') ? 1 : 0));
    const bool below = parts[1] == "TRUE" && address.host.ends_with("." + domain);
    const bool safe = parts[3] != "TRUE" || address.scheme == "https" || IsLocal(address.host);
    if ((address.host == domain || below) && safe && address.path.starts_with(parts[2])) {
      cookies.emplace_back(parts[5], parts[6]);
    }
  }
  curl_slist_free_all(lines);
  curl_easy_cleanup(easy);
  return cookies;
}

}  // namespace engine
