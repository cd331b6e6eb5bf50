#include "server/HttpFront.h"

#include <httplib.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include <charconv>
#include <cstring>
#include <filesystem>
#include <thread>

#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/base/SocketFile.h"
#include "engine/json/JsonValue.h"

namespace server {
namespace {

// A player's records and the feedback report are far smaller.
constexpr std::size_t kLongestBody = 64u << 20;
constexpr std::size_t kLongestAddress = 1024;
constexpr const char* kTooLong = "The request is too long";
constexpr int kIdleMilliseconds = 5000, kStalledSeconds = 15;

std::string HttpDate(std::int64_t now) {
  return engine::DateTime::FromUnix(static_cast<double>(now)).ToString("ddd, dd MMM yyyy HH:mm:ss 'GMT'");
}

// An accepted socket, closed at the end.
class Connection : public httplib::Stream {
 public:
  explicit Connection(socket_t socket) : socket_(socket) {
    const timeval limit{kStalledSeconds, 0};
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
    setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &limit, sizeof limit);
  }
  ~Connection() override { ::close(socket_); }

  // The next request has already been read in part.
  bool HasMore() const { return begin_ < end_; }

  bool is_readable() const override { return true; }
  bool is_writable() const override { return true; }
  ssize_t read(char* into, size_t size) override {
    if (begin_ == end_) {
      const ssize_t got = recv(socket_, buffer_, sizeof buffer_, 0);
      if (got <= 0) return got;
      begin_ = 0;
      end_ = static_cast<size_t>(got);
    }
    size = std::min(size, end_ - begin_);
    std::copy_n(buffer_ + begin_, size, into);
    begin_ += size;
    return static_cast<ssize_t>(size);
  }
  ssize_t write(const char* data, size_t size) override { return send(socket_, data, size, MSG_NOSIGNAL); }
  void get_remote_ip_and_port(std::string&, int&) const override {}
  void get_local_ip_and_port(std::string&, int&) const override {}
  socket_t socket() const override { return socket_; }

 private:
  const socket_t socket_;
  char buffer_[16384];
  size_t begin_ = 0, end_ = 0;
};

void Send(const HttpReply& reply, httplib::Response& response) {
  response.status = reply.status;
  response.set_content(reply.json, "application/json");
}

// Set by whoever leaves a part of the request unread: the next one can't be told from it, so the connection ends.
thread_local bool unread = false;

void RefuseUnread(int status, const char* message, httplib::Response& response) {
  Send(Refuse(status, 3, message), response);
  response.set_header("Connection", "close");
  unread = true;
}

std::size_t AnnouncedBody(const httplib::Request& request) {
  const std::string text = request.get_header_value("Content-Length");
  std::size_t size = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), size);
  return error == std::errc::result_out_of_range ? std::string::npos : size;
}

HttpRequest Translate(const httplib::Request& request) {
  HttpRequest result;
  result.method = request.method;
  result.authorization = request.get_header_value("Authorization");
  result.token = request.get_header_value("x-token");
  result.query.insert(request.params.begin(), request.params.end());
  // Request::path is already unescaped, so that an escaped slash can no longer be told from a plain one.
  std::string_view path = request.target;
  path = path.substr(0, path.find('?'));
  while (!path.empty()) {
    path.remove_prefix(1);
    const std::string_view piece = path.substr(0, path.find('/'));
    result.path.push_back(engine::UnescapeUri(piece));
    path.remove_prefix(piece.size());
  }
  return result;
}

// Gives the listening socket, or -1 and the error. Nobody can connect before the file is closed to others.
socket_t Listen(const std::string& file) {
  const std::string way = engine::ShortWayTo(file);
  sockaddr_un address{AF_UNIX, ""};
  way.copy(address.sun_path, sizeof address.sun_path - 1);
  unlink(file.c_str());
  const int socket = ::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
  // Room for the thirteen records that a start writes at once.
  if (bind(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) || chmod(way.c_str(), 0600) ||
      listen(socket, 128)) {
    const int error = errno;
    ::close(socket);
    errno = error;
    return -1;
  }
  return socket;
}

}  // namespace

HttpReply Refuse(int status, int code, const std::string& message) {
  const engine::JsonValue json(engine::JsonValue::Object{{"code", code}, {"message", message}, {"error", message}});
  return {status, json.Write()};
}

struct HttpFront::Listener : httplib::Server {
  Listener(Answer answerer, std::function<std::int64_t()> now, const std::string& socketFile)
      : answer(std::move(answerer)), file(socketFile) {
    // Each open connection keeps a thread.
    new_task_queue = [] { return new httplib::ThreadPool(48); };
    set_payload_max_length(kLongestBody);

    set_pre_routing_handler([now](const httplib::Request& request, httplib::Response& response) {
      response.set_header("Date", HttpDate(now()));
      if (request.target.size() > kLongestAddress) {
        RefuseUnread(414, "The address is too long", response);
      } else if (AnnouncedBody(request) > kLongestBody) {
        RefuseUnread(413, kTooLong, response);
      } else {
        return HandlerResponse::Unhandled;
      }
      return HandlerResponse::Handled;
    });
    set_error_handler([](const httplib::Request&, httplib::Response& response) {
      if (response.body.empty()) Send(Refuse(response.status, 3, "The request cannot be answered"), response);
    });

    Get(".*", [this](const httplib::Request& request, httplib::Response& response) { Run(request, response, {}); });
    // Reading the body by hand avoids the library's low limit for bodies that are marked as forms.
    const HandlerWithContentReader withBody = [this](const httplib::Request& request, httplib::Response& response,
                                                     const httplib::ContentReader& read) {
      std::string body;
      // Sent in chunks or packed, it does not tell its size before.
      bool tooLong = false;
      const bool whole = read([&](const char* data, std::size_t size) {
        tooLong = size > kLongestBody - body.size();
        if (!tooLong) body.append(data, size);
        return !tooLong;
      });
      if (whole) return Run(request, response, std::move(body));
      RefuseUnread(tooLong ? 413 : 400, tooLong ? kTooLong : "The body cannot be read", response);
    };
    Post(".*", withBody);
    Put(".*", withBody);
    Delete(".*", withBody);

    svr_sock_ = Listen(file);
    if (svr_sock_ < 0) {
      // Nobody but its owner can enter a folder that is made in this way.
      standIn = std::filesystem::temp_directory_path() / "brackenfall-XXXXXX";
      if (mkdtemp(standIn.data())) svr_sock_ = Listen(file = standIn + "/server.socket");
      if (svr_sock_ < 0) throw std::runtime_error(socketFile + ": " + std::strerror(errno));
    }
    thread = std::thread([this] {
      listen_after_bind();
      ended = true;
    });
  }

  ~Listener() override {
    // Before the loop runs, stop would be overlooked.
    while (!is_running() && !ended) std::this_thread::yield();
    stop();
    eventfd_write(ending, 1);
    thread.join();
    ::close(ending);
    unlink(file.c_str());
    if (!standIn.empty()) rmdir(standIn.c_str());
  }

  // In place of the library's own way, in which the end of the server waits for every idle connection.
  bool process_and_close_socket(socket_t socket) override {
    Connection connection(socket);
    for (;;) {
      pollfd waits[] = {{socket, POLLIN, 0}, {ending, POLLIN, 0}};
      if (!connection.HasMore() && (poll(waits, 2, kIdleMilliseconds) <= 0 || !waits[0].revents)) return true;
      bool closed = false;
      unread = false;
      if (!process_request(connection, false, closed, nullptr) || closed || unread) return true;
    }
  }

  void Run(const httplib::Request& request, httplib::Response& response, std::string body) {
    try {
      HttpRequest translated = Translate(request);
      translated.body = std::move(body);
      Send(answer(translated), response);
    } catch (const std::exception& error) {
      engine::Log::Error(std::string("A request failed: ") + error.what(), request.path);
      Send(Refuse(500, 13, "The server could not do this"), response);
    }
  }

  Answer answer;
  // The second is the folder that was made for the first, if any.
  std::string file, standIn;
  // Readable from the moment when the server is to end.
  int ending = eventfd(0, EFD_CLOEXEC);
  // The loop is over, by itself if the socket has failed.
  std::atomic<bool> ended = false;
  std::thread thread;
};

HttpFront::HttpFront(Answer answer, std::function<std::int64_t()> now, const std::string& socketFile)
    : listener_(std::make_unique<Listener>(std::move(answer), std::move(now), socketFile)) {}
HttpFront::~HttpFront() = default;

const std::string& HttpFront::SocketFile() const {
  return listener_->file;
}

}  // namespace server
