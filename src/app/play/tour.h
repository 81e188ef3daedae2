#pragma once
#include <fstream>

#include "app/play/naming.h"
#include "app/play/pace.h"
#include "app/play/waitingWatch.h"

namespace play {
/// Looks on while a script is played: notes which screens open, and checks each when it has come to rest, also after every action on it.
/// tools/tour gathers the reports. They have a line for each finding, its cells parted by tabs:
///     played|console  SCREEN
///     flaw            SCREEN  KIND WHERE DETAIL
class Tour : public Pace {
public:
    /// Without a folder no pictures are drawn. One that is there already isn't drawn again: other tours run beside this one.
    Tour(const std::string& reportFile, std::string picturesFolder);
    ~Tour() override;
    static Tour* running();

    void finish();
    /// As NAME.LANGUAGE.png, with the next check.
    void picture(std::string name);
    void report(std::string_view screen, const std::vector<Flaw>& flaws);

private:
    void watch() override;
    void cameOnTop(const basePanel& panel) override;
    bool lookOver() override;
    void noteOpenScreens();
    void note(const basePanel& panel);
    void write(const std::string& line);
    std::vector<std::string> claimPictures();
    std::string pictureOf(std::string_view name) const;
    void takeAgainAtRest(const std::vector<std::string>& files);

    std::ofstream report_;
    std::set<std::string> written_, judgedLooks_;
    std::string picturesFolder_;
    std::vector<std::string> wantedPictures_;
    WaitingWatch waiting_;
    Naming naming_;
};
}  // namespace play
