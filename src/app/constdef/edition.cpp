/*
 * Settles the edition and the channel from the environment, each once at its first use; a named
 * channel decides the edition before GAME_EDITION is looked at.
 */
#include "app/constdef/edition.h"

#include <cstdlib>

static std::string_view environment(const char* name) {
    const char* value = std::getenv(name);
    // getenv gives null for a missing variable, from which no string_view may be made.
    return value ? value : "";
}

static Edition editionOf(std::string_view channel) {
    return channel == "en" || channel.starts_with("ko_") ? Edition::Wib : Edition::Yul;
}

Edition edition() {
    static const Edition chosen = [] {
        const auto channel = environment("GAME_CHANNEL");
        if (!channel.empty()) return editionOf(channel);
        return environment("GAME_EDITION") == "wib" ? Edition::Wib : Edition::Yul;
    }();
    return chosen;
}

std::string_view gGameDefaultChannel() {
    static const std::string_view channel = [] {
        const auto named = environment("GAME_CHANNEL");
        // Without a channel, edition() goes by GAME_EDITION alone, so the two never wait for each
        // other.
        return named.empty() ? byEdition<std::string_view>("ar", "en") : named;
    }();
    return channel;
}
