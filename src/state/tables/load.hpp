#pragma once
// The load of all static game data, once after patching: the tables ten at a time, then the small
// JSON tables together with the passive skills, then the indexes. Files come from TextAssets.
//
// A failure ends the load where it happens and names the step, the table and what was wrong with it.
#include "client.hpp"

namespace DataManager {

Task<> LoadScript();                     // everything; whoever awaits it gets the failure
Task<> LoadAllParser();                  // the tables
Task<> LoadPostParser();                 // the rest
std::array<TableBase*, 9> JsonTables();  // the tables without a MessagePack file, which tools write
Task<> Load(TableBase& table);           // one table; its rows replace the old ones

// What the patch scene shows: it counts every file name that TextAssets announces.
struct LoadState {
  bool loadingComplete = false;
  int cntLoad = 0, maxCnt = 418;  // of the current stage
  void Complete() { ++cntLoad; }
  float LoadProcess() const { return float(cntLoad) / float(maxCnt); }
};
inline LoadState loadState;

}  // namespace DataManager
