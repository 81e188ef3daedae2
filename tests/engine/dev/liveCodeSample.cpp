// Built into the tests, and compiled again with other words while they run.
#include "liveCodeSample.h"

#include <map>
#include <stdexcept>

namespace {
int calls = 0;
std::map<std::string, int> remembered;
const std::string greeting = std::string("good ") + "day";
const char* const words[] = {"red", "green"};
const bool registered = registerSample();
std::string word(int i) { return words[i % 2]; }
}  // namespace

std::string LiveCodeSample::greet(int times) {
    ++remembered[name];
    return greeting + ", " + name + " " + word(times) + " " + std::to_string(remembered[name]);
}
std::function<std::string()> LiveCodeSample::handler() {
    return [this] { return "handled: " + greet(1); };
}
int countCalls() { return ++calls; }
int countOnceMade() {
    static int& count = *new int(100);
    return ++count;
}
std::string whatIsThrown() {
    try {
        throw std::runtime_error("a stone");
    } catch (const std::exception& thrown) {
        return thrown.what();
    }
}
