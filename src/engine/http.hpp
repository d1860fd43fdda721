#pragma once
// Requests over http and https. The frame loop drives them, any number at once; certificates are checked.
//
//   HttpRequest request({.url = address, .timeout = 5});
//   co_await request.Finished();
//   if (request.Ok()) Use(request.Text());
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/files.hpp"
#include "engine/task.hpp"

namespace engine {

struct HttpCall {
  std::string url;
  std::string method = "GET";
  std::string body;
  std::vector<std::string> headers;  // "Content-Type: application/json"
  double timeout = 0;                // seconds for all of it; 0: as long as something comes
  int silence = 60;                  // seconds without a byte after which it ends
  std::uint64_t most = 256 << 20;    // bytes of the answer's body; what goes on after them is given up
  std::string publicKey;  // which the server must have: "sha256//" and the hash of the key; none: any that is certified
  fs::path file;  // takes the answer's body; appears only when the body is whole
};

enum class HttpResult {
  Running,
  Success,
  ConnectionError,  // no answer, or half of one
  Silent,           // nothing came for too long
  ProtocolError,    // an answer with an error status
  DataError,        // an answer that is too long
  NotStored,        // an answer for which this device has no room, or no way to write it
};

class HttpRequest {
 public:
  explicit HttpRequest(HttpCall call);  // sends it
  HttpRequest(HttpRequest&&) noexcept = default;
  HttpRequest& operator=(HttpRequest&& other) noexcept {
    std::swap(transfer_, other.transfer_);
    return *this;
  }
  ~HttpRequest();  // a running one is aborted

  HttpResult Result() const;
  bool Done() const { return Result() != HttpResult::Running; }
  bool Ok() const { return Result() == HttpResult::Success; }
  int Status() const;                // 0 without an answer
  const std::string& Error() const;  // empty on success
  const std::string& Text() const;   // the body, when it went to no file; also that of an error status
  std::uint64_t Received() const;    // bytes of the body so far

  Until Finished() const;

 private:
  struct Transfer;
  friend struct HttpEngine;
  std::shared_ptr<Transfer> transfer_;
};

}  // namespace engine
