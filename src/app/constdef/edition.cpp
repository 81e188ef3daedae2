#include "app/constdef/edition.h"

#include <cstdlib>
#include <string_view>

Edition edition() {
    static const Edition chosen = [] {
        const char* name = std::getenv("GAME_EDITION");
        return name && std::string_view(name) == "wib" ? Edition::Wib : Edition::Yul;
    }();
    return chosen;
}
