#pragma once
#include <fstream>

#include "app/play/pace.h"

namespace play {
/// Plays a script over a bad connection. When a screen sends a request for the first time, the process makes a copy of itself in which
/// nobody answers it, and judges there what the player has of that; the script goes on as if nothing had been. Its report has a Tour's
/// lines, for other flaws:
///     silent   he isn't told
///     waiting  an indicator stands on
///     dead     when he does the same again, nothing is sent
class LostAnswers : public Pace {
public:
    /// The folder gets a file for each trial. One that is there already isn't made again: other scripts are played beside this one.
    LostAnswers(const std::string& reportFile, std::string trialsFolder);
    ~LostAnswers() override;

private:
    struct Deed {
        std::string screen, command;
    };

    void watch() override;
    bool losesAnswer(std::string_view request);
    void judge();
    bool canTryAgain();
    bool sendsAgain(std::vector<Deed>::const_iterator from);
    void report(std::string_view flaw);

    std::ofstream report_;
    std::string trialsFolder_;
    std::vector<Deed> deeds_;
    bool isRepeatable_ = false, isActing_ = false;  // the last one, while it goes on

    // In the copy.
    std::string request_, screen_;  // that was lost, and where
    bool isJudging_ = false, isSentAgain_ = false;
};
}  // namespace play
