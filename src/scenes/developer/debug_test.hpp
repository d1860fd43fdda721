#pragma once
// Tools for trying the game by hand. `./play --debug` lays them over every scene; F1 shows and hides them.
#include "net/auth/auth_manager.hpp"
#include "ui/lists/copies.hpp"

// The button of one tool. It is seen where its tool works.
class DebugTest final : public Component {
 public:
  enum class ETYPE {
    RESOURCE_CLEAN,
    TIME_SCALE_3,
    SET_GOD_ALL,
    RELEASE_GOD,
    DEBUG_DEDI,
    CUSTOM_LOGIN,
    DIE_MONSTER,
    RICEPOT_CLEAR,
    SET_GOD_PLAYER,
    SP_FULL,
    QUAILITY,
    TEST_SCENE,
    APP_INFO,
    ADD_SCORE_10000000,
    GooglePlayPoint,
    ADD_SCORE_1000000,
    IOS_REFRESH_RECEIPT,
    IOS_REFRESH_CONFIRM_PENDING,
    ADD_SCORE_1000000000,
    ADD_SCORE_100000000000,
    SET_GOD_ENEMY
  };
  ETYPE debugType{};

  void OnShowLogWindow();                  // the tools are opened
  static void AddCheatScore(std::int64_t score);
  static Task<> CustomLogin(Defines::RuntimePlatform platform, Defines::AuthType authType, int channel,
                            std::string deviceKey);
};

// What the program was built as, on the label beside it.
class DebugAppVersion final : public Component {
  void Start() override;
};

// Goes after a second, whatever scene that is in.
class DebugToast final : public Component {
  void Start() override;
};

class DebugConsole final : public Component {
 public:
  Link<Node> panel{this, "panel"};
  Link<Button> toolBtn{this, "toolBtn"};   // copied for each tool
  Link<InputField> deviceKey{this, "deviceKey"};  // whom to sign in as
  Link<Label> toast{this, "toast"};        // copied for each word on what a tool did

  static void Install();                   // for the rest of the program
  void Show(bool shown);
  void Say(const std::string& text);

 private:
  void Start() override;
  Copies<Button> tools_{toolBtn};
};
