// While the tower is hunted for a long time: somebody has taken the player's place in the world ranking.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "engine/ui/controls.hpp"
#include "model/rules/one_of.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"

class RicepotRepeatNoticeUI final : public Component {
 public:
  Link<Node> noticeObj{this, "noticeObj"};
  Link<Button> openBtn{this, "openBtn"};
  Link<UIOpenAni> descBox{this, "descBox"};
  Link<ZWTMPro> desc{this, "desc"};
  Setting<float> viewtimer{this, "viewtimer", 10};           // seconds that it stays open

 private:
  void Start() override {
    constexpr int PlaceTaken = 39246;
    desc->SetStringID(PlaceTaken);
    noticeObj->SetActive(false);
    openBtn->clicked.Subscribe(this, [this] { Run(Open()); });
    Managers::Server().Events().OnCheckWorldRankerArenaRankingAck.Subscribe(this, [this](auto&&...) { Show(); });
    // The first check is made at once, the others follow every 60 seconds. Show is called here
    // only if the check returns false; after true it is left to the answer subscribed to above.
    Every(
        60, this,
        [this] {
          if (!ZKUserInfo::my.rankWarData->CheckSendPacketTotalwarrankChange()) Show();
        },
        FirstTick::AtOnce);
  }
  void Show() {
    using Defines::WorldRankerArenaSeasonState;
    auto state = WorldRankerArenaSeasonState(ZKUserInfo::SeasonState(Defines::SeasonType::WorldRankerArena));
    auto change = ZKUserInfo::my.rankWarData->myRankChange;
    // The smaller number is the better place: with warRank 5, an attackWarRank of 4 raises the
    // notice, while 5 doesn't, and 0 counts as no rank. Without a recorded change, or outside the
    // two season states, the notice is hidden again.
    bool taken = change &&
                 IsOneOf(state, WorldRankerArenaSeasonState::Play, WorldRankerArenaSeasonState::PlayAndLike) &&
                 change->attackWarRank > 0 && change->attackWarRank < change->warRank;
    noticeObj->SetActive(taken);
    if (taken) Run(Open());
  }
  Task<> Open() {
    // A box that is still open is left alone, so a click or another check in that time neither
    // restarts the animation nor starts a second wait.
    if (descBox->node().ActiveSelf()) co_return;
    descBox->node().SetActive(true);
    descBox->StartPlay();
    co_await Seconds(viewtimer);
    co_await descBox->SetFadeOut();
  }
};

static const Registered<RicepotRepeatNoticeUI> registered("RicepotRepeatNoticeUI");
