#pragma once
// What a guild is founded with, and what its master can change later: name, introduction, who may join, and
// its mark.
#include "engine/ui/input_field.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/guild_mark.hpp"

// One of several signs or colours
struct GuildMarkChoice {
  int id = 0;
  Icons::Icon sign;  // none: a colour in a frame of another
  Color color = {1, 1, 1, 1}, frame;
};
class GuildMarkScrollViewItem final : public BaseScrollViewItem<GuildMarkChoice> {
 public:
  Link<Image> frame{this, "frame"}, mark{this, "mark"};
  Link<Node> selectObj{this, "selectObj"};
  int id = 0;
  void Init(const GuildMarkChoice& choice, int) override;
};
class GuildMarkScrollView final : public BaseScrollView<GuildMarkScrollViewItem, GuildMarkChoice> {
 public:
  Event<int> chosen;  // by the player
  void Select(int id) {
    for (auto& item : GetItem()) item->selectObj->SetActive(item->id == id);
  }

 private:
  void InitFirstItem(GuildMarkScrollViewItem& item) override;
};

class GuildChangeUI final : public Component {
 public:
  Link<GuildMarkUI> mark{this, "mark"};
  Link<Button> changeOpenBtn{this, "changeOpenBtn"};  // opens the panel with the marks
  Link<InputField> guildNameInputField{this, "guildNameInputField"}, guildDescInputField{this, "guildDescInputField"};
  Link<ZWTMPro> guildNameTextCount{this, "guildNameTextCount"}, guildDescTextCount{this, "guildDescTextCount"};
  Link<Toggle> guildTypeOpenToggle{this, "guildTypeOpenToggle"}, guildTypeCloseToggle{this, "guildTypeCloseToggle"};
  Link<Button> downDownTotalPower{this, "downDownTotalPower"}, downTotalPower{this, "downTotalPower"};
  Link<Button> upTotalPower{this, "upTotalPower"}, upUpTotalPower{this, "upUpTotalPower"};
  Link<ZWTMPro> guildTotalPowelLimitText{this, "guildTotalPowelLimitText"};
  Link<Node> infoObj{this, "infoObj"}, guildInfoChangeObj{this, "guildInfoChangeObj"};  // one of them is seen
  Link<Toggle> markToggle{this, "markToggle"}, BackToggle{this, "BackToggle"};
  Link<Node> guildMarkChangeObj{this, "guildMarkChangeObj"}, guildBackChangeObj{this, "guildBackChangeObj"};
  Link<GuildMarkScrollView> guildMarkScrollView{this, "guildMarkScrollView"}, colorScrollView{this, "colorScrollView"};
  Link<GuildMarkScrollView> guildBackScrollView{this, "guildBackScrollView"},
      colorBackScrollView{this, "colorBackScrollView"};
  Link<Button> markConfirm{this, "markConfirm"};
  Setting<int> power{this, "power", 1'000}, doublePower{this, "doublePower", 10'000};

  Ref<GuildInfo> edited = New<GuildInfo>();  // as the player wants it
  Event<> changed;
  Value<bool> changeMarkOnOff;  // the panel with the marks is open

  void Init();     // a guild that is founded
  void SetInfo();  // the player's own
  void Close();    // the panel, without what was chosen there

 private:
  void Start() override;
  void OfferMarks();
  void Allow(bool master);
  void Redraw();
  void AddPower(int by) { Edit(&GuildInfo::joinLock, std::max<std::int64_t>(0, edited->joinLock + by)); }
  template <class F, class V>
  void Edit(F GuildInfo::*field, V value);
};
