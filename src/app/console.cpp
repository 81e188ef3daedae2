#include "app/console.h"

#include "app/common/helpers/developer.h"
#include "app/play.h"
#include "engine/dev/commands.h"

std::string VeskDDebugDone(std::span<const std::string> words) {
    std::string line, answered;
    for (const std::string& word : words) line += (line.empty() ? "" : " ") + word;
    VeskDSafeCall(
        [&] {
            const play::Answer answer = play::consoleCommand(line);
            answered = answer.ok ? answer.text : "error: " + answer.text;
        },
        [&](const std::string& fault) { answered = "error: " + fault; });
    return answered;
}

void VeskDOpenConsole() {
    using Words = std::span<const std::string>;
    engine::addCommand("done", "a command of the play scripts: done tap Button_use; done help names them", VeskDDebugDone);
    engine::addCommand("stack", "the shown view and the panels over it", [](Words) { return VeskDGetPanelStackStr(); });
    engine::addCommand("meshBounds", "where each mesh begins and ends", [](Words) { return VeskDGetMeshBounds(); });
    engine::addCommand("fixUpdates", "goes on without what was fetched beside the installed client",
                       [](Words) { return VeskDFixUpdateData(), "done"; });
    engine::addCommand("clearUpdates", "removes what was fetched beside the installed client, and ends the game",
                       [](Words) { return VeskDClearUpdatePacker(), "done"; });
    engine::openConsole();
}
