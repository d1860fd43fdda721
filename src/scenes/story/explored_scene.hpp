#pragma once
// The maps that the player's party walks about, from mission to mission: those of the story, of its hard version and of
// events. They differ in the map, the party, and in what follows.
#include "battle/map/start_position.hpp"
#include "battle/rules.hpp"
#include "core/game_connection.hpp"
#include "scenes/battle/battle_scene.hpp"

class ExploredScene : public BattleSceneBase {
 protected:
  using BattleSceneBase::BattleSceneBase;

  Defines::PartyType partyType{};            // the party that goes; a first one is made where there is none
  virtual std::string Map() const = 0;
  virtual const char* Display() const { return "FieldUI"; }
  virtual Vec3 StartAt(Vec3 start) { return start; }  // called once the map is there, before its triggers are
  virtual DungeonBattleInfo& BuildRules() { return MakeRules<DungeonBattleInfo>("DungeonBattleInfo"); }
  virtual void PrepareParty() {}             // its side stands, and takes its places afterwards
  virtual void InitRules() { BattleInfo->Init(); }
  // The sides that are on the map from the beginning
  virtual Task<std::vector<SideRef>> Sides() { co_return std::vector<SideRef>{localPlayer}; }

  void Start() override;

  void OfferRetry(std::function<void()> again);

  // The party was saved while its editor lay over the fight: the player may begin anew with it.
  void PartyChanged() { forcePartyChange = forceChange = true; }  // its units may still be the same
  void OfferRestart(std::function<void()> restart);
  bool forcePartyChange = false;

 private:
  Task<> Loading();
};
