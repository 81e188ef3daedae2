#include "app/constdef/constValue.h"

#include "app/constdef/installation.h"

std::string_view gConstValue::network_test_host() { return installationSetting("GAME_NETWORK_TEST_HOST", "example.com"); }
