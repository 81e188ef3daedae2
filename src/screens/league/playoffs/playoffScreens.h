#pragma once
#include <string>
#include <string_view>

#include "base/records/league.h"

class basePanel;
class timerLabel;
namespace engine {
class Button;
class Text;
}  // namespace engine

/// What the screens of the playoffs have in common.
namespace playoffScreens {
/// The page that fits what the playoffs are at.
void open();
/// When they go on, a page of theirs gives way to the next, as soon as nothing stands above it.
void follow(basePanel& page);
void bindRules(engine::Button& button);
void bindPrizes(engine::Button& button);  // of the season that runs
std::string titleOfGroup(const std::string& letter);

/// Asks for an alliance's card; the open screen of that name waits for it.
void askForCard(std::string_view screen, int64_t kid, int64_t aid);
/// For the screen's message listener: it opens the card that it asked for. Any answer ends its waiting.
void showCards(basePanel& screen);
}  // namespace playoffScreens

/// What the player's alliance can do for its next match, on whichever screen shows that match.
class ownPlayoffMatch {
public:
    struct Parts {
        engine::Button &selectTime, &enter, &manager;
        engine::Text &time, &next;  // the second while no button stands there
    };
    ownPlayoffMatch(Parts parts, std::string_view screen);
    void hide();
    /// The buttons that fit its state; false: none does.
    bool showButtons();
    /// What the season waits for; false: nothing that counts down.
    bool countDown();
    /// Until the match begins, or ends; whoever has wounded soldiers reads that they keep him out.
    void countToMatch();
    /// After a match that it survived, until the times of the next one are chosen; false: it has another state.
    bool countToNextTimes();

private:
    Parts parts_;
    timerLabel &time_, &next_;
};
