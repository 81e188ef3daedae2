#include "screens/developer/consoleClient.h"

#include "base/text/textRules.h"
#include "engine/dev/log.h"
#include "engine/time/clock.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatView.h"
#include "ui/panels/panels.h"

static void note(std::string_view what) { engine::log(engine::LogLevel::Info, "console client", std::string(what)); }

void consoleClient::testPythonSocket(int port) {
    const engine::Ref<consoleClient> self = this;  // held by the connection's handlers
    socket_.connect("127.0.0.1", port,
                    {.connected = [self] { self->onConnected(); },
                     .closed = [self] { self->onClosed("closed"); },
                     .failed = [self] { self->onClosed("no connection"); },
                     .data = [self](std::string_view text) { self->onReceiveData(text); }});
}

void consoleClient::onConnected() {
    note("connected");
    socket_.send("I'm consoleClient-------");
    closeScheduler_ = engine::scheduler().once(engine::ownerKey("consoleClient"), 3, [self = engine::Ref(this)] { self->doClose(); });
}

/// Asks the tool to hang up. Until it does, its commands are obeyed.
void consoleClient::doClose() {
    note("asks for the end");
    socket_.send("exit");
}

/// "open/NAME". Whatever follows a second slash is left out.
void consoleClient::onReceiveData(std::string_view text) {
    note("received " + std::string(text));
    const std::vector<std::string_view> words = VeskDStringSplit(text, "/");
    if (words.size() >= 2 && words[0] == "open") VeskDOpenPanel(words[1]);
}

void consoleClient::onClosed(std::string_view how) {
    note(how);
    engine::scheduler().cancel(closeScheduler_);
    socket_.close();  // lets go of the handlers, and so of this client
}

static const CheatAction connect("btnChatTest", [](cheatView&, std::string_view) { engine::create<consoleClient>()->testPythonSocket(); });
