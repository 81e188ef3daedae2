#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/object/fn.h"
#include "engine/object/value.h"
#include "engine/phone/phone.h"

/// A phone for the client to run on: it answers every call into the native side, calls back as a real one would, and sells in a store.
/// What was paid there and not yet finished, and what was bound, stays in the player's folder, as such memories outlive the client.
class SimulatedPhone {
public:
    /// How the call-backs of a method come.
    enum Manner { Once, Late, Twice, Never, Refuse };  // Refuse: the store takes no money
    struct Call {
        std::string name;       // "UserSDKManager.login"
        std::string signature;  // on Android
        engine::Value arguments;
    };

    static SimulatedPhone& running();
    void start(engine::Platform platform);
    /// Back to the desktop.
    void stop();

    void behave(std::string method, Manner manner) { manners_[std::move(method)] = manner; }
    /// What the method gives back from now on; nothing: the call fails.
    void answer(std::string method, std::optional<engine::Value> value) { answers_[std::move(method)] = std::move(value); }
    /// Hears of every call twice: before the phone does it, and after.
    void watch(engine::Fn<> watcher) { watcher_ = std::move(watcher); }
    Manner manner() const { return manner_; }  // of the method that is being answered
    const std::vector<Call>& log() const { return log_; }
    int count(std::string_view name) const;

    /// The text that stands there in order on Android, under that name on iOS.
    static std::string argument(const Call& call, size_t place, std::string_view name);
    void callBack(std::string name, std::string text = {}, float seconds = 0.1f) { callBack(manner_, name, text, seconds); }
    /// For a method that is no longer being answered.
    void callBack(Manner manner, const std::string& name, const std::string& text, float seconds);

private:
    std::optional<engine::Value> called(std::string_view name, const engine::Value& given);
    std::vector<Call> log_;
    std::map<std::string, Manner, std::less<>> manners_;
    std::map<std::string, std::optional<engine::Value>, std::less<>> answers_;
    Manner manner_ = Once;
    engine::Fn<> watcher_;
};

/// Answers calls of a native class: what it gives back; its call-backs go through the phone.
struct NativeAnswer {
    using Answer = std::optional<engine::Value> (*)(SimulatedPhone& phone, const SimulatedPhone::Call& call);
    NativeAnswer(std::string_view name, Answer answer);
};
