/*
 * Opens the developer console and gives it the game's own commands beside those of the engine. The
 * commands are registered first, then the console is opened with the account service's secret, and
 * only when that succeeds is the secret written to the player's folder. A play command passes
 * through VeskDDebugDone, which turns both refusals and faults into text.
 */
#include "app/console.h"

#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "app/play.h"
#include "engine/dev/commands.h"
#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "state/realm/accountService.h"
#include "ui/developer.h"

/// Only the player can read it, from its first moment on.
static void keepSecret(const std::string& secret) {
    const std::filesystem::path folder = engine::playerFolder();
    std::string file = folder / "console-XXXXXX";
    // mkstemp makes a new file that only its owner may read or write, and fills in the X letters
    // of the name.
    const int out = mkstemp(file.data());
    bool isKept = out >= 0 && write(out, secret.data(), secret.size()) == ssize_t(secret.size());
    close(out);
    // Renaming within the folder swaps the file in at once, so a reader of console.secret never
    // meets a half-written one. A short write leaves the former file in place.
    isKept = isKept && rename(file.c_str(), (folder / "console.secret").c_str()) == 0;
    if (!isKept) engine::log(engine::LogLevel::Error, "console", "nobody can open it: no secret can be kept in " + folder.native());
}

std::string VeskDDebugDone(std::span<const std::string> words) {
    std::string line, answered;
    // The console hands over separate words while the play scripts take one line, so {"tap",
    // "Button_use"} becomes "tap Button_use".
    for (const std::string& word : words) line += (line.empty() ? "" : " ") + word;
    VeskDSafeCall(
        [&] {
            const play::Answer answer = play::consoleCommand(line);
            answered = answer.ok ? answer.text : "error: " + answer.text;
        },
        [&](const std::string& fault) { answered = "error: " + fault; });
    return answered;
}

void VeskDOpenConsole(int port) {
    using Words = std::span<const std::string>;
    engine::addCommand("done", "a command of the play scripts: done tap Button_use; done help names them", VeskDDebugDone);
    engine::addCommand("stack", "the shown view and the panels over it", [](Words) { return VeskDGetPanelStackStr(); });
    engine::addCommand("meshBounds", "where each mesh begins and ends", [](Words) { return VeskDGetMeshBounds(); });
    engine::addCommand("fixUpdates", "goes on without what was fetched beside the installed client",
                       [](Words) { return VeskDFixUpdateData(), "done"; });
    engine::addCommand("clearUpdates", "removes what was fetched beside the installed client, and ends the game",
                       [](Words) { return VeskDClearUpdatePacker(), "done"; });
    if (const std::string secret = accountService::secret(); engine::openConsole(secret, port)) keepSecret(secret);
}
