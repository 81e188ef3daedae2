#include "state/realm/realm.h"

#include <fmt/format.h>

#include <filesystem>

#include "base/constants/errDef.h"
#include "base/records/realm.h"
#include "base/records/scenes.h"
#include "base/records/serverTime.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"
#include "state/realm/agenda.h"
#include "state/realm/answers.h"
#include "state/realm/mishaps.h"
#include "state/realm/realmClock.h"
#include "state/realm/registry.h"
#include "state/realm/rows.h"
#include "state/realm/ruleGuard.h"

using engine::LogLevel;

namespace {
constexpr Uid firstUid = 100001, lastUid = 200000;  // of players; simulated lords follow
constexpr int64_t retryAfter = 5;                   // s, of events that could not be saved
constexpr double shortAbsence = 1;                  // s that its events may take at once, as those of a year do
constexpr double partOfAbsence = 0.03;              // s that a window waits for those of a longer one in each step
constexpr int mostRunsInOneSecond = 100;            // of one event for one subject; more, and it has set itself in a circle
constexpr int64_t day = 86400;

/// How many ids a series has given, or how often a request or event has rolled.
struct Counter {
    static constexpr std::string_view name = "counter";
    static int64_t ownerFor(std::string_view counted) { return int64_t(Dice(0, counted).next()); }
    std::string counted;
    int64_t count = 0;
    KEPT(counted, count)
};

/// By how much the realm's time was ahead of the device's when it was last saved.
struct TimeAhead {
    static constexpr std::string_view name = "timeAhead";
    int64_t seconds = 0;
    KEPT(seconds)
};

/// Hears when the last of several requests is answered.
struct Hearer {
    std::function<void(bool accepted)> answered;
    std::shared_ptr<Hearer> outer;  // hears all that this one hears
    int open = 0;
    bool isAccepted = true;
    void await() {
        ++open;
        if (outer) outer->await();
    }
    void hear(ErrCode err) {
        isAccepted = isAccepted && err == gErrDef::Err_None;
        if (--open == 0) answered(isAccepted);
        if (outer) outer->hear(err);
    }
};

struct Sender {
    bool isPatient = false;  // his requests are never given up
    std::shared_ptr<Hearer> hearer;
    std::optional<int64_t> price;  // in gold, that he has agreed to
};

struct Request {
    std::string name;
    std::vector<int64_t> args;
    Realm::Work work;
    Sender sender;
    uint64_t step = engine::stepCount();  // in which it was sent
    bool isByTouch = engine::input::lastLift() && engine::input::lastLift()->step == step;
    int64_t notBefore = 0;
};

uint64_t lastMishap = 0;
std::function<bool(std::string_view request)> isOnTrial = [](std::string_view) { return false; };
Sender sender;                                     // whoever sends requests now
const std::vector<Request>* unanswered = nullptr;  // of the running realm
Save* openSave = nullptr;                          // its own
int64_t goldPaid = 0;                              // by the running request
ErrCode told = gErrDef::Err_None;                  // by the screen that sent the running request

void logError(const std::string& text) { engine::log(LogLevel::Error, "realm", text); }

ErrCode refusalFor(Save::Cause cause) {
    return cause == Save::Cause::NoRoom    ? gErrDef::Err_REALM_NOT_SAVED
           : cause == Save::Cause::NoRight ? gErrDef::Err_REALM_PROTECTED
                                           : gErrDef::Err_REALM_DISK_FAILED;
}
}  // namespace

struct Realm::Inside {
    explicit Inside(Realm& realm) : realm(realm), rows(realm, save) { unanswered = &requests, openSave = &save; }

    Opening open(const Options& options);
    void step();
    void saveLooseChanges();
    void runEvents();
    std::optional<std::string> faultOf(const std::function<void()>& rules);
    int64_t beforeEventsDue();
    void runLogins();
    bool runAgenda(int64_t until);
    void runEvent(const Agenda::Entry& entry);
    void answer(Request request);
    bool befalls(Request& request);
    struct Answer {
        ErrCode err = gErrDef::Err_None;
        bool isTold = false;
    };
    Answer perform(std::string_view name, const Work& work, const Sender& by = {});
    void tellOfDamage();

    void useDiceOf(std::string_view name, int64_t subject);
    int64_t count(const std::string& counted);
    void finishWork();
    bool commit();
    void undo();
    std::vector<Rows::Name> takeBack();
    void deliver();

    Realm& realm;
    Save save;
    Rows rows;
    Agenda agenda;
    RealmClock clock;
    uint64_t seed = 0;
    int64_t founded = 0;
    Statistics statistics;

    std::map<std::string, Uid, std::less<>> accounts;
    std::vector<std::pair<std::string, Uid>> unsavedAccounts;
    std::set<Uid> players;
    Uid player = 0;
    bool isLoginDue = false;

    std::vector<Request> requests;
    std::vector<Mishap> mishaps;
    std::vector<std::function<void()>> posts;

    // What belongs to the running request or event.
    Uid actor = 0;  // when it is another lord than the one who is logged in
    std::optional<int64_t> workTime;
    std::string diceName;
    int64_t diceSubject = 0;
    std::optional<Dice> dice;  // once it has rolled
    bool forceToDisk = false;

    bool isClockMoved = false, isFailing = false, isCatchingUp = false;
    bool isStarting = false, isWary = false;  // the last start ended amid its events
    std::optional<MESSAGE_REALM_TROUBLE::Kind> toldOfSave;
    int64_t eventsRestUntil = 0;
    static inline uint64_t generation = 0;
};

Realm::Opening Realm::Inside::open(const Options& options) {
    const std::string folder = (std::filesystem::path(engine::playerFolder()) / options.folder).string();
    Save::Head head;
    const Save::State state = save.open(folder, head);
    seed = head.seed.value_or(options.seed);
    if (!clock.start(options.clockByHand, head.time, std::as_const(realm).kingdom<TimeAhead>().seconds))
        logError(fmt::format("{}: {} is no time; the clock is set anew", save.path(), *head.time));
    founded = std::clamp(head.founded.value_or(clock.now()), int64_t{0}, clock.now());
    accounts = std::move(head.accounts);
    for (const auto& [account, uid] : accounts) players.insert(uid);
    agenda.load(std::move(head.agenda));

    if (std::error_code error; std::filesystem::exists(folder + "/kingdom.json", error))
        engine::log(LogLevel::Warning, "realm", folder + "/kingdom.json is a save of an earlier kind; it is left as it is, and not read");
    if (state == Save::State::Open) return Opening::Opened;
    logError(save.path() + " can't be opened: " + save.fault());
    if (state == Save::State::Unreadable) return save.cause() == Save::Cause::NoRoom ? Opening::NoRoom : Opening::Unreadable;
    return state == Save::State::InUse ? Opening::InUse : Opening::Newer;
}

void Realm::Inside::step() {
    sender.price.reset();
    rows.freeDropped();
    saveLooseChanges();
    runEvents();
    // Requests made while these are answered wait for the next step.
    for (Request& request : std::exchange(requests, {})) {
        if (isCatchingUp) {
            requests.push_back(std::move(request));
            continue;
        }
        answer(std::move(request));
        runEvents();
    }
    tellOfDamage();
}

/// What tests and tools changed outside any request.
void Realm::Inside::saveLooseChanges() {
    if (!rows.isChanged() && !agenda.isChanged() && posts.empty() && !isClockMoved && !dice) return;
    workTime = beforeEventsDue();
    if (const auto fault = faultOf([this] { finishWork(); })) logError("what was changed outside any request is taken back: " + *fault);
    commit();
    deliver();
}

void Realm::Inside::runEvents() {
    const int64_t present = clock.now();
    if (!player || present < eventsRestUntil) return;
    if (!isLoginDue && !agenda.hasDue(present)) return;
    saveLooseChanges();
    if (isLoginDue && !std::exchange(isStarting, true)) isWary = !save.beginStart();
    const auto rules = [&] {
        if (isLoginDue) runLogins();
        isCatchingUp = !runAgenda(present);
    };
    const auto tryOut = [&] {
        while (faultOf(rules)) continue;
    };
    const bool wasCatchingUp = std::exchange(isCatchingUp, true);
    isWary = isWary && ruleGuard().isScouting(tryOut, clock.isByHand());
    if (isWary) return VeskDSendMessage(MESSAGE_REALM_CATCHES_UP{agenda.nextTime()});

    if (const auto fault = faultOf(rules)) return logError(*fault);  // the next step begins anew without that rule
    if (commit()) isLoginDue = false;
    else eventsRestUntil = present + retryAfter, isCatchingUp = false;
    ruleGuard().forgive();
    deliver();
    if (!isCatchingUp && std::exchange(isStarting, false)) save.endStart();
    if (isCatchingUp || wasCatchingUp) VeskDSendMessage(MESSAGE_REALM_CATCHES_UP{isCatchingUp ? agenda.nextTime() : std::nullopt});
}

/// Where they fail, all is as it was last saved, and nobody hears of it.
std::optional<std::string> Realm::Inside::faultOf(const std::function<void()>& rules) {
    auto fault = ruleGuard().faultOf(rules);
    if (fault) undo();
    return fault;
}

/// What follows a change must not get ahead of the events of an absence.
int64_t Realm::Inside::beforeEventsDue() { return std::clamp(agenda.nextTime().value_or(clock.now()), founded, clock.now()); }

/// Whoever returns takes up where he left, so that the events of his absence find all as it was then. A newcomer has missed nothing.
void Realm::Inside::runLogins() {
    const int64_t begins = agenda.knows(player) ? beforeEventsDue() : clock.now();
    for (const auto& [name, login] : realmRegistry().logins) {
        if (!ruleGuard().mayBegin({name, player})) continue;
        useDiceOf(name, player);
        workTime = begins;
        login.handler(realm);
        finishWork();
    }
}

/// False when the rest has to wait for the next step.
bool Realm::Inside::runAgenda(int64_t until) {
    const double patience = clock.isByHand() || isWary ? INFINITY : engine::steadySeconds() + (isCatchingUp ? partOfAbsence : shortAbsence);
    std::map<DueEvent, int> runs;  // within one second
    for (int64_t second = INT64_MIN; agenda.hasDue(until);) {
        if (*agenda.nextTime() > second && (engine::steadySeconds() > patience || engine::isToldToEnd())) return false;
        const Agenda::Entry next = agenda.takeNext();
        if (next.first.time > second) {
            second = next.first.time;
            runs.clear();
        }
        if (++runs[next.second] <= mostRunsInOneSecond) runEvent(next);
        else logError("the event " + next.second.event + " sets itself again and again, and is dropped");
    }
    return true;
}

void Realm::Inside::runEvent(const Agenda::Entry& entry) {
    const auto& [due, what] = entry;
    const auto event = realmRegistry().events.find(what.event);
    if (event == realmRegistry().events.end()) return engine::logOnce(LogLevel::Warning, "realm", "no event is named " + what.event);
    const RuleGuard::Rule rule{event->first, what.lord, what.subject};
    if (!ruleGuard().mayBegin(rule)) {
        if (!ruleGuard().isDeadly(rule)) agenda.set(what, std::max(due.time, founded) + day);
        return;
    }
    ++statistics.events;
    const size_t heard = posts.size();
    const bool isOfAnother = what.lord && what.lord != player && what.lord <= lastUid;  // a player, who isn't there to be told
    if (isOfAnother) actor = what.lord;
    workTime = std::max(due.time, founded);
    useDiceOf(what.event, what.lord ^ std::rotl(uint64_t(what.subject), 32));
    event->second.handler(realm, what.lord, what.subject);
    finishWork();
    if (isOfAnother) posts.resize(heard), ++generation;
}

void Realm::Inside::answer(Request request) {
    if (!request.notBefore && isOnTrial(request.name)) mishaps = {{.request = request.name, .isLost = true}};
    if (!request.notBefore && befalls(request)) return;
    if (request.notBefore > clock.now()) return requests.push_back(std::move(request));
    const auto [err, isTold] = perform(request.name, request.work, request.sender);
    if (err != gErrDef::Err_None) VeskDSendMessage(MESSAGE_REQUEST_REFUSED{request.name, request.args, err, isTold});
}

/// A request that nobody answers counts as refused after a while, and isn't carried out later. True when that is the end of it.
bool Realm::Inside::befalls(Request& request) {
    const auto found = std::ranges::find_if(
        mishaps, [&](const Mishap& each) { return each.request.empty() ? request.name != "reqCheat" : each.request == request.name; });
    if (found == mishaps.end()) return false;
    const Mishap mishap = *found;
    mishaps.erase(found);
    constexpr int64_t patience = 14;  // s; a waiting indicator stands a little longer
    const bool isGivenUp = !request.sender.isPatient && (mishap.isLost || mishap.delay > patience);
    request.notBefore = clock.after(isGivenUp ? patience : mishap.delay);
    if (mishap.isLost || mishap.delay) lastMishap = engine::stepCount();
    if (const ErrCode err = isGivenUp ? ErrCode{gErrDef::Err_SERVICE_EXCEPTION} : mishap.refusal)
        request.work = [err](Realm&) { return err; };
    return mishap.isLost && !isGivenUp;
}

Realm::Inside::Answer Realm::Inside::perform(std::string_view name, const Work& work, const Sender& by) {
    if (!player) {  // who asked may have outlived the logout
        if (by.hearer) by.hearer->hear(gErrDef::Err_SERVICE_EXCEPTION);
        return {gErrDef::Err_SERVICE_EXCEPTION};
    }
    saveLooseChanges();
    ErrCode err = gErrDef::Err_None;
    const auto fault = faultOf([&] {
        useDiceOf(name, player);
        goldPaid = 0, told = gErrDef::Err_None;
        err = work(realm);
        if (err == gErrDef::Err_None && goldPaid > by.price.value_or(goldPaid)) {
            undo();
            err = offerChanged;
        }
        if (err == gErrDef::Err_None) finishWork();
    });
    if (fault) {
        logError(fmt::format("{} is refused: {}", name, *fault));
        err = gErrDef::Err_SERVICE_EXCEPTION;
    } else if (err == gErrDef::Err_None) {
        if (!commit()) err = refusalFor(save.cause());
    } else {
        // Its messages go out: some requests word their own refusal.
        for (const Rows::Name& row : takeBack())
            if (engine::build() == engine::Build::Developer)
                engine::log(LogLevel::Error, "rules", fmt::format("{} was refused, but had changed {} of {}", name, row.part, row.owner));
    }
    if (by.hearer) posts.insert(posts.begin(), [hearer = by.hearer, err] { hearer->hear(err); });
    const bool isTold = err == told;
    deliver();
    return {err, isTold};
}

void Realm::Inside::tellOfDamage() {
    if (!player) return;
    using Kind = MESSAGE_REALM_TROUBLE::Kind;
    if (!VesDIsMessageAdd<MESSAGE_REALM_TROUBLE>()) return;  // it waits for somebody who can tell the player
    MESSAGE_REALM_TROUBLE aside{.kind = Kind::RowsSetAside, .rows = save.takeLostRows()};
    for (const Rows::Name& row : rows.takeDamaged()) aside.rows.emplace(row.part, row.owner);
    if (!aside.rows.empty()) VeskDSendMessage(aside);
    // Told last, it is read first.
    if (const auto trouble = save.trouble(); std::exchange(toldOfSave, trouble) != trouble) {
        VeskDSendMessage(MESSAGE_REALM_TROUBLE{.kind = *trouble, .file = save.setAsideAs()});
        save.forgetMending();
    }
}

void Realm::Inside::useDiceOf(std::string_view name, int64_t subject) {
    if (std::exchange(dice, {})) count("dice of " + diceName);
    diceName = name;
    diceSubject = subject;
}

int64_t Realm::Inside::count(const std::string& counted) {
    Counter& counter = realm.of<Counter>(Counter::ownerFor(counted));
    counter.counted = counted;
    return ++counter.count;
}

/// The end of one request or event.
void Realm::Inside::finishWork() {
    const auto tellFollowers = [this](Rows::Name row) {
        const auto [first, last] = realmRegistry().followers.equal_range(row.part);
        for (auto each = first; each != last; ++each) each->second(realm, row.owner);
    };
    rows.announce(tellFollowers);
    for (const auto follow : realmRegistry().followersOfAll) follow(realm);
    rows.announce(tellFollowers);
    useDiceOf({}, 0);
    rows.announce(tellFollowers);
    workTime.reset();
    actor = 0;
}

/// When the save refuses, all is as it was before, and nobody hears of it.
bool Realm::Inside::commit() {
    const int64_t ahead = clock.ahead(), known = std::as_const(realm).kingdom<TimeAhead>().seconds;
    if (known < ahead - 1 || known > ahead + 1) realm.kingdom<TimeAhead>().seconds = ahead;  // a second comes of rounding
    Save::Changes changes{
        .accounts = unsavedAccounts, .seed = int64_t(seed), .founded = founded, .time = clock.now(), .forceToDisk = forceToDisk};
    rows.collect(changes);
    agenda.collect(changes);
    if (std::exchange(isClockMoved, false) || changes.rows()) {
        const bool wasFailing = std::exchange(isFailing, !save.write(changes));
        if (isFailing) {
            undo();
            if (!wasFailing) logError(save.path() + " can't be written: " + save.fault() + "; nothing is accepted until it can");
            return false;
        }
        if (wasFailing) engine::log(LogLevel::Info, "realm", save.path() + " is written again");
        ++statistics.transactions;
        statistics.rowsWritten += changes.rows();
    }
    rows.accept();
    agenda.accept();
    unsavedAccounts.clear();
    forceToDisk = false;
    return true;
}

/// What was changed and what was to be told of it.
void Realm::Inside::undo() {
    takeBack();
    posts.clear();
    ++generation;  // also when nothing but posts was lost
}

std::vector<Rows::Name> Realm::Inside::takeBack() {
    dice.reset();
    workTime.reset();
    actor = 0;
    forceToDisk = false;
    agenda.takeBack();
    auto changed = rows.takeBack();
    if (!changed.empty()) ++generation;
    return changed;
}

void Realm::Inside::deliver() {
    for (const auto& post : std::exchange(posts, {})) post();
}

Realm::Realm() : inside_(std::make_unique<Inside>(*this)) {}
Realm::~Realm() = default;

Realm& Realm::running() {
    static Realm& realm = *new Realm;
    return realm;
}

Realm::Opening Realm::start(Options options) {
    stop();
    for (const std::string& clash : realmRegistry().clashes) logError(clash);
    const Opening opening = inside_->open(options);
    setServerClock([this] { return now(); });
    constexpr int beforeOtherTimers = -1;
    engine::scheduler().every(
        engine::ownerKey("realm"), 0, [this](float) { step(); }, beforeOtherTimers);
    return opening;
}

void Realm::stop() {
    engine::scheduler().cancelAll(engine::ownerKey("realm"));
    inside_ = std::make_unique<Inside>(*this);
    ++Inside::generation;
}

void Realm::step() { inside_->step(); }

void Realm::login(std::string_view account) {
    Inside& inside = *inside_;
    const Uid nextUid = inside.players.empty() ? firstUid : *inside.players.rbegin() + 1;
    const auto [known, isNew] = inside.accounts.emplace(account, nextUid);
    if (isNew) inside.unsavedAccounts.emplace_back(account, nextUid);
    inside.player = known->second;
    inside.players.insert(inside.player);
    inside.isLoginDue = true;

    std::set<Uid> absent = inside.players;
    absent.erase(inside.player);
    inside.agenda.holdBack(std::move(absent));
}

void Realm::logout() { inside_->player = 0; }
Uid Realm::uid() const { return inside_->actor ? inside_->actor : inside_->player; }
std::vector<Uid> Realm::players() const { return {inside_->players.begin(), inside_->players.end()}; }
bool Realm::hasAccount(Uid lord) const { return inside_->players.contains(lord); }

void* Realm::change(const PartKind& kind, int64_t owner) { return inside_->rows.change(kind, owner); }
const void* Realm::look(const PartKind& kind, int64_t owner) const { return inside_->rows.look(kind, owner); }
bool Realm::exists(const PartKind& kind, int64_t owner) const { return inside_->rows.exists(kind, owner); }
void Realm::erase(const PartKind& kind, int64_t owner) { inside_->rows.drop(kind, owner); }
std::vector<int64_t> Realm::ownersOf(const PartKind& kind, int64_t least, int64_t most) const {
    return inside_->rows.owners(kind, least, most);
}
int64_t Realm::newId(std::string_view series) { return inside_->count("ids of " + std::string(series)); }

void Realm::request(std::string_view name, std::vector<int64_t> args, Work work) {
    inside_->requests.push_back({std::string(name), std::move(args), std::move(work), sender});
    if (sender.hearer) sender.hearer->await();
}
ErrCode Realm::perform(std::string_view name, const Work& work) { return inside_->perform(name, work).err; }
void Realm::forceToDisk() { inside_->forceToDisk = true; }
void Realm::afterSaving(std::function<void()> call) { inside_->posts.push_back(std::move(call)); }
uint64_t Realm::generation() const { return Inside::generation; }
uint64_t stepOfLastMishap() { return lastMishap; }
void onRequests(std::function<bool(std::string_view request)> losesAnswer) { isOnTrial = std::move(losesAnswer); }
void leaveSave() { openSave->leaveFile(); }
void requestPatiently(const std::function<void()>& ask) {
    sender.isPatient = true;
    ask();
    sender.isPatient = false;
}
void countPrice(int64_t gold) { goldPaid += gold; }
ErrCode toldByItsScreen(ErrCode err) { return told = err; }
void agreeTo(std::optional<int64_t> gold) {
    if (gold) sender.price = std::min(*gold, sender.price.value_or(*gold));
}
std::optional<int64_t> agreedPrice() { return sender.price; }
bool requestAndHear(const std::function<void()>& ask, std::function<void(bool accepted)> answered) {
    const auto hearer = std::make_shared<Hearer>(Hearer{std::move(answered), sender.hearer});
    sender.hearer = hearer;
    ask();
    sender.hearer = hearer->outer;
    return hearer->open > 0;
}
bool isAnswerAwaited() { return unanswered && !unanswered->empty(); }
uint64_t awaitedTouch() {
    uint64_t last = 0;
    if (!unanswered) return last;
    for (const Request& each : *unanswered)
        if (each.isByTouch && !each.sender.isPatient && each.step < engine::stepCount()) last = std::max(last, each.step);
    return last;
}
void Realm::befallNextRequest(Mishap mishap) { inside_->mishaps.push_back(std::move(mishap)); }

Dice& Realm::dice() {
    Inside& inside = *inside_;
    if (!inside.dice) {
        const int64_t rolled = read<Counter>(Counter::ownerFor("dice of " + inside.diceName)).count;
        inside.dice.emplace(inside.seed, inside.diceName, inside.diceSubject, rolled);
    }
    return *inside.dice;
}
void Realm::useDiceOf(std::string_view name, int64_t subject) { inside_->useDiceOf(name, subject); }
uint64_t Realm::seed() const { return inside_->seed; }

int64_t Realm::now() const { return inside_->workTime ? *inside_->workTime : present(); }
int64_t Realm::present() const { return inside_->clock.now(); }
int64_t Realm::founded() const { return inside_->founded; }
bool Realm::isCatchingUp() const { return inside_->isCatchingUp; }
bool Realm::isClockByHand() const { return inside_->clock.isByHand(); }
void Realm::moveClock(int64_t seconds) {
    inside_->clock.move(seconds);
    engine::input::notePresence();  // of whoever does that
    inside_->isClockMoved = true;
}

void Realm::forEachSaved(const Save::Visit& visit) const { inside_->save.forEachPart(visit); }

Realm::Statistics Realm::statistics() const {
    Statistics statistics = inside_->statistics;
    statistics.rowsRead = inside_->rows.rowsRead();
    return statistics;
}

void LordEvent::at(Realm& realm, int64_t time, Uid lord, int64_t subject) const { realm.inside_->agenda.set({name_, lord, subject}, time); }
void LordEvent::cancel(Realm& realm, Uid lord, int64_t subject) const { realm.inside_->agenda.cancel({name_, lord, subject}); }
void LordEvent::follow(Realm& realm, std::optional<int64_t> time, Uid lord, int64_t subject) const {
    if (!time) cancel(realm, lord, subject);
    else if (time != when(realm, lord, subject)) at(realm, std::max(*time, realm.now()), lord, subject);
}
std::optional<int64_t> LordEvent::when(const Realm& realm, Uid lord, int64_t subject) const {
    return realm.inside_->agenda.when({name_, lord, subject});
}
