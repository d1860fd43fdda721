// What another run through a dungeon has brought, and the way into the next one.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/events/event_contents.hpp"
#include "state/items/items.hpp"
#include "state/story/event_story.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/popup_get_reward.hpp"
#include "ui/widgets/resource_bars.hpp"

namespace {

class PopupEventRepeatDungeonGetReward final : public PopupBaseGetReward {
 public:
  // The same dungeon, or the one that it has opened.
  Link<Button> repeatBtn{this, "repeatBtn"}, nextBtn{this, "nextBtn"};
  Link<UserResourceInfoUI> UserResourceInfoUI{this, "UserResourceInfoUI"};

  void PressBackButton() override { if (!asked_.Waiting() && !leaving_) PopupBaseGetReward::PressBackButton(); }

 private:
  void InitPopupbox(Ref<PopupArg> given) override {
    PopupBaseGetReward::InitPopupbox(given);
    dungeonID_ = ArgOf<PBEventRepeatDungeonGetReward>(given)->eventDungeonID;
  }
  void Start() override {
    PopupBaseGetReward::Start();
    auto played = DataManager::GetEventDungeonInfoByStoryUID(dungeonID_);
    auto next = Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::preClearStoryUID, dungeonID_);
    ticketType_ = played ? played->ticketType : 0;
    UserResourceInfoUI->Init(ticketType_);
    repeatBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Begin(dungeonID_)); });
    nextBtn->node().SetActive(bool(next));
    if (next) nextBtn->clicked.SubscribeFirst(0.5, this, [this, id = next->eventStoryUID] { Run(Begin(id)); });
  }

  bool HasTicket() const {
    using enum Defines::ItemTicketType;
    auto held = ZKUserInfo::GetResourceValue(ticketType_);
    if (ticketType_ == Extension::ToID(AncientEventDungeon))
      held += ZKUserInfo::GetResourceValue(Extension::ToID(AncientEventDungeonFree));
    return held > 0;
  }
  // It stays until the dungeon is there, so that nothing below it leads home meanwhile.
  Task<> Begin(std::int64_t dungeon) {
    constexpr int NoTicket = 54908;
    if (leaving_) co_return;
    if (!HasTicket()) co_return ShowPush(NoTicket);
    // The last run stays known: a refusal leads back to it.
    EnsureChosen<EventStoryFight>().content = Define::ECONTENT_TYPE::EVENT_REPEAT_DUNGEON;
    leaving_ = co_await asked_.Send(EventDungeonStartReq(dungeon)) == Errors::S_OK;
  }

  RequestGuard asked_{repeatBtn, nextBtn, OkBtn, backBtn};
  std::int64_t dungeonID_ = 0, ticketType_ = 0;
  bool leaving_ = false;                                     // the dungeon loads
};

const RegisteredPopup<PopupEventRepeatDungeonGetReward> registered("PopupEventRepeatDungeonGetReward", {
    .example = Examples::Of<PBEventRepeatDungeonGetReward>([](auto& arg) {
      arg.resourceItemDataList = Examples::Rewards();
      arg.eventDungeonID = 11;
    })});

}  // namespace
