/*
 * Runs a real HTTP server on a thread of its own and sends requests to it through HttpClient. The
 * echo handler returns what it received, mostly in headers, so a test can compare the reply with
 * what it asked for. Some tests block until the reply is there; the last one pumps Waits::Update,
 * which runs the callbacks. Other paths redirect or hang on purpose, to bring out cookies,
 * failures, timeouts and aborted calls.
 */
#include "engine/net/Http.h"

#include <httplib.h>

#include <thread>

#include "engine/task/Waits.h"

namespace engine {

namespace {

// Answers with what it was asked.
class HttpTest : public testing::Test {
 protected:
  HttpTest() {
    // The method and the headers go back as headers because a reply to HEAD carries no body.
    // "none" tells an absent header from an empty one.
    const auto echo = [](const httplib::Request& request, httplib::Response& reply) {
      reply.set_header("X-Method", request.method);
      reply.set_header("X-Type",
                       request.has_header("Content-Type") ? request.get_header_value("Content-Type") : "none");
      reply.set_header("X-Token", request.has_header("Authorization")
                                      ? "[" + request.get_header_value("Authorization") + "]"
                                      : "none");
      reply.set_header("X-Cookie", request.get_header_value("Cookie"));
      std::string content = request.body;
      for (const auto& [name, file] : request.files) {
        content += name + ":" + file.filename + ":" + file.content_type + ":" + file.content + ";";
      }
      reply.set_content(content, "text/plain");
    };
    // The library also answers HEAD through the handler for GET, so HEAD needs no entry.
    server_.Get("/echo", echo).Post("/echo", echo).Put("/echo", echo).Patch("/echo", echo).Delete("/echo", echo);
    server_.Get("/cookie", [](const httplib::Request&, httplib::Response& reply) {
      reply.set_header("Set-Cookie", "id=42; Path=/");
      reply.set_redirect("/echo");
    });
    server_.Get("/away",
                [](const httplib::Request&, httplib::Response& reply) { reply.set_redirect("ftp://127.0.0.1/"); });
    // Holds its request until the fixture ends, so a call to it can finish earlier only by
    // timeout, abort or being dropped.
    server_.Get("/slow", [this](const httplib::Request&, httplib::Response&) {
      while (!ending_) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    });
    // The server would wait for idle connections before it ends.
    server_.set_keep_alive_max_count(1);
    // Binding comes before the thread starts, so the port is known to Url and the system can pick
    // a free one.
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::yield();
  }
  ~HttpTest() override {
    // Must come before the join: a handler of /slow still in its loop would otherwise keep the
    // server thread from ending.
    ending_ = true;
    server_.stop();
    thread_.join();
  }
  std::string Url(const char* path) const { return "http://127.0.0.1:" + std::to_string(port_) + path; }
  HttpReply Get(HttpRequest request) { return client_.Start(std::move(request)).Wait(); }

  httplib::Server server_;
  int port_ = 0;
  std::thread thread_;
  std::atomic<bool> ending_ = false;
  HttpClient client_;
};

}  // namespace

TEST_F(HttpTest, SendsEveryMethodAsAsked) {
  for (const std::string method : {"GET", "HEAD", "POST", "PUT", "PATCH", "DELETE"}) {
    const HttpReply plain = Get({.method = method, .url = Url("/echo")});
    EXPECT_TRUE(plain.Ok()) << method << plain.error;
    EXPECT_EQ(plain.Header("x-method"), method);
    EXPECT_EQ(plain.Header("x-type"), "none");
    if (method == "GET" || method == "HEAD") continue;
    const HttpReply full =
        Get({.method = method, .url = Url("/echo"), .headers = {{"Authorization", "Bearer t"}}, .body = "äb"});
    EXPECT_EQ(full.Header("X-Method"), method);
    // The client adds no content type of its own to a body.
    EXPECT_EQ(full.Header("X-Type"), "none");
    EXPECT_EQ(full.Header("X-Token"), "[Bearer t]");
    EXPECT_EQ(full.body, "äb");
  }
  const HttpReply form = Get({.method = "POST",
                              .url = Url("/echo"),
                              .form = {{"path", "a/b", "text", ""}, {"data", "123", "image/png", "file.png"}}});
  // The parts arrive sorted by name, as the server keeps them in a map, so data precedes path
  // though it was sent second.
  EXPECT_EQ(form.body, "data:file.png:image/png:123;path::text:a/b;");
}

TEST_F(HttpTest, KeepsCookiesOfOneClient) {
  const HttpReply reply = Get({.url = Url("/cookie")});
  EXPECT_EQ(reply.Header("X-Cookie"), "id=42");
  // The redirect was followed with the new cookie, and the reply names the address where it ended.
  EXPECT_EQ(reply.url, Url("/echo"));
  EXPECT_EQ(client_.Cookies(Url("/")), (HttpHeaders{{"id", "42"}}));
  // Cookies belong to the host as written; localhost is another host even if it is the same
  // machine. A second client shares none of them.
  EXPECT_TRUE(client_.Cookies("http://localhost/").empty());
  EXPECT_TRUE(HttpClient().Cookies(Url("/")).empty());
}

TEST_F(HttpTest, TellsWhyItFailed) {
  const HttpReply missing = Get({.url = Url("/missing")});
  EXPECT_EQ(missing.status, 404);
  EXPECT_EQ(missing.error, "HTTP/1.1 404 Not Found");
  // A 404 still counts as an answer, though error is filled with the status line.
  EXPECT_EQ(missing.outcome, HttpReply::Outcome::Answered);
  EXPECT_EQ(Get({.url = Url("/slow"), .timeout = 0.05}).outcome, HttpReply::Outcome::TimedOut);
  EXPECT_EQ(Get({.url = Url("/away")}).outcome, HttpReply::Outcome::Failed);
  EXPECT_NE(Get({.url = "http://127.0.0.1:1/"}).error, "");
  // Plain HTTP is accepted for the local server above but not for another host, and the refusal
  // needs no connection.
  EXPECT_EQ(Get({.url = "http://example.org/"}).error, "refused without encryption: http://example.org/");
  EXPECT_EQ(Get({.url = "file:///etc/passwd"}).error, "not an absolute address: file:///etc/passwd");
  // A line break in the value would begin a second header, so the request is refused.
  EXPECT_EQ(Get({.url = Url("/echo"), .headers = {{"A", "b\r\nC: d"}}}).error, "not a header: A");
}

TEST_F(HttpTest, FinishesOnTheMainLoop) {
  std::string log;
  client_.Send({.url = Url("/echo")}, [&](const HttpReply& reply) { log += std::to_string(reply.status); });
  HttpCall slow = client_.Send({.url = Url("/slow")}, [&](const HttpReply& reply) { log += reply.error; });
  while (log.empty()) Waits::Update();
  EXPECT_EQ(log, "200");
  // An aborted call still gets its callback, with "aborted" as the error, once Update runs again.
  slow.Abort();
  ASSERT_TRUE(CallInFlight::WaitForAll(10));
  Waits::Update();
  EXPECT_EQ(log, "200aborted");
  {
    // The call is still running after 0.01 seconds. Leaving the block destroys the task and
    // thereby ends the call; otherwise the last wait would run out, as /slow does not answer
    // before the fixture ends.
    Task<HttpReply> dropped = client_.Send({.url = Url("/slow"), .timeout = 0});
    EXPECT_FALSE(CallInFlight::WaitForAll(0.01));
  }
  Waits::Update();
  EXPECT_TRUE(CallInFlight::WaitForAll(10));
}

}  // namespace engine
