/*
 * Sends requests to a small local server and checks their results, texts and files. Finish and
 * RunUntil run the frames in which a request makes its way to an end. The servers fail on purpose:
 * they cut answers short, stay silent, come too late or show a certificate that nobody vouches
 * for.
 */
#include "engine/http.hpp"

#include <gtest/gtest.h>

#include "small_server.hpp"

using namespace engine;

TEST(Http, SendsAndTellsHowItWent) {
  SmallServer server([](const std::string& request) {
    if (request.starts_with("POST /echo")) return Http(200, request);
    if (request.starts_with("GET /gone")) return Http(404, "no such thing");
    // Promises ten bytes and closes after three, which must count as a broken connection.
    if (request.starts_with("GET /half")) return Http(200, "abc", 10);
    // An empty answer closes the connection without a single byte.
    return std::string();
  });
  HttpRequest echo(
      {.url = server / "echo", .method = "POST", .body = "{\"a\":1}", .headers = {"Content-Type: application/json"}});
  HttpRequest gone({.url = server / "gone"}), half({.url = server / "half"}), silent({.url = server / "silent"});
  EXPECT_EQ(echo.Result(), HttpResult::Running);
  EXPECT_TRUE(Finish(echo).Ok());
  EXPECT_NE(echo.Text().find("Content-Type: application/json\r\n"), std::string::npos);
  EXPECT_TRUE(echo.Text().ends_with("{\"a\":1}"));
  EXPECT_EQ(Finish(gone).Result(), HttpResult::ProtocolError);
  EXPECT_EQ(gone.Status(), 404);
  EXPECT_EQ(gone.Text(), "no such thing");
  EXPECT_EQ(Finish(half).Result(), HttpResult::ConnectionError);
  EXPECT_EQ(half.Received(), 3u);
  EXPECT_EQ(Finish(silent).Result(), HttpResult::ConnectionError);
  EXPECT_FALSE(silent.Error().empty());
  EXPECT_EQ(Finish(HttpRequest({.url = "file:///etc/hostname"})).Result(), HttpResult::ConnectionError);
}

TEST(Http, LeavesOnlyWholeFiles) {
  auto folder = fs::temp_directory_path() / Random::NewGuid();
  std::string body(3'000'000, 'x');
  SmallServer server([&](const std::string& request) {
    return request.starts_with("GET /whole")  ? Http(200, body)
           : request.starts_with("GET /half") ? Http(200, body, 4'000'000)
                                              : Http(404, "no");
  });
  HttpRequest whole({.url = server / "whole", .file = folder / "a/whole"});
  EXPECT_TRUE(Finish(whole).Ok());
  EXPECT_EQ(whole.Received(), body.size());
  EXPECT_EQ(ReadFile(folder / "a/whole"), body);
  Finish(HttpRequest({.url = server / "half", .file = folder / "half"}));
  Finish(HttpRequest({.url = server / "gone", .file = folder / "gone"}));
  {
    // Destroyed in the middle of its download, once the first bytes are in; its unfinished file
    // must go with it.
    HttpRequest dropped({.url = server / "half", .file = folder / "dropped"});
    RunUntil([&] { return dropped.Received() > 0; });
  }
  // Here a/whole is a file already, so it cannot serve as a folder.
  EXPECT_EQ(Finish(HttpRequest({.url = server / "whole", .file = folder / "a/whole/below"})).Result(),
            HttpResult::NotStored);
  std::vector<std::string> left;
  for (auto& file : fs::recursive_directory_iterator(folder)) left.push_back(file.path().filename());
  EXPECT_EQ(left, (std::vector<std::string>{"a", "whole"}));
  fs::remove_all(folder);
}

TEST(Http, EndsAfterItsTime) {
  SmallServer server([](auto&) {
    std::this_thread::sleep_for(std::chrono::milliseconds(400));
    return Http(200, "late");
  });
  // Starts as true, so that false proves both that the coroutine went on and that the request
  // failed.
  bool went = true;
  // The lambda holds the captures and must outlive the coroutine, hence a name of its own.
  auto ask = [&]() -> Task<> {
    HttpRequest request({.url = server / "", .timeout = 0.1});
    co_await request.Finished();
    went = request.Ok();
  };
  Start(ask());
  RunUntil([&] { return !went; });
  EXPECT_FALSE(went);
}

TEST(Http, RefusesUnknownCertificates) {
  // The answer may be empty, as the server only shakes hands over TLS and never calls it.
  SmallServer server({}, true);
  HttpRequest request({.url = server / ""});
  EXPECT_EQ(Finish(request).Result(), HttpResult::ConnectionError);
  EXPECT_NE(request.Error().find("SSL"), std::string::npos) << request.Error();
}
