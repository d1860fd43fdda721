#include "engine/http.hpp"

#include <curl/curl.h>

#include <chrono>
#include <cstdio>

#include "engine/log.hpp"
#include "engine/loop.hpp"

namespace engine {

namespace {
constexpr auto FrameShare = std::chrono::milliseconds(3);  // of receiving, while data keeps coming
constexpr long ConnectSeconds = 10;

bool OnThisMachine(const std::string& url) {
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
  char* name = nullptr;
  if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) || curl_url_get(parts.get(), CURLUPART_HOST, &name, 0))
    return false;
  std::string host(name);
  curl_free(name);
  return host == "localhost" || host == "[::1]" || host.starts_with("127.");
}
}  // namespace

struct HttpRequest::Transfer {
  HttpCall call;
  HttpResult result = HttpResult::Running;
  long status = 0;
  std::string error, text;
  std::uint64_t received = 0;
  CURL* curl = nullptr;
  curl_slist* headers = nullptr;
  std::FILE* file = nullptr;
  fs::path beside;

  ~Transfer() { Close(false); }

  void Close(bool keepFile) {
    if (curl) curl_easy_cleanup(std::exchange(curl, nullptr));
    curl_slist_free_all(std::exchange(headers, nullptr));
    if (!file) return;
    bool written = std::fclose(std::exchange(file, nullptr)) == 0;
    std::error_code failure;
    if (keepFile && written) fs::rename(beside, call.file, failure);
    if (keepFile && written && !failure) return;
    fs::remove(beside, failure);
    if (keepFile) Fail(HttpResult::NotStored, call.file.string() + " cannot be written");
  }
  void Fail(HttpResult why, std::string what) {
    result = why;
    error = std::move(what);
  }

  bool OpenFile() {
    std::error_code failure;
    if (call.file.has_parent_path()) fs::create_directories(call.file.parent_path(), failure);
    beside = call.file;
    beside += ".part";
    fs::remove(beside, failure);
    file = std::fopen(beside.c_str(), "wbxe");  // never through a link that lies there
    return file;
  }
  bool Store(const char* data, std::size_t size) {
    received += size;
    if (received > call.most) return false;
    if (file) return std::fwrite(data, 1, size, file) == size;
    text.append(data, size);
    return true;
  }
};

struct HttpEngine {
  using Transfer = HttpRequest::Transfer;

  HttpEngine() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
    Loop::Add(Loop::Phase::Messages, [this] { Pump(); });
  }
  static HttpEngine& The() {
    static auto& engine = *new HttpEngine;
    return engine;
  }

  void Send(Transfer& transfer) {
    auto& call = transfer.call;
    if (!call.file.empty() && !transfer.OpenFile())
      return transfer.Fail(HttpResult::NotStored, call.file.string() + " cannot be written");
    CURL* curl = transfer.curl = curl_easy_init();
    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, call.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_BUFFERSIZE, 64L << 10);
    set(CURLOPT_PRIVATE, &transfer);
    set(CURLOPT_WRITEDATA, &transfer);
    set(
        CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t one, std::size_t count, void* to) -> std::size_t {
          The().busy = true;
          return static_cast<Transfer*>(to)->Store(data, one * count) ? one * count : 0;
        });
    if (!call.publicKey.empty()) set(CURLOPT_PINNEDPUBLICKEY, call.publicKey.c_str());
    if (OnThisMachine(call.url)) set(CURLOPT_PROXY, "");
    set(CURLOPT_CONNECTTIMEOUT, ConnectSeconds);
    if (call.timeout > 0) set(CURLOPT_TIMEOUT_MS, long(call.timeout * 1000));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, long(call.silence));
    if (call.method == "POST" || !call.body.empty()) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(call.body.size()));
      set(CURLOPT_POSTFIELDS, call.body.data());
    }
    if (call.method == "HEAD") set(CURLOPT_NOBODY, 1L);
    else if (call.method != "GET" && call.method != "POST") set(CURLOPT_CUSTOMREQUEST, call.method.c_str());
    for (auto& header : call.headers) transfer.headers = curl_slist_append(transfer.headers, header.c_str());
    set(CURLOPT_HTTPHEADER, transfer.headers);
    curl_multi_add_handle(multi, curl);
    int running = 0;
    curl_multi_perform(multi, &running);  // now, not only in the next frame
  }

  void Abort(Transfer& transfer) {
    if (transfer.curl) curl_multi_remove_handle(multi, transfer.curl);
    transfer.Close(false);
    if (transfer.result == HttpResult::Running) transfer.Fail(HttpResult::ConnectionError, "aborted");
  }

  void Pump() {
    auto until = std::chrono::steady_clock::now() + FrameShare;
    int running = 0, left = 0;
    do {
      busy = false;
      curl_multi_perform(multi, &running);
    } while (busy && std::chrono::steady_clock::now() < until);
    while (auto* message = curl_multi_info_read(multi, &left))
      if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
  }

  void Finish(CURL* curl, CURLcode code) {
    Transfer* transfer = nullptr;
    curl_easy_getinfo(curl, CURLINFO_PRIVATE, &transfer);
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &transfer->status);
    curl_multi_remove_handle(multi, curl);
    bool tooLong = transfer->received > transfer->call.most;
    if (transfer->status >= 400 && (code == CURLE_OK || code == CURLE_WRITE_ERROR))
      transfer->Fail(HttpResult::ProtocolError, fmt::format("HTTP status {}", transfer->status));
    else if (code == CURLE_WRITE_ERROR && tooLong) transfer->Fail(HttpResult::DataError, "the answer is too long");
    else if (code == CURLE_WRITE_ERROR) transfer->Fail(HttpResult::NotStored, "the answer cannot be stored");
    else if (code == CURLE_OPERATION_TIMEDOUT) transfer->Fail(HttpResult::Silent, "there is no answer");
    else if (code != CURLE_OK) transfer->Fail(HttpResult::ConnectionError, curl_easy_strerror(code));
    else transfer->result = HttpResult::Success;
    transfer->Close(transfer->result == HttpResult::Success);
  }

  CURLM* multi;
  bool busy = false;  // data came in the last turn
};

HttpRequest::HttpRequest(HttpCall call) : transfer_(std::make_shared<Transfer>()) {
  transfer_->call = std::move(call);
  HttpEngine::The().Send(*transfer_);
}
HttpRequest::~HttpRequest() {
  if (transfer_) HttpEngine::The().Abort(*transfer_);
}

HttpResult HttpRequest::Result() const { return transfer_->result; }
int HttpRequest::Status() const { return int(transfer_->status); }
const std::string& HttpRequest::Error() const { return transfer_->error; }
const std::string& HttpRequest::Text() const { return transfer_->text; }
std::uint64_t HttpRequest::Received() const { return transfer_->received; }
Until HttpRequest::Finished() const {
  return Until([transfer = transfer_] { return transfer->result != HttpResult::Running; });
}

}  // namespace engine
