// What another run through a dungeon has brought, and the way into the next one.
#include "core/notices.hpp"
#include "model/popups/events.hpp"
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
    repeatBtn->clicked.SubscribeFirst(0.5, this, [this] { Begin(dungeonID_); });
    nextBtn->node().SetActive(bool(next));
    if (next) nextBtn->clicked.SubscribeFirst(0.5, this, [this, id = next->eventStoryUID] { Begin(id); });
  }

  // It stays until the dungeon is there, so that nothing below it leads home meanwhile.
  void Begin(std::int64_t dungeon) {
    constexpr int NoTicket = 54908;
    if (ZKUserInfo::GetEventRuns(ticketType_) < 1) return ShowPush(NoTicket);
    ZKUserInfo::StartEventRun(dungeon);
  }

  std::int64_t dungeonID_ = 0, ticketType_ = 0;
};

const RegisteredPopup<PopupEventRepeatDungeonGetReward> registered("PopupEventRepeatDungeonGetReward", {
    .example = Examples::Of<PBEventRepeatDungeonGetReward>([](auto& arg) {
      arg.resourceItemDataList = Examples::Rewards();
      arg.eventDungeonID = 11;
    })});

}  // namespace
