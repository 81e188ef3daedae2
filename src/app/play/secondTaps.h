#pragma once
#include <fstream>

#include "app/play/pace.h"

namespace play {
/// Plays a script over a slow connection. When a screen sends a request for the first time, the process makes copies of itself in which
/// the answer is late. In one the player waits; in the other he takes it that nothing has happened and does the same again, also through
/// a dialog that has closed. The script goes on as if nothing had been. Its report has a Tour's lines, for another flaw:
///     twice    the second time cost him goods or soldiers too
///     unsaid   he pays, and nothing shows that he waits
class SecondTaps : public Pace {
public:
    /// The folder gets a file for each trial. One that is there already isn't made again: other scripts are played beside this one.
    SecondTaps(const std::string& reportFile, std::string trialsFolder);
    ~SecondTaps() override;

private:
    struct Deed {
        std::string screen, command;  // empty: it can't be done again
    };

    void watch() override;
    void hear(std::string_view request);
    void tryOut(std::string_view request);
    void judge();
    bool showsNothing() const;
    void doAgain();
    void awaitAnswers() const;

    std::ofstream report_;
    std::string trialsFolder_;
    std::vector<Deed> deeds_;
    bool isRepeatable_ = false;  // the last one

    // In the copy.
    std::string request_, screen_;  // whose answer is late, and where it was asked
    int64_t since_ = 0;
    bool isJudging_ = false, isSentAgain_ = false;
};
}  // namespace play
