// Who has won the past seasons of the world ranker war, the latest first.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/rules/numbers.hpp"
#include "state/arena/ranker_war.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_profile.hpp"

namespace {

using Winner = std::pair<int, Ref<WorldRankerArenaPlayAccountData>>;  // with the season's number
class RankerInfoScrollViewItem final : public BaseScrollViewItem<Winner> {
 public:
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<ZWTMPro> seasonText{this, "seasonText"}, pointText{this, "pointText"};
  Link<Label> nameText{this, "nameText"};

  // Reads the record and its playData unchecked, so it relies on the popup's filter to hand over
  // only winners that have both.
  void Init(const Winner& winner, int) override {
    auto& player = *winner.second->playData;
    profile->Init(player.profileUnit, player.profileBorder);
    seasonText->SetText(winner.first);
    nameText->text = player.NickName.str();
    pointText->SetText(Extension::ValueToString(winner.second->arenaPoint));
  }
};
class RankerInfoScrollView final : public BaseScrollView<RankerInfoScrollViewItem, Winner> {};

class PopupTotalRankerwarWinnerList final : public PopupBase {
 public:
  Link<Button> confirmBtn{this, "confirmBtn"};
  Link<RankerInfoScrollView> winners{this, "winners"};

 private:
  void Start() override {
    confirmBtn->clicked.Subscribe(this, [this] { Close(); });
    // Subscribed before the request below goes out, so that the answer finds its handler. An
    // answer replaces the whole list.
    Managers::Server().Events().OnGetTopRankerRecordAck.Subscribe(this, [this](auto& records) {
      std::vector<Winner> known;
      // Entries without a record, play data or a positive account ID are dropped. A kept entry is
      // numbered by how many were kept before it, plus one: if the first of three is null, the
      // other two become 1 and 2.
      for (auto& record : records)
        if (record && record->playData && record->playData->accountID > 0)
          known.emplace_back(int(known.size()) + 1, record);
      // Numbering has to be finished by now, as it follows the order of arrival: 1, 2, 3 becomes
      // 3, 2, 1 and each pair keeps its number.
      std::ranges::reverse(known);
      winners->SetItemList(known);
    });
    SendUntilAnswered(GetTopRankerRecordReq(War().selectRankTier));
  }
};

}  // namespace
static const Registered<RankerInfoScrollViewItem> winner("RankerInfoScrollViewItem");
static const Registered<RankerInfoScrollView> winners("RankerInfoScrollView");
static const RegisteredPopup<PopupTotalRankerwarWinnerList> registered("PopupTotalRankerwarWinnerList");
