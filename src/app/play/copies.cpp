#include "app/play/copies.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <utility>

#include "state/realm/mishaps.h"

std::optional<int> play::awaitCopy(int mostSeconds) {
    static bool isCopy = false;
    const pid_t copy = fork();
    if (copy == 0) {
        const rlimit longest{rlim_t(mostSeconds), rlim_t(mostSeconds)};  // of the processor
        setrlimit(RLIMIT_CPU, &longest);
        alarm(4 * unsigned(mostSeconds));  // should it hang, or the machine be busy
        if (std::exchange(isCopy, true)) return {};
        std::atexit([] { _exit(1); });  // it never cleans up what the first one still needs
        leaveSave();
        return {};
    }
    int status = 0;
    const unsigned left = alarm(0);  // its copies have their own time
    waitpid(copy, &status, 0);
    alarm(left);
    return status;
}
