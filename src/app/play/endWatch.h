#pragma once
#include <fstream>

#include "app/play/pace.h"

namespace play {
/// While a script is played, each screen that comes to rest is left open in a copy of the process until what it is about has ended.
class EndWatch : public Pace {
public:
    /// The folder gets a file for each trial. One that is there already isn't made again: other scripts are played beside this one.
    EndWatch(const std::string& reportFile, std::string trialsFolder);

private:
    bool lookOver() override;

    std::ofstream report_;
    std::string trialsFolder_;
};
}  // namespace play
