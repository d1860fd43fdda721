#include "engine/http.hpp"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/engine.hpp"

using namespace engine;

namespace {

// Gives each connection one answer, chosen by what was asked for.
class SmallServer {
 public:
  using Answer = std::function<std::string(const std::string& request)>;

  explicit SmallServer(Answer answer, bool tls = false) : answer_(std::move(answer)) {
    if (tls) MakeCertificate();
    listener_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in at{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof at;
    bind(listener_, reinterpret_cast<sockaddr*>(&at), size);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&at), &size);
    listen(listener_, 8);
    address_ = fmt::format("{}://127.0.0.1:{}", tls ? "https" : "http", ntohs(at.sin_port));
    thread_ = std::jthread([this] {
      for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0; close(client)) Serve(client);
    });
  }
  ~SmallServer() {
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    close(listener_);
    SSL_CTX_free(tls_);
  }
  std::string operator/(const std::string& path) const { return address_ + "/" + path; }

 private:
  void Serve(int client) {
    if (tls_) {
      SSL* ssl = SSL_new(tls_);
      SSL_set_fd(ssl, client);
      SSL_accept(ssl);
      return SSL_free(ssl);
    }
    std::string request(64 << 10, '\0');
    request.resize(std::size_t(std::max<ssize_t>(0, recv(client, request.data(), request.size(), 0))));
    auto answer = answer_(request);
    for (std::string_view left = answer; !left.empty();) {
      auto sent = send(client, left.data(), left.size(), MSG_NOSIGNAL);
      if (sent <= 0) break;
      left.remove_prefix(std::size_t(sent));
    }
  }
  void MakeCertificate() {  // signed by nobody that anyone trusts
    tls_ = SSL_CTX_new(TLS_server_method());
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX_use_certificate(tls_, certificate);
    SSL_CTX_use_PrivateKey(tls_, key);
    X509_free(certificate);
    EVP_PKEY_free(key);
  }

  Answer answer_;
  SSL_CTX* tls_ = nullptr;
  int listener_ = -1;
  std::string address_;
  std::jthread thread_;
};

std::string Http(int status, std::string body, std::size_t claimed = SIZE_MAX) {
  return fmt::format("HTTP/1.1 {} X\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}", status,
                     claimed == SIZE_MAX ? body.size() : claimed, body);
}
void RunUntil(std::function<bool()> over) {
  for (int i = 0; i < 5000 && !over(); ++i) {
    Loop::Frame(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}
const HttpRequest& Finish(const HttpRequest& request) {
  RunUntil([&] { return request.Done(); });
  return request;
}

}  // namespace

TEST(Http, SendsAndTellsHowItWent) {
  SmallServer server([](const std::string& request) {
    if (request.starts_with("POST /echo")) return Http(200, request);
    if (request.starts_with("GET /gone")) return Http(404, "no such thing");
    if (request.starts_with("GET /half")) return Http(200, "abc", 10);
    return std::string();
  });
  HttpRequest echo({.url = server / "echo", .method = "POST", .body = "{\"a\":1}", .headers = {"Content-Type: application/json"}});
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
    return request.starts_with("GET /whole") ? Http(200, body) : request.starts_with("GET /half") ? Http(200, body, 4'000'000) : Http(404, "no");
  });
  HttpRequest whole({.url = server / "whole", .file = folder / "a/whole"});
  EXPECT_TRUE(Finish(whole).Ok());
  EXPECT_EQ(whole.Received(), body.size());
  EXPECT_EQ(ReadFile(folder / "a/whole"), body);
  Finish(HttpRequest({.url = server / "half", .file = folder / "half"}));
  Finish(HttpRequest({.url = server / "gone", .file = folder / "gone"}));
  {
    HttpRequest dropped({.url = server / "half", .file = folder / "dropped"});
    RunUntil([&] { return dropped.Received() > 0; });
  }
  EXPECT_EQ(Finish(HttpRequest({.url = server / "whole", .file = folder / "a/whole/below"})).Result(), HttpResult::DataError);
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
  bool went = true;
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
  SmallServer server({}, true);
  HttpRequest request({.url = server / ""});
  EXPECT_EQ(Finish(request).Result(), HttpResult::ConnectionError);
  EXPECT_NE(request.Error().find("SSL"), std::string::npos) << request.Error();
}
