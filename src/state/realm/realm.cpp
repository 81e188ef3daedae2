#include "state/realm/realm.h"

#include "app/constdef/errDef.h"
#include "app/records/scenes.h"
#include "app/records/serverTime.h"
#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/store/record.h"
#include "engine/time/clock.h"

using engine::Value;

namespace {
constexpr Uid firstUid = 100001;
constexpr int64_t handClockStart = 1750000000;  // where the time of a new kingdom begins when it is moved by hand

std::vector<Realm::Rule>& rules() {
    static std::vector<Realm::Rule> rules;
    return rules;
}

/// What a part holds before anything was saved.
Value startRecord(std::string_view name) {
    const std::string path = "realm/" + std::string(name) + ".json";
    return engine::findFile(path).empty() ? Value() : engine::readRecord(path).value_or(Value());
}
}  // namespace

void* RealmRecord::find(std::string_view name, Held (*read)(const Value& record)) {
    auto found = parts_.find(name);
    if (found == parts_.end()) {
        const Value& saved = saved_[name];
        found = parts_.emplace(name, read(saved.isNothing() && start_ == Founded ? startRecord(name) : saved)).first;
    }
    return found->second.part.get();
}

Value RealmRecord::write() const {
    Value record = saved_;
    for (const auto& [name, held] : parts_) record.set(name, held.write(held.part.get()));
    return record;
}

Realm& Realm::running() {
    static Realm& realm = *new Realm;
    return realm;
}

void Realm::start(Options options) {
    *this = {};
    options_ = std::move(options);
    firstStep_ = engine::stepCount();
    founded_ = options_.clockByHand ? handClockStart : 0;
    load();
    lastSecond_ = now();
    setServerClock([this] { return now(); });
    engine::scheduler().cancelAll(engine::ownerKey("realm"));
    engine::scheduler().every(
        engine::ownerKey("realm"), 0, [this](float) { step(); }, -1);  // answers come before other timers run
}

void Realm::load() {
    const std::string path = options_.folder + "/kingdom.json";
    const auto text = engine::readFile(path);
    if (!text) return;
    const auto saved = Value::parse(*text);
    if (!saved || (*saved)["players"].fields().empty()) {
        const std::string aside = options_.folder + "/damaged-" + std::to_string(int64_t(engine::wallSeconds())) + ".json";
        const bool kept = engine::writeFile(aside, *text);
        const std::string fault = saved ? " holds no players" : ":" + Value::faultOf(*text);
        engine::log(engine::LogLevel::Error, "realm", path + fault + "; a new kingdom begins" + (kept ? ", the old file is " + aside : ""));
        return;
    }
    kingdom_ = RealmRecord((*saved)["kingdom"]);
    for (const auto& [uid, record] : (*saved)["players"].fields())
        players_.emplace(std::strtoll(uid.c_str(), nullptr, 10), RealmRecord(record));
    for (const auto& [account, uid] : (*saved)["accounts"].fields()) accounts_.emplace(account, uid.whole().value_or(0));
    if (options_.clockByHand) founded_ = saved->value("now", founded_);
    else moved_ = std::max<int64_t>(0, saved->value("now", int64_t{0}) - now());  // never back
}

bool Realm::save() {
    Value players{}, accounts{};
    for (const auto& [uid, record] : players_) players.set(std::to_string(uid), record.write());
    for (const auto& [account, uid] : accounts_) accounts.set(account, uid);
    const Value saved{{"now", now()}, {"accounts", accounts}, {"players", players}, {"kingdom", kingdom_.write()}};
    return engine::writeFile(options_.folder + "/kingdom.json", saved.json());
}

void Realm::login(std::string_view account) {
    const auto known = accounts_.find(account);
    player_ = known != accounts_.end() ? known->second : players_.empty() ? firstUid : players_.rbegin()->first + 1;
    if (known == accounts_.end()) accounts_.emplace(account, player_);
    players_.try_emplace(player_);
    lastSecond_ = 0;  // what ended while he was away ends in the next step
    changed_ = true;
}

std::vector<Uid> Realm::players() const {
    std::vector<Uid> uids;
    for (const auto& [uid, record] : players_) uids.push_back(uid);
    return uids;
}

RealmRecord& Realm::record(Uid uid) { return uid ? players_[uid] : nobody_; }

void Realm::request(std::string_view name, std::vector<int64_t> args, Work work) {
    requests_.push_back({std::string(name), std::move(args), std::move(work)});
}

int64_t Realm::now() const {
    if (!options_.clockByHand) return int64_t(engine::wallSeconds()) + moved_;
    return founded_ + moved_ + int64_t((engine::stepCount() - firstStep_) / 60);
}

void Realm::addRule(Rule rule) { rules().push_back(rule); }

void Realm::step() {
    if (const int64_t second = now(); player_ && second != lastSecond_) {
        lastSecond_ = second;
        for (const Rule rule : rules()) rule(*this, second);
        changed_ |= !posts_.empty();
        deliver();
    }
    // Requests made while these are answered wait for the next step.
    for (const Request& request : std::exchange(requests_, {})) {
        const ErrCode err = player_ ? request.work(*this) : gErrDef::Err_SERVICE_EXCEPTION;
        if (err == gErrDef::Err_None) changed_ = true;
        else post(MESSAGE_REQUEST_REFUSED{request.name, request.args, err});
        deliver();
    }
    if (std::exchange(changed_, false)) save();
}

void Realm::deliver() {
    for (const auto& post : std::exchange(posts_, {})) post();
}
