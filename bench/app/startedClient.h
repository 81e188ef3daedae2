#pragma once
#include <sys/types.h>
#include <unistd.h>

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

/// The client as a player starts it: a process of its own, with a folder of its own.
class StartedClient {
public:
    StartedClient();
    ~StartedClient();
    std::filesystem::path player() const { return folder_ / "player"; }

    /// Without a window, to the script's end; the megabytes that it held then, if all went well.
    std::optional<double> play(std::string_view script);
    /// The processor's seconds up to the answer to one command. It ends only when they are read: what it does then would count too.
    std::optional<double> secondsUntil(std::string_view command);

    /// In a window of the display, or in one that nobody sees where there is none; with all threads of the renderer.
    /// At `hour` its clock shows that hour, whatever the time is.
    void openWindow(std::vector<std::string> options = {}, std::optional<int> hour = {});
    /// Until it writes that into its log; false when it ends instead, or takes a minute.
    bool waitFor(std::string_view words);
    /// How many cores all its threads keep busy during the next seconds; nothing when it has ended.
    std::optional<double> coresDuring(double seconds) const;
    /// That all its threads have taken since its start; nothing when it has ended.
    std::optional<double> processorSeconds() const;
    void close();

private:
    void start(std::vector<std::string> options, const std::vector<std::string>& environment, int input = STDIN_FILENO);
    double heldMB() const;

    std::filesystem::path folder_;
    pid_t process_ = 0;
    int log_ = -1;
};
