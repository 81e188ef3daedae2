#pragma once
#include <string_view>

/// What whoever installs the client may set from outside: the environment variable of that name, else `otherwise`.
std::string_view installationSetting(const char* name, std::string_view otherwise = {});
