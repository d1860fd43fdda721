#pragma once
// The numbered seasons of the sample world. Days, weeks, months and hours follow the calendar; the modes' seasons
// begin when the world does, and each goes through its states in turn. A test or a developer opens them at will:
//
//   server.game.seasons.Open(SeasonType::WorldBossDungeon, int(WorldBossDungeonSeasonState::PlayMainBoss));
//   Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
#include "records.hpp"

namespace sample {

class Seasons {
 public:
  explicit Seasons(RecordStore& world) : world_(world) {}
  Ref<SeasonData> Now(Defines::SeasonType type);
  List<Ref<SeasonData>> All();
  DateTime EndOf(Defines::SeasonType type, int state);  // in the season that runs now
  DateTime StartOf(Defines::SeasonType type, int season);  // of any one: all of a type are equally long
  void Open(Defines::SeasonType type, int state);  // from now on; one that lies behind opens in the next season

 private:
  RecordStore& world_;                           // remembers them
};

}  // namespace sample
