#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/loop/loop.h"

int main(int argc, char** argv) {
    const engine::BackgroundEnd end;
    setenv("LOG_LEVEL", "2", false);  // many tests read the warnings
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
