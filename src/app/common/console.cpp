#include "app/common/console.h"

#include "app/play.h"
#include "engine/dev/commands.h"

void VeskDOpenConsole() {
    engine::addCommand("done", "a command of the play scripts: done tap Button_use; done help names them", [](std::span<const std::string> words) {
        std::string line;
        for (const std::string& word : words) line += (line.empty() ? "" : " ") + word;
        const play::Answer answer = play::command(line);
        return answer.ok ? answer.text : "error: " + answer.text;
    });
    engine::openConsole();
}
