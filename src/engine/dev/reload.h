#pragma once
#include "engine/object/fn.h"

namespace engine {
struct Reloading {
    Fn<const std::string&> changed;  // a file of the project, read anew or running already: what is open may want to show it
    std::function<std::vector<std::string>()> leave;  // ends all, and gives the arguments with which the program starts again there
};
/// For developers. What changes in res/ is read anew; a changed source goes on in the running program, with its state kept; after
/// a changed header the program is built and started again.
void startReloading(Reloading options);
void stopReloading();

/// Compiles one source of the project the way it was built, each function and variable in a section of its own, perhaps with the
/// text of another file. Returns what is wrong with it.
std::string compileAlone(const std::string& source, const std::string& object, const std::string& text = {});
}  // namespace engine
