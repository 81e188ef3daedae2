#pragma once
#include <string>
#include <string_view>

#include "app/play.h"
#include "base/records/ids.h"

class Realm;

/// The whole client without a window, its clock moved by hand, on a fresh realm. What can't be done fails the test with the reason.
class TestClient {
public:
    explicit TestClient(const std::string& language = "en", float height = 960);
    void open(std::string_view panel, const engine::Value& record = {});
    void tap(std::string_view path);
    void hold(std::string_view path, float seconds);
    void drag(std::string_view path, float share);
    void type(std::string_view text);
    void frames(int count);
    void wait(float seconds);
    std::string text(std::string_view path);
    std::string panels();
    bool sees(std::string_view path) const;
    std::string command(const std::string& line);

    /// Changes the realm from outside, as if the server had.
    class RealmSide {
    public:
        void give(ItemId id, int64_t count);
        int64_t count(ItemId id) const;
        Realm* operator->() const;
    };
    RealmSide realm() const { return {}; }
};
