#pragma once
#include <gtest/gtest.h>

#include "app/MyApp.h"
#include "engine/dev/log.h"

/// A client whose folder outlasts its restarts.
class SavedRealm : public testing::Test {
protected:
    SavedRealm() { start(); }
    ~SavedRealm() override { realm.stop(); }
    Realm::Opening start() {
        engine::forgetLog();
        return MyApp::run({.engine = {.language = "en"}, .playerFolder = folder, .realm = {.clockByHand = true}});
    }
    /// Only the realm.
    void reopen() {
        ASSERT_EQ(realm.start({.clockByHand = true}), Realm::Opening::Opened);
        realm.login("player");
    }
    ErrCode perform(const std::function<void()>& change) {
        return realm.perform("test", [&](Realm&) { return change(), ErrCode{0}; });
    }
    static bool logged(std::string_view text) {
        return std::ranges::any_of(engine::recentLog(), [&](const std::string& line) { return line.find(text) != line.npos; });
    }

    const std::string folder = testing::TempDir() + "player";
    Realm& realm = Realm::running();
};
