/*
 * Supplies the fixture for the flow tests: a stage whose frames stand for time, a machine driven
 * by it, and one string into which hooks and uncaught errors write.
 */
#pragma once
#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "ui/tabMachine/tabMachine.h"
#include "ui/tabMachine/tabs.h"

/// Runs flows that write down what happens in them.
class Flow : public testing::Test {
protected:
    struct Machine : tabMachine {
        explicit Machine(std::string& heard) : heard(heard) {}
        // Stopping may still run hooks and report errors, which needs this class's override and
        // the string.
        ~Machine() override { stop(); }
        void onUnCaughtException(const TabException& exception) override { heard += "!" + exception.errorMsg; }
        std::string& heard;
    };
    Tab::Entry say(std::string text) {
        return {[=, this] { heard += text; }};
    }
    auto write(std::string text) {
        return [=, this] { heard += text; };
    }
    /// What it has written in its first step of time.
    std::string begin(const Tab& tab) {
        heard.clear();
        machine.installTab(tab);
        machine.start();
        return heard;
    }
    std::string goesOn(float seconds) {
        // A second is 60 frames; rounding absorbs the inexact float product.
        stage.steps(int(std::lround(seconds * 60)));
        return heard;
    }
    std::string after(float seconds) {
        heard.clear();
        return goesOn(seconds);
    }
    std::string outputs() const { return engine::Value::list(machine.getOutputs()).json(); }

    engine::Stage stage;
    std::string heard;
    // Declared last and so destroyed first, while the string and the stage still exist.
    Machine machine{heard};
};
