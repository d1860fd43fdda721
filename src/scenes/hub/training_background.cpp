// The place where the party trains: that of its floor, or of an event.
#include "battle/presentation/background.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/events/time_events.hpp"
#include "state/tables/indexes.hpp"

// Sets the background at Start and again with each OnStartAFKTraningAck, as the floor may have
// changed.
class AFKTrainingBackground final : public Component {
  void Start() override {
    Managers::Server().Events().OnStartAFKTraningAck.Subscribe(this, [this] { Show(); });
    Show();
  }
  // An event's place goes before that of the floor; 0 stands for none, when there is no training
  // or no row for the floor.
  static int Wanted() {
    if (auto event = ZKUserInfo::GetUserTimeEvent(Defines::TimeEventType::AFKBattleChangeBackground))
      return event->eventSubID;
    auto& training = ZKUserInfo::GetAFKData().data;
    auto floor = training ? DataManager::TryGetAFKTrainingInfo(training->floor) : nullptr;
    return floor ? floor->floorScript->background : 0;
  }
  void Show() {
    int wanted = Wanted();
    // With 0 the present place stays, and shown_ keeps the same number from being loaded twice in
    // a row.
    if (wanted && std::exchange(shown_, wanted) != wanted)
      Run(node().GetOrAdd<LoadBackground>().Init(std::to_string(wanted)));
  }
  int shown_ = 0;
};

static const Registered<AFKTrainingBackground> registered("AFKTrainingBackground");
