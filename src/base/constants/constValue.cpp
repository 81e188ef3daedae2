/*
 * Asks the installation's settings for the network test host on each call.
 */
#include "base/constants/constValue.h"

#include "base/constants/installation.h"

std::string_view gConstValue::network_test_host() { return installationSetting("GAME_NETWORK_TEST_HOST", "example.com"); }
