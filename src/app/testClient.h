#pragma once
#include <stdexcept>

#include "app/MyApp.h"
#include "app/play.h"
#include "state/items/possessions.h"

/// The whole client without a window, its clock moved by hand, on a fresh realm. What can't be done fails the test with the reason.
class TestClient {
public:
    explicit TestClient(const std::string& language = "en", float height = 960) {
        MyApp::run({.engine = {.height = height, .language = language}, .realm = {.clockByHand = true}});
    }
    void open(std::string_view panel, const engine::Value& record = {}) { command("open " + std::string(panel) + " " + record.json()); }
    void tap(std::string_view path) { check(play::tap(path)); }
    void hold(std::string_view path, float seconds) { check(play::hold(path, seconds)); }
    void drag(std::string_view path, float share) { check(play::dragAlong(path, share)); }
    void type(std::string_view text) { command("type " + std::string(text)); }
    void frames(int count) { play::wait(float(count) * engine::stepSeconds); }
    void wait(float seconds) { play::wait(seconds); }
    std::string text(std::string_view path) { return command("text " + std::string(path)); }
    std::string panels() { return command("panels"); }
    bool sees(std::string_view path) const {
        const engine::Node* node = play::find(path);
        return node && node->visibleInScene();
    }
    std::string command(const std::string& line) { return check(play::command(line)); }

    /// Changes the realm from outside, as if the server had.
    class RealmSide {
    public:
        void give(ItemId id, int64_t count) { gain(Realm::running(), Realm::running().uid(), {{id, count}}); }
        int64_t count(ItemId id) const { return ownCount(id); }
        Realm* operator->() const { return &Realm::running(); }
    };
    RealmSide realm() const { return {}; }

private:
    static std::string check(play::Answer answer) {
        if (!answer.ok) throw std::runtime_error(answer.text);
        return std::move(answer.text);
    }
};
