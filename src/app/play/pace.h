#pragma once
#include "app/play/rest.h"

class basePanel;

namespace play {
/// While one stands, commands act as a player does: on a screen that has come to rest. Without it, as in tests and for the console of a
/// running client, they act at once.
class Pace {
public:
    Pace();
    virtual ~Pace();
    Pace(const Pace&) = delete;
    Pace& operator=(const Pace&) = delete;
    static bool isSet();

protected:
    void expectChange();
    void settle();

    virtual void watch();  // after every step
    virtual void cameOnTop(const basePanel& panel);
    /// Takes one step, whoever looks, so that a script plays the same. False when another screen came up in it.
    virtual bool lookOver();

private:
    engine::OwnerId top_ = 0;
    std::optional<RestWatch> pending_;  // until the screen rests
};
}  // namespace play
