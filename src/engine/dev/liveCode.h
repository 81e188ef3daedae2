#pragma once
#include <string>

namespace engine {
/// Puts a newly compiled object file in the place of the code that runs. Every function in it counts from its next call on;
/// variables keep their values, constants are made anew, and what registers itself does so again. Handlers made before go on with
/// their old text, yet the functions that they call are new. Call it between two steps.
///
/// Returns why the program has to be started again instead, or nothing when all went well. Members added to a class are not
/// noticed: they need a new start too.
std::string replaceCode(const std::string& objectFile);
}  // namespace engine
