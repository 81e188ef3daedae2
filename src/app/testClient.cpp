#include "app/testClient.h"

#include <stdexcept>

#include "app/MyApp.h"
#include "state/items/possessions.h"

static std::string check(play::Answer answer) {
    if (!answer.ok) throw std::runtime_error(answer.text);
    return std::move(answer.text);
}

TestClient::TestClient(const std::string& language, float height) {
    MyApp::run({.engine = {.height = height, .language = language}, .realm = {.clockByHand = true}});
}

void TestClient::open(std::string_view panel, const engine::Value& record) { command("open " + std::string(panel) + " " + record.json()); }
void TestClient::tap(std::string_view path) { check(play::tap(path)); }
void TestClient::hold(std::string_view path, float seconds) { check(play::hold(path, seconds)); }
void TestClient::drag(std::string_view path, float share) { check(play::dragAlong(path, share)); }
void TestClient::type(std::string_view text) { command("type " + std::string(text)); }
void TestClient::frames(int count) { play::wait(float(count) * engine::stepSeconds); }
void TestClient::wait(float seconds) { play::wait(seconds); }

std::string TestClient::text(std::string_view path) { return command("text " + std::string(path)); }
std::string TestClient::panels() { return command("panels"); }
bool TestClient::sees(std::string_view path) const {
    const engine::Node* node = play::find(path);
    return node && node->visibleInScene();
}
std::string TestClient::command(const std::string& line) { return check(play::command(line)); }

void TestClient::RealmSide::give(ItemId id, int64_t count) { gain(Realm::running(), Realm::running().uid(), {{id, count}}); }
int64_t TestClient::RealmSide::count(ItemId id) const { return ownCount(id); }
Realm* TestClient::RealmSide::operator->() const { return &Realm::running(); }
