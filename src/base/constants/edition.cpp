/*
 * Settles the edition and the sales channel from the installation's settings, each once, at its
 * first call.
 */
#include "base/constants/edition.h"

#include "base/constants/installation.h"

static Edition editionOf(std::string_view channel) {
    return channel == "en" || channel.starts_with("ko_") ? Edition::Wib : Edition::Yul;
}

Edition edition() {
    static const Edition chosen = [] {
        const auto channel = installationSetting("GAME_CHANNEL");
        // A named channel outranks GAME_EDITION: "ko_ios" gives Wib even beside "yul".
        if (!channel.empty()) return editionOf(channel);
        return installationSetting("GAME_EDITION") == "wib" ? Edition::Wib : Edition::Yul;
    }();
    return chosen;
}

std::string_view gGameDefaultChannel() {
    static const std::string_view channel = [] {
        const auto named = installationSetting("GAME_CHANNEL");
        // Without a channel, edition() has gone by GAME_EDITION, so the two agree.
        return named.empty() ? byEdition<std::string_view>("ar", "en") : named;
    }();
    return channel;
}
