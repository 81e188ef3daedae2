#pragma once
#include "engine/loop/loop.h"
#include "state/realm/realm.h"

/// What the client starts with.
struct ClientStart {
    engine::Start engine;
    std::string playerFolder;    // "": a new one, which goes with the process
    std::string settingsFolder;  // the player's own, whose language and volumes hold wherever none were chosen
    Realm::Options realm;
    std::string account = "player";
    bool showsLogin = false;  // begins with the login view, as for players; else the city stands at once
};

/// The application: brings up engine, realm and main scene. Starting again begins anew in the same process.
class MyApp {
public:
    /// When the realm doesn't open, all there is on the screen is a box that says why and ends the client.
    static Realm::Opening run(const ClientStart& start);
    /// At once, without the login view: another player, or the same one again. Nothing of the last one's screens, controllers and
    /// subscriptions stays.
    static void login(std::string_view account);

    // The steps of a login, each answered by a message in the next step.
    /// Whoever can't prove his login is refused.
    static void startGame(const std::string& account, const std::string& authId);  // MESSAGE_MAINSCEN_LOGINSUCCESS
    static void enterGame();                                                       // MESSAGE_MAINSCEN_LOGINFINSH
    static void logout();
    static const std::string& account();
    /// What a phone's login would answer, for this machine's account.
    static std::string desktopLogin();

    /// Whether this build takes a developer's commands from this machine. Players have desktops too, so being one opens nothing.
    static bool wantsConsole();
};
