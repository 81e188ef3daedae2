#include "base/replacements.h"

#include <filesystem>

#include "engine/phone/phone.h"
#include "engine/store/files.h"

void takeReplacements() {
    if (engine::build() != engine::Build::Developer) return;
    for (const char* replacement : {"/updateTest/res", "/updatePersion/res"})
        if (const std::string folder = engine::playerFolder() + replacement; std::filesystem::is_directory(folder))
            engine::addLayer(folder);
}
