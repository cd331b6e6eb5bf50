/*
 * Tests the helpers that place, label and order things on the screen and in the world, and the web
 * client against a real HTTP server. The screen and world tests work on the shared scene and
 * screen size, so they set what they need first. WebTools runs httplib on a thread of its own: a
 * request goes from the client to the listen handler, through WebContext, and back as a response.
 * The client's tasks need frames to progress, so Finish() steps the main loop until they are done.
 */
#include <httplib.h>

#include <thread>

#include "engine/platform/Program.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"
#include "game/core/tools/CustomBundlesManager.h"
#include "game/core/tools/FontTool.h"
#include "game/core/tools/LanguageDropdownExtend.h"
#include "game/core/tools/LocalizeText.h"
#include "game/core/tools/RectTransformExtend.h"
#include "game/core/tools/StartupLanguageHelper.h"
#include "game/core/tools/WebApiClient.h"
#include "game/core/tools/WebContext.h"
#include "game/presentation/KDMKit.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/TowardsTheCamera.h"
#include "game/presentation/TransformExtend.h"
#include "game/presentation/WorldPicture.h"

namespace {

using engine::SceneObject;
using engine::Vec2;
using namespace ToolModule::Web;

TEST(ScreenTools, ElementsAtAnEdgeOnlyMoveInwards) {
  engine::Panels::SetScreen(1080, 2220);
  SceneObject* panel = SceneObject::Create("panel");
  panel->SetRect({.size = {1080, 2220}});
  SceneObject* element = SceneObject::Create("element", panel);
  // Puts the element at its designed position from one anchor point, applies margins of 40 and 60,
  // and returns where it ends up.
  const auto align = [&](Vec2 anchor, Vec2 designed) {
    element->SetRect({.anchorMin = anchor, .anchorMax = anchor, .position = designed});
    ToolModule::RectTransformExtend::AlignToSafeArea(*element, {40, 60});
    return element->RectPosition();
  };
  // At the left edge 10 is raised to the margin of 40, while 90 is far enough in and stays. The
  // vertical anchor is the middle, so 7 is left alone.
  EXPECT_EQ(align({0, 0.5f}, {10, 7}), Vec2(40, 7));
  EXPECT_EQ(align({0, 0.5f}, {90, 7}), Vec2(90, 7));
  // At the right and top edges inwards is negative: -10 becomes -40, and -100 is already beyond
  // -60.
  EXPECT_EQ(align({1, 1}, {-10, -100}), Vec2(-40, -100));
  EXPECT_EQ(align({0.5f, 0.5f}, {3, 4}), Vec2(3, 4));
  engine::Scene::Clear();
}

TEST(ScreenTools, TheScreensShapeHasANameOfItsOwn) {
  using KDMTool::DeviceInfo::DeviceDPIType;
  // In height over width these are about 2.17, 1.78, 1.8, 1.33 and 2.06.
  const std::tuple<int, int, DeviceDPIType> shapes[] = {{1080, 2340, DeviceDPIType::SuperNarrow},
                                                        {1080, 1920, DeviceDPIType::Normal},
                                                        {1000, 1800, DeviceDPIType::Normal},
                                                        {1536, 2048, DeviceDPIType::Wide},
                                                        {1080, 2220, DeviceDPIType::Narrow}};
  for (const auto& [width, height, shape] : shapes) {
    engine::Panels::SetScreen(width, height);
    EXPECT_EQ(KDMTool::DeviceInfo::CurrentDeviceDpi(), shape) << width << " x " << height;
  }
}

TEST(Letters, OutlinesFollowTheirSize) {
  using LocalizationModule::LocalizeText;
  // The size goes down to the ten below it, not to the nearest one: 39.9 gives 30 and 89 gives 80.
  const std::pair<float, const char*> sizes[] = {
      {39.9f, "Outline30"}, {40, "Outline40"}, {89, "Outline80"}, {90, "Outline90"}};
  for (const auto& [size, name] : sizes) {
    EXPECT_EQ(engine::EnumName(LocalizeText::ResolveArtVisualFontStyle(size)), name);
  }
}

TEST(Letters, OfTheDeviceFitItsLanguage) {
  // The result is a reordering: no font is dropped, and Odd.ttf goes to the end. The CJK font
  // leads even for German.
  const std::vector<std::string> installed = {"/f/arial.ttf", "/f/Hiragino.ttc", "/f/notosanscjk-bold.ttc",
                                              "/f/Odd.ttf"};
  EXPECT_THAT(ToolModule::FontTool::OrderFonts(installed, "Japanese"),
              testing::ElementsAre("/f/notosanscjk-bold.ttc", "/f/Hiragino.ttc", "/f/arial.ttf", "/f/Odd.ttf"));
  EXPECT_EQ(ToolModule::FontTool::OrderFonts(installed, "German").front(), "/f/notosanscjk-bold.ttc");
}

TEST(StartupLanguage, FollowsTheDevice) {
  LocalizationModule::StartupLanguageHelper::EnsureStartupLanguage();
  // zh-HK gets Simplified Chinese as zh-CN does, but en-US gets an empty text although en is
  // known, so a region does not simply fall back to its language.
  const std::pair<const char*, const char*> locales[] = {
      {"zh-CN", "Chinese (Simplified)"}, {"zh-HK", "Chinese (Simplified)"}, {"en", "English"}, {"en-US", ""}, {"", ""}};
  for (const auto& [locale, language] : locales) {
    EXPECT_EQ(LocalizationModule::StartupLanguageHelper::LanguageFor(locale), language) << locale;
  }
}

TEST(Letters, LanguagesAreOfferedInTheirOwn) {
  EXPECT_TRUE(engine::UiSources::Open(engine::Program::ShippedFolder()));
  LocalizationModule::StartupLanguageHelper::EnsureStartupLanguage();
  LocalizationModule::CustomBundlesManager::Instance().Init().Forget();
  engine::Panels::SetScreen(1080, 2220);
  SceneObject* box = engine::Layouts::Make("DropdownBox");
  // The layout's plain Dropdown makes way for the LanguageDropdownExtend added below.
  engine::Destroy(box->Get<engine::Dropdown>());
  std::vector<bool> states;
  auto* languages = box->Add<LocalizationModule::LanguageDropdownExtend>();
  languages->DropdownStateChanged.Add([&](bool open) { states.push_back(open); });
  languages->Open();
  std::vector<std::string> texts;
  // Fonts are told apart by address; the two expected show that the labels do not all share one.
  std::set<engine::Font*> fonts;
  for (engine::Label* label : box->AllBelow<engine::Label>()) {
    texts.push_back(label->GetText());
    fonts.insert(label->Style().font.get());
  }
  EXPECT_THAT(texts, testing::ElementsAre("English", "English", "简体中文"));
  EXPECT_EQ(fonts.size(), 2u);
  languages->Close();
  EXPECT_THAT(states, testing::ElementsAre(true, false));
  engine::Scene::Clear();
}

TEST(WorldTools, PlacesAndOrders) {
  SceneObject* root = SceneObject::Create("root");
  auto* camera = SceneObject::Create("Main Camera", SceneObject::Create("CameraRoot"))->Add<GameModule::SceneCamera>();
  camera->Object().SetEuler({60, 0, 0});
  auto* sign = SceneObject::Create("sign", root)->Add<KDMTool::TowardsTheCamera>();
  engine::MainLoop::SteppedFrame(0.01);
  engine::MainLoop::SteppedFrame(0.01);
  // Facing the camera means looking against its direction, so the two forward vectors are
  // opposite.
  EXPECT_EQ(sign->Object().Forward(), -camera->Object().Forward());
  // What the camera looks at is in the middle of the panels.
  EXPECT_EQ(KDMTool::KDMKit::WorldToGUIPosition(camera->Object().Forward() * 5), Vec2(0, 0));

  std::vector<GameModule::WorldPicture*> pictures;
  for (const char* name : {"a", "b"}) {
    SceneObject* child = SceneObject::Create(name, root);
    // Pictures are gathered parent first: a, its child, b, its child. SetOrder() has to number
    // them in this same order, 3 to 6, and returns 7, the next free number.
    for (SceneObject* each : {child, SceneObject::Create("below", child)}) {
      pictures.push_back(each->Add<GameModule::WorldPicture>());
    }
  }
  EXPECT_EQ(ToolModule::TransformExtend::SetOrder(*root, 3), 7);
  for (int i = 0; i < 4; ++i) EXPECT_EQ(pictures[i]->order, 3 + i);
  using ToolModule::TransformExtend::GetComponentInParents;
  // The search starts at the parent: the lower picture finds the one above it, and the upper one
  // does not find itself.
  EXPECT_EQ(GetComponentInParents<GameModule::WorldPicture>(pictures[1]->Object()), pictures[0]);
  EXPECT_FALSE(GetComponentInParents<GameModule::WorldPicture>(pictures[0]->Object()));
  engine::Scene::Clear();
}

// A developer's tool that listens on this computer: WebContext answers what the builders ask.
class WebTools : public testing::Test {
 protected:
  WebTools() {
    // One request per connection, so none is kept open between requests.
    server.set_keep_alive_max_count(1);
    const auto listen = [](const httplib::Request& request, httplib::Response& response) {
      WebContext::Listened http{.method = request.method, .url = request.target, .body = request.body};
      http.headers.assign(request.headers.begin(), request.headers.end());
      // Holds the response by reference, so the answer must be given before this handler returns.
      http.answer = [&](int status, const engine::HttpHeaders& headers, const std::string& body) {
        response.status = status;
        for (const auto& [name, value] : headers) response.set_header(name.c_str(), value);
        response.set_header("Last-Modified", "Sun, 06 Nov 1994 08:49:37 GMT");
        response.set_content(body, "text/plain");
      };
      WebContext context(std::move(http));
      if (context.path == "bad") {
        context.SendError(WebTool::ToJson(std::map<std::string, std::string>{{"error", context.data}}));
      } else if (context.path.starts_with("query")) {
        context.SendResponse(context.GetQuery("name") + context.GetQuery("none"));
      } else if (context.path == "list") {
        context.SendResponse(std::vector{1, 2, 3});
      } else if (request.is_multipart_form_data()) {
        const auto file = request.get_file_value("data");
        context.SendResponse(request.get_file_value("path").content + file.filename + file.content);
      } else {
        // Both are numbers and are added: id 37 and data 5 give 42.
        context.SendResponse(context.GetClientID() + context.GetInt());
      }
    };
    server.Get(".*", listen).Post(".*", listen);
    // The port is bound here, before the thread starts, because the address needs its number. The
    // wait below keeps a test from sending before the server listens.
    address = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1")) + "/";
    thread = std::thread([&] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  ~WebTools() override {
    // Stopping makes listen_after_bind() return; joining first would wait for ever.
    server.stop();
    thread.join();
  }

  // Runs a task to its end by stepping frames, then takes its result. The frames have no limit, so
  // a task that does not finish hangs the test.
  template <class T>
  static T Finish(engine::Task<T> task) {
    while (!task.Done()) engine::MainLoop::SteppedFrame(0.01);
    return task.Take();
  }

  httplib::Server server;
  std::string address;
  std::thread thread;
  WebApiClient& client = WebApiClient::Instance();
};

TEST_F(WebTools, TellTheServersOwnWords) {
  const WebResponse bad = Finish(client.SendPostRequest(address + "bad", "no such thing"));
  EXPECT_FALSE(bad.success);
  EXPECT_EQ(bad.status, 400);
  // The client takes the words out of the JSON object's error entry. The next success empties
  // last_error again.
  EXPECT_EQ(client.last_error, "no such thing");
  const WebResponse list = Finish(client.SendGetRequest(address + "list"));
  EXPECT_EQ(client.last_error, "");
  EXPECT_THAT(WebTool::JsonToArray<int>(list.data), testing::ElementsAre(1, 2, 3));
  EXPECT_THAT(WebTool::JsonToArray<int>("no list"), testing::IsEmpty());
  // Port 1 is expected to have no listener, so this is a failed connection and not an answer from
  // a server.
  EXPECT_NE(Finish(client.SendGetRequest("http://127.0.0.1:1/")).GetError(), "");
}

TEST_F(WebTools, SendAllKindsOfRequests) {
  // The handler answers with client id plus data. With GET the data 5 does not count, which leaves
  // the id 37. Raw data may have spaces around it, but with an empty content type the 7 is not
  // counted and the id 1 remains.
  const std::pair<engine::HttpRequest, const char*> requests[] = {
      {WebRequest::Create(address), "0"},
      {WebRequest::Create(address, "POST", "5", "37"), "42"},
      {WebRequest::Create(address, "GET", "5", "37"), "37"},
      {WebRequest::CreateRaw(address, "POST", "text/plain", " 7 ", {}), "7"},
      {WebRequest::CreateRaw(address, "POST", "", "7", "1"), "1"},
      {WebRequest::Create(address + "query?a=1&name=x%20y"), "x y"},
      {WebRequest::CreateImageUploadForm(address, "here/", "PNG", {}), "here/file.pngPNG"}};
  for (const auto& [request, answer] : requests) EXPECT_EQ(Finish(client.SendRequest(request)).data, answer);

  engine::HttpClient http;
  const HeadResponse head = WebRequest::GetHeadResponse(Finish(http.Send(WebRequest::CreateHeader(address + "list"))));
  // The list is sent as [1,2,3], which has 7 characters. httplib answers HEAD through the Get
  // handler, so the headers are the same as for a full request.
  EXPECT_EQ(head.size, 7);
  EXPECT_EQ(head.content_type, "text/plain");
  EXPECT_EQ(head.last_edit.Year(), 1994);
}

}  // namespace
