#pragma once
// The player's options, as the rest of the client asks for them.
#include "core/managers.hpp"

class ZKOption {
 public:
  // -1 when nothing is stored.
  virtual std::int64_t GetGamePlayOption(Defines::GamePlayOption group, int index) const = 0;
  // What the server stored at sign-in.
  virtual void SetGamePlayOptionByServerData(const List<Ref<ClientOptionData>>&) {}
  virtual void SaveGameOption(const List<Ref<ClientOptionData>>&) {}  // keeps these groups on the device
  virtual void InitGamePlayOptionData() {}      // reads and applies what is stored
  virtual void FrameInit() = 0;                 // the frame rate that the graphics option asks for
  virtual void UnloadUnusedAssets() {}          // counts the occasions, and lets go at some of them
  virtual void DowngradeAssetUnloadOption() {}  // memory is short: let unused assets go sooner

  // What the player tries is applied at once. It counts as changed while the server has another value, until it is
  // saved or taken back:
  //   auto saved = co_await saving_.Send(SaveOptionDataReq(Managers::Option().All()));
  //   if (saved == Errors::S_OK) Managers::Option().ClearModify();
  virtual void SetModifyOption(Defines::GamePlayOption, int, std::int64_t) {}
  virtual bool IsModify() const { return false; }
  virtual void ReturnModifyOption() {}          // back to the server's values
  virtual void ClearModify() {}
  virtual List<Ref<ClientOptionData>> All() const { return {}; }

 protected:
  ~ZKOption() = default;
};

namespace Managers {
inline ZKOption& Option() { return Get<ZKOption>(); }
}
