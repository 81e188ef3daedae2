#pragma once
#include <functional>
#include <string>

struct LiveCodeSample {
    virtual ~LiveCodeSample() = default;
    virtual std::string greet(int times);
    std::function<std::string()> handler();
    std::string name = "someone";
};
int countCalls();
int countOnceMade();
bool registerSample();  // the test's
std::string whatIsThrown();
