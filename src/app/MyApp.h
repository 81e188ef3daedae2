#pragma once
#include "engine/loop/loop.h"
#include "state/realm/realm.h"

/// What the client starts with.
struct ClientStart {
    engine::Start engine;
    std::string playerFolder;  // "": a new one, which goes with the process
    Realm::Options realm;
    std::string account = "player";
};

/// The application: brings up engine, realm and main scene. Starting again begins anew in the same process.
class MyApp {
public:
    static void start(const ClientStart& start);
    /// Another player, or the same one again: nothing of the last one's screens, controllers and subscriptions stays.
    static void login(std::string_view account);
};
