#pragma once

/// How long the login host takes to answer: the average of three questions, one after the other, goes to the report service.
namespace pingModule {
void start();  // nothing where no host is set up (GAME_LOGIN_HOST, GAME_REPORT_HOST), or while a run is going on
}
