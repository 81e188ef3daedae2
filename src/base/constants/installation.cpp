/*
 * Views an environment variable's text without copying it; unset or empty gives the fallback.
 */
#include "base/constants/installation.h"

#include <cstdlib>

std::string_view installationSetting(const char* name, std::string_view otherwise) {
    const char* value = std::getenv(name);
    return value && *value ? value : otherwise;
}
