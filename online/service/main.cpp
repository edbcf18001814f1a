/*
 * Runs the local service as a process of its own. The options are checked, the service is started
 * on its folder and port, its settings are printed as shell exports, and the main thread then
 * sleeps until SIGINT or SIGTERM arrives. Leaving Serve destroys the service; an exception from it
 * ends the process with 1, wrong options with 2.
 */
#include <csignal>
#include <cstdio>
#include <exception>
#include <string>

#include "engine/basics/numbers.h"
#include "online/service/local_service.h"

namespace {

const char* const usage =
    "usage: cloud --port N --data FOLDER   one service for several games on this machine\n"
    "It prints the environment in which a game uses it, and runs until it is interrupted.\n";

void Serve(int port, const std::string& folder) {
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    // Later threads inherit this mask, so a signal waits for sigwait below instead of killing the
    // process before the service is destroyed.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before there are other threads

    Cloud::LocalService service(folder);
    service.Start(port);
    std::puts("export SOLITAIRE_SERVICES=hosted");
    for (const auto& [name, value] : service.GameSettings()) {
        std::string variable = "SOLITAIRE_" + name;
        for (char& c : variable) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
        std::printf("export %s='%s'\n", variable.c_str(), value.c_str());
    }
    // Into a pipe the output is buffered in full, and a reader would see nothing while the process
    // waits.
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
}

}  // namespace

int main(int count, char** arguments) {
    std::string port, folder;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string option = arguments[i];
        if (option == "--port") port = arguments[i + 1];
        if (option == "--data") folder = arguments[i + 1];
    }
    const int number = Engine::ParseInt(port).value_or(0);
    // Five are the program's name and two pairs. A port of 0 is refused, since the caller has to
    // name one.
    if (count != 5 || folder.empty() || number < 1 || number > 65535) {
        std::fputs(usage, stderr);
        return 2;
    }
    try {
        Serve(number, folder);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
