#pragma once
// One action of the player that the server answers. It can't begin again before the answer has come, and its
// buttons are grey meanwhile, whatever their `interactable` says:
//
//   RequestGuard asked_{buyBtn};
//
//   Task<> Buy() {
//     auto answer = co_await asked_.Send(BuyShopItemReq(market, goods->ShopUID));
//     if (answer != Errors::S_OK) co_return;       // a refusal has been shown
//     Show(answer->buyItems);                      // the state has them already; nobody needs to subscribe
//   }
//
// Where nothing is left to be done, `asked_.Send(...)` alone will do. It opens again with the answer, a refusal, an
// answer that can't be read and a send that failed. When the answer was lost with the line, nobody knows whether it was
// done: once the player is signed in again, it opens, and the popup that asked is shown anew with those below it. So a
// box may close whatever came of its request.
#include "core/game_connection.hpp"
#include "engine/ui/controls.hpp"

class RequestGuard {
 public:
  template <std::derived_from<Selectable>... Buttons>
    requires(sizeof...(Buttons) > 0)
  explicit RequestGuard(const Link<Buttons>&... buttons) : RequestGuard(ButtonLinks{&buttons...}) {}
  explicit RequestGuard(Component* owner) : owner_(owner) {}  // for what has no button of its own; none: any popup asks
  RequestGuard(const RequestGuard&) = delete;
  ~RequestGuard();

  bool Waiting() const { return !asked_.Over(); }

  // While it waits nothing is sent, and the answer is an error of the client.
  template <class Packet>
  SentRequest<Packet> Send(const Request<Packet>& request) { return SentRequest<Packet>(Ask(request)); }

 private:
  using ButtonLinks = std::vector<const LinkBase*>;
  explicit RequestGuard(ButtonLinks buttons);
  Awaited Ask(const RequestData& request);
  Handle<Node> Asker() const;

  Awaited asked_;
  std::shared_ptr<Task<>> sign_;             // that it waits, which goes with the screen
  ButtonLinks buttons_;
  Component* owner_ = nullptr;
};
