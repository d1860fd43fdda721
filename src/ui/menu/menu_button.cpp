/*
 * Builds the buttons of a menu from rows that list themselves, and keeps each one shown, hidden or
 * locked as its row says. The constructor of a MenuRow adds it to one shared list;
 * MenuButtons::Awake takes the rows of its menu, copies the origin for each and calls Init, which
 * must come before Start, since that reads row_. Afterwards events and timers lead back to
 * UpdateUI, which decides anew whether the button is seen. While one button waits for an answer,
 * its whole menu takes no press.
 */
#include "ui/menu/menu_button.hpp"

#include "core/screen_covers.hpp"
#include "state/clock.hpp"
#include "state/server_events.hpp"
#include "state/time_texts.hpp"

using Defines::ContentsOpenType, Defines::ServerEventType;

// Rows ----------------------------------------------------------------------------------------------------

static std::vector<const MenuRow*>& Rows() {
  // Built on first use, so rows that are static objects in other source files can add themselves
  // in whatever order those are initialised. Only pointers are kept: a row must outlive its menus.
  static std::vector<const MenuRow*> rows;
  return rows;
}
MenuRow::MenuRow(const char* name, MenuSpec spec) : MenuSpec(std::move(spec)), name(name) { Rows().push_back(this); }

std::vector<const MenuRow*> MenuRow::Of(Menu menu) {
  std::vector<const MenuRow*> rows;
  std::ranges::copy_if(Rows(), std::back_inserter(rows), [=](auto* row) { return row->menu == menu; });
  // Rows with the same place are ordered by name, as the order in which they registered isn't
  // fixed across source files. The string_view compares the text, not the pointers.
  std::ranges::sort(rows, {}, [](auto* row) { return std::pair(row->place, std::string_view(row->name)); });
  return rows;
}

std::function<Task<>(MenuButton&)> Opens(Define::EPOPUP_TYPE popup) {
  return [=](MenuButton&) -> Task<> {
    Managers::Popup().ShowPopupBox(popup);
    co_return;
  };
}

// A button ------------------------------------------------------------------------------------------------

void MenuButton::Init(const MenuRow& row) {
  row_ = &row;
  node().name = row.name;
  icon->text = row.icon;
  nameText->SetStringID(row.text);
  timeObj->SetActive(bool(row.ends));
  auto& dot = node().Add<ContentRedDot>();
  dot.redDotObj.Set(redDot.get());
  dot.lockObj.Set(&lockBtn->node());
  dot.contentList = row.rewards;
  dot.missionIDs = row.missions;
  if (row.marked) dot.otherwise = [this] { return node().ActiveSelf() && row_->marked(); };
  lockBtn->node().SetActive(false);
  newIcon->SetActive(false);
  seasonOpenObj->SetActive(false);
  if (row.season != Defines::ContentsType{}) {
    auto& season = node().Add<ContentSeasonOpen>();
    season.contentType = row.season;
    season.seasonOpenObj.Set(seasonOpenObj.get());
  }
  closedBtn->node().SetActive(false);
  // Stands before the return below, so a row without content can still be closed by the server.
  if (row.closedBy != ServerEventType{}) LockByServer();
  if (row.content == ContentsOpenType::None) return;
  auto& lock = node().Add<ContentBtnLockNew>();
  lock.targetContent = row.content;
  lock.lockBtn.Set(lockBtn.get());
  if (!row.leadsElsewhere) lock.newIcon.Set(newIcon.get());
  auto needs = ZKUserInfo::CheckContentOpen(row.content).script;
  // Only a user level can be shown as a number on the lock; for other conditions the text is
  // hidden.
  bool counts = needs && needs->openCondition == Defines::ContentsOpenConditionType::UserLevel;
  lockText->node().SetActive(counts);
  if (counts) lockText->SetText(needs->openVal);
}

void MenuButton::LockByServer() {
  auto& lock = node().Add<ContentBtnLockServer>();
  lock.serverEventType = row_->closedBy;
  lock.lockStrID = row_->closedText;
  lock.lockBtn.Set(closedBtn.get());
}
bool MenuButton::HiddenByServer() const {
  return row_->closedBy != ServerEventType{} &&
         ZKUserInfo::GetClientLockEventSubID(row_->closedBy) == Define::ClientLockEventSubID::DeActiveUI;
}

// What opens with the answer would otherwise lie over what he has opened meanwhile.
static Task<> HoldPlayer(MenuButton& button) {
  // Input is blocked for as long as this local lives, until the wait below ends.
  InputBlock still;
  co_await Until([&] { return !button.asked.Waiting(); });
}

void MenuButton::Start() {
  button->clicked.SubscribeFirst(row_->pause, this, [this] {
    auto* menu = node().GetInParents<MenuButtons>();
    // A press is dropped while any button of the menu waits, not just this one.
    if (!row_->press || (menu && menu->Waiting())) return;
    Run(row_->press(*this));
    if (asked.Waiting()) Run(HoldPlayer(*this));
  });
  auto update = [this] { UpdateUI(); };
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, update);
  GameServerEvents::OnSignUserAck.Subscribe(this, update);   // the seasons and what is on sale come after the player
  if (row_->changes) row_->changes(this, update);
  if (row_->ends) Every(1, this, [this] { ShowTimeLeft(); }, FirstTick::AfterInterval, Ticks::Real);
  if (row_->start) row_->start(*this);
  if (row_->learnt != Lesson{}) {
    // Hides the button until the lesson is learnt. Set before the call, so that a callback coming
    // at once isn't undone.
    taught_ = false;
    ZKUserInfo::OnceLearnt(this, row_->learnt, row_->comes, [this] { taught_ = true, UpdateUI(); });
  }
  Every(15, this, update);                                   // time ends and brings things, too, and nobody tells it
  UpdateUI();
}

void MenuButton::UpdateUI() {
  // Content without a script hides the button instead of locking it.
  bool exists = row_->content == ContentsOpenType::None || ZKUserInfo::CheckContentOpen(row_->content).script;
  bool shown = exists && taught_ && !HiddenByServer() && (!row_->shown || row_->shown());
  if (row_->ends) ends_ = shown ? row_->ends() : DateTime();
  node().SetActive(shown && (!row_->ends || ends_ > ZKUserInfo::GetTime(Define::TimeType::ServerUTC)));
  // Comes after SetActive, because the dot's own condition asks whether this node is active.
  node().Get<ContentRedDot>()->UpdateUI();
  if (row_->isNew) newIcon->SetActive(row_->isNew());
  if (row_->ends) ShowTimeLeft();
}
void MenuButton::ShowTimeLeft() {
  constexpr int Week = 7;                    // no offer lasts longer, but events do
  auto left = ends_ - ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  auto* tell = left.TotalDays() > Week ? ZKUserInfo::GetTimeOverStringVer2 : ZKUserInfo::GetHoursMinutesString;
  // This and UpdateUI call each other, but not endlessly: UpdateUI leaves the node active only if
  // ends_ lies ahead, so the next call finds time to show or an inactive node.
  if (left.ticks > 0) timeText->SetPlain(tell(left));
  else if (node().ActiveSelf()) UpdateUI();                  // the next offer, if there is one
}

// A menu --------------------------------------------------------------------------------------------------

void MenuButtons::Awake() {
  origin->node().SetActive(false);
  for (auto* row : MenuRow::Of(menu)) {
    auto& made = origin->node().Copy(origin->node().Parent());
    made.SetActive(true);
    buttons_.push_back(made.Get<MenuButton>());
    buttons_.back()->Init(*row);
  }
}
bool MenuButtons::Waiting() const {
  return std::ranges::any_of(buttons_, [](auto& button) { return button && button->asked.Waiting(); });
}

static const Registered<MenuButton> button("MenuButton");
static const Registered<MenuButtons> buttons("MenuButtons");
