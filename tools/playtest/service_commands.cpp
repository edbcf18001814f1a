/*
 * Adds the commands `service`, `billing` and `lose`, which change the world around the game
 * instead of touching its pages. RunService splits its line into a command and the rest, and takes
 * the command either as a fault to set or as one of its own actions. RunBilling only chooses a
 * fault of the sandbox store. Words that neither knows throw Driver::Failure, and an answer comes
 * back as text, empty when there is nothing to tell.
 */
#include "tools/playtest/service_commands.h"

#include "app/start/game_controller.h"
#include "app/start/services.h"
#include "engine/basics/json.h"
#include "engine/basics/numbers.h"
#include "engine/platform/paths.h"
#include "framework/core/platform/game_context.h"
#include "online/service/local_service.h"
#include "shop/ads_purchases/billing/sandbox/sandbox_billing.h"

using namespace Engine;
using Cloud::ServiceFault;

namespace {

// Without a blank, find gives npos and min turns it into the length, so the whole text is the word
// and the rest is empty. The rest keeps its inner blanks, which lets `put` split it again into a
// path and its JSON.
std::pair<std::string, std::string> SplitWord(const std::string& text) {
    const auto blank = std::min(text.find(' '), text.size());
    return {text.substr(0, blank), std::string(Trim(text.substr(blank)))};
}

// The default stands in for empty text only; std::stod throws on text that doesn't begin with a
// number.
double Number(const std::string& text, double otherwise) {
    return text.empty() ? otherwise : std::stod(text);
}

std::string RunService(Driver& driver, const std::string& line) {
    Cloud::LocalService* service = OwnService();
    if (!service) throw Driver::Failure{"the game has no service of its own"};
    const auto [command, rest] = SplitWord(line);
    const std::map<std::string, ServiceFault> faults{
        {"good", ServiceFault::None}, {"refuse", ServiceFault::Refuse},
        {"slow", ServiceFault::Slow}, {"rubbish", ServiceFault::Rubbish},
        {"lost", ServiceFault::Lost}, {"missing", ServiceFault::MissingDependencies}};
    if (const auto fault = faults.find(command); fault != faults.end()) {
        service->SetFault(fault->second, Number(rest, 3));
        service->Start();  // unless it runs
        // True for `slow` alone, so every other fault word, `good` included, turns it off again.
        driver.LetNetworkTakeTime(fault->second == ServiceFault::Slow);
    } else if (command == "gone") {
        // The service stays stopped until a fault word, such as `good`, starts it again.
        service->Stop();
    } else if (command == "ahead") {
        // Counted in days: `ahead 2` sets 172800 seconds, a bare `ahead` one day.
        service->SetAhead(Number(rest, 1) * 86400);
        // The game has to ask for the time and get 0.2 seconds for the answer before its clock is
        // read below.
        Game::GameController::Instance()->GetInternetTime();
        driver.Wait(0.2);
        return Pellam::GameContext::Now().ToString("yyyy-MM-dd HH:mm:ss") + "\n";
    } else if (command == "configuration") {
        service->SetConfiguration(rest);
    } else if (command == "get") {
        return WriteJson(service->Read(rest)) + "\n";
    } else if (command == "log") {
        std::string lines;
        for (const Value& row : service->ReadLog(static_cast<int>(Number(rest, 10))))
            lines += Fmt("{0} {1} {2} {3}\n", row["SerialNo"], row["EventTime"], row["EventCategory"],
                         row["SubCategory"]);
        return lines;
    } else if (command == "put") {
        const auto [path, json] = SplitWord(rest);
        service->Write(path, ParseJson(json));
    } else {
        throw Driver::Failure{"a service can't \"" + command + "\""};
    }
    return "";
}

// `billing good` and the faults of the sandbox store, in small letters.
std::string RunBilling(const std::string& fault) {
    using Pellam::IAP::BillingFault, Pellam::IAP::SandboxBilling;
    const std::map<std::string, BillingFault> faults{
        {"good", BillingFault::None},       {"refuse", BillingFault::Refuse},
        {"timeout", BillingFault::TimeOut}, {"late", BillingFault::Late},
        {"lost", BillingFault::Lost},       {"twice", BillingFault::Twice},
        {"forged", BillingFault::Forged},   {"nosetup", BillingFault::NoSetup}};
    const auto found = faults.find(fault);
    if (found == faults.end()) throw Driver::Failure{"the store can't \"" + fault + "\""};
    // A static value, so it holds for later purchases until somebody sets it again, as the
    // stubborn player does too.
    SandboxBilling::Fault = found->second;
    return "";
}

}  // namespace

void AddServiceCommand(Driver& driver) {
    driver.AddCommand("billing", RunBilling);
    driver.AddCommand("lose", [&driver](const std::string&) {
        // Doesn't fail when the folder is already gone. The files are removed first, and the
        // answer is that of `kill`.
        std::filesystem::remove_all(Paths::Persistent());
        return driver.Execute("kill");
    });
    driver.AddCommand("service", [&driver](const std::string& line) { return RunService(driver, line); });
}
