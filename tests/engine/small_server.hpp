/*
 * Answers tests over sockets on the loopback address and runs the frames that a request needs to
 * finish. The constructor listens before it starts the thread, so a request may follow at once.
 * The thread takes one connection at a time until the destructor wakes and joins it. Http builds
 * the answers, while RunUntil and Finish drive the engine's loop on the calling thread.
 */
#pragma once
// A web server in a thread of its own, as small as can be.
#include <arpa/inet.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/engine.hpp"
#include "engine/http.hpp"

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
    // The port was left at zero, so the system picked a free one, which is read back here.
    getsockname(listener_, reinterpret_cast<sockaddr*>(&at), &size);
    listen(listener_, 8);
    address_ = fmt::format("{}://127.0.0.1:{}", tls ? "https" : "http", ntohs(at.sin_port));
    thread_ = std::jthread([this] {
      for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0; close(client)) Serve(client);
    });
  }
  ~SmallServer() {
    // Makes the waiting accept fail, which ends the thread's loop. The descriptor is closed only
    // after the join, when the thread no longer uses it.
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
      // One send may take only a part of the answer. Without MSG_NOSIGNAL a client that has gone
      // would end the whole process with SIGPIPE.
      auto sent = send(client, left.data(), left.size(), MSG_NOSIGNAL);
      if (sent <= 0) break;
      left.remove_prefix(std::size_t(sent));
    }
  }
  void MakeCertificate() {  // signed by nobody that anyone trusts
    tls_ = SSL_CTX_new(TLS_server_method());
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Valid from a minute ago until an hour from now, so the date is no reason to refuse it.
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

// A claimed length above the true one makes the connection end before the body is whole.
inline std::string Http(int status, std::string body, std::size_t claimed = SIZE_MAX) {
  return fmt::format("HTTP/1.1 {} X\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}", status,
                     claimed == SIZE_MAX ? body.size() : claimed, body);
}
inline void RunUntil(std::function<bool()> over) {
  // Gives up without a word after 5000 rounds, at least five seconds, so callers must check the
  // outcome themselves.
  for (int i = 0; i < 5000 && !over(); ++i) {
    engine::Loop::Frame(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}
inline const engine::HttpRequest& Finish(const engine::HttpRequest& request) {
  RunUntil([&] { return request.Done(); });
  return request;
}
