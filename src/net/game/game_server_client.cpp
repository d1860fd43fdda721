#include "net/game/game_server_client.hpp"

#include "core/scene/failure_panel.hpp"
#include "core/service_info.hpp"
#include "model/popups/common.hpp"
#include "net/game/game_server_manager.hpp"

constexpr int ConnectionTitle = 24121, ServerIsClosed = 23884;

namespace {
constexpr double SilentFor = 300;  // seconds until the connection counts as lost
}

GameServerClient::GameServerClient(std::shared_ptr<Hub> hub) {
  SetHubInstance(std::move(hub));
  GameServerHubClient::InitGameServerCallBack(*this);
}

GameServerClient::~GameServerClient() {
  if (!hub_) return;
  hub_->Close();
  Start([](auto hub) -> Task<> { co_await hub->Closed(); }(std::move(hub_)));
}

void GameServerClient::ConnectGameServer() {
  if (hub_ && hub_->Connected()) return;
  auto address = Managers::ServiceInfo().GameServerURL();
  if (address.empty()) {
    auto box = New<PBConfirm>();
    box->strTitleID = ConnectionTitle;
    box->strDescID = ServerIsClosed;
    box->subjectConfirm = [] { Loop::Quit(); };
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupConfirm, box);
    return;
  }
  if (hub_) hub_->Close();
  hub_ = std::make_shared<engine::HubClient>(address);
  hub_->serverTimeout = SilentFor;
  hub_->retries = engine::HubClient::DefaultRetries;
  hub_->connected.Subscribe([this] {
    question_.reset();
    if (connected) connected();
  });
  hub_->reconnecting.Subscribe([this](auto&) { Reconnecting(); });
  hub_->closed.Subscribe([this] { Lost(); });
  SetHubInstance(hub_);
  GameServerHubClient::InitGameServerCallBack(*this);
  hub_->Start();
}

void GameServerClient::CloseGameServer() {
  if (!hub_) return;
  hub_->Close();
  EndWaits();
}

// An answer that is missing for so long won't come on this line, which counts as lost: every screen knows how to go on
// from there, and the player reads what happens. What stays without an answer on the next line, too, has failed alone.
static Task<> Expect(std::string message, Awaited asked, std::shared_ptr<SendResult> sent,
                     std::shared_ptr<HubClient> hub, std::shared_ptr<std::set<std::string>> silent) {
  constexpr double Patience = 10;
  double whileOthersCome = silent->contains(message) ? Patience : 2 * Patience;
  for (auto since = Clock::Real(); !asked.Over(); co_await NextFrame()) {
    auto now = Clock::Real();
    bool othersCome = now - hub->Heard() < Patience;
    if (othersCome && hub->Hears()) since = now;             // a long answer may be on its way
    if (now - since < (othersCome ? whileOthersCome : Patience)) continue;
    LogWarning("{} stays without an answer", message);
    if (silent->insert(message).second) hub->Lose();
    else sent->state = SendResult::Failed;
    co_return;
  }
  if (asked.Result().over) silent->erase(message);
}
void GameServerClient::Asked(const char* message, const Awaited& asked, std::shared_ptr<SendResult> sent) {
  if (hub_) Start(Expect(message, asked, std::move(sent), hub_, silent_));
}

void GameServerClient::GiveUp() {
  CloseGameServer();
  Lost();
}

void GameServerClient::Reconnecting() {
  EndWaits();
  if (std::exchange(bTryConnectGameServer, true)) return;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupReconnectServer);
}

// There is no way on without the server.
Task<> GameServerClient::AskToReturn() {
  if (co_await FailurePanel::AskRetry(FailurePanel::What::Service)) ConnectGameServer();
}
void GameServerClient::Lost() {
  EndWaits();
  if (lost) lost();
  question_ = AskToReturn();
}
