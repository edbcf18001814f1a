/*
 * Plays the game from lines of text, on a clock that moves only when told to. Execute takes the
 * first word of a line as the command and passes the rest to its entry in `commands`. Commands
 * that act feed the pointer, touches or keys and then call Frame, which advances the clock and the
 * game together; those that look find nodes by path in the current scene. What cannot be done is
 * thrown as Failure. The game's console output gathers in `gameLog` until TakeLog fetches it.
 */
#include "tools/playtest/driver.h"

#include <fstream>
#include <mutex>
#include <sstream>

#include "engine/basics/console.h"
#include "engine/basics/fmt.h"
#include "engine/graphics/pixels.h"
#include "engine/host/application.h"
#include "engine/input/keys.h"
#include "engine/input/pointer.h"
#include "engine/input/touches.h"
#include "engine/platform/thread_pool.h"
#include "engine/scene/draw_list.h"
#include "engine/scene/scene.h"
#include "engine/widgets/text.h"

using namespace Engine;

namespace {

constexpr double FrameTime = 1.0 / 60;

// Guards `gameLog`. Both live outside the Driver, so the console listener needs no pointer to one.
std::mutex logLock;
std::string gameLog;

// Cuts the first word and the blanks after it off the line: "tap Shop/Buy" returns "tap" and
// leaves "Shop/Buy". A blank line gives "" and becomes empty. `min` turns a search that found
// nothing into the end of the line.
std::string Word(std::string& line) {
    const auto start = std::min(line.find_first_not_of(" \t"), line.size());
    const auto end = std::min(line.find_first_of(" \t", start), line.size());
    std::string word = line.substr(start, end - start);
    line.erase(0, std::min(line.find_first_not_of(" \t", end), line.size()));
    return word;
}

std::string TextOf(Node& node) {
    const Text* text = node.GetInChildren<Text>(false);
    return text ? text->GetText() : "";
}

// So that scripts can write 12,500 as 12500.
std::string WithoutCommas(std::string text) {
    std::erase(text, ',');
    return text;
}

}  // namespace

Driver::Driver(SteppedClock& clock, Renderer::Options window) : clock(clock), host(std::move(window)) {
    Console::Listen([](const ConsoleEntry& entry) {
        const std::lock_guard guard(logLock);
        gameLog += entry.text + "\n";
    });
    // The comma expressions do the work and then answer with "". The functions hold a pointer to
    // this driver, so it must stay where it is while they are in use.
    commands = {
        {"wait", [&](const std::string& seconds) { return Wait(std::stod(seconds)), ""; }},
        {"until", [&](const std::string& rest) { return WaitUntil(rest), ""; }},
        {"tap", [&](const std::string& target) { return Tap(target), ""; }},
        {"drag", [&](const std::string& numbers) { return Drag(numbers), ""; }},
        {"pinch", [&](const std::string& numbers) { return Pinch(numbers), ""; }},
        {"wheel", [&](const std::string& numbers) { return Wheel(numbers), ""; }},
        {"back", [&](const std::string&) { return Keys::PressBack(), Frame(), ""; }},
        {"type",
         [&](const std::string& text) {
             TextReceiver* receiver = Keys::Focused();
             if (!receiver) throw Failure{"no field has the focus"};
             return receiver->OnText(text), Frame(), "";
         }},
        {"expect", [&](const std::string& rest) { return Expect(rest), ""; }},
        {"shot", [&](const std::string& file) { return Shot(file), ""; }},
        {"tree", [&](const std::string& path) { return Tree(path); }},
        {"log", [&](const std::string&) { return TakeLog(); }},
        {"quit",
         [&](const std::string&) {
             Application::Quit();
             return "";
         }},
        {"kill", [&](const std::string&) { return ended = killed = true, ""; }},
    };
}

std::string Driver::Execute(const std::string& line) {
    // A # makes a comment only as the very first character; further on it belongs to the argument,
    // as in a text to type.
    std::string rest = line.substr(0, line.find('#') == 0 ? 0 : line.size());
    const std::string name = Word(rest);
    if (name.empty()) return "";
    const auto command = commands.find(name);
    if (command == commands.end()) throw Failure{"there is no command \"" + name + "\""};
    std::string answer = command->second(rest);
    // Checked after each command, whichever one led to quitting, and done once because `ended` is
    // then set. "kill" sets `ended` itself and so skips these steps.
    if (Application::Quitting() && !ended) {
        Application::TellQuit();
        ThreadPool::StopAll();
        ended = true;
    }
    return answer;
}

void Driver::Frame() {
    clock.Advance(FrameTime);
    host.Step(FrameTime);
    // Here the web pool gets a wait limited to one frame's length, so an answer may take several
    // frames to come. Otherwise the frame goes on only when the pools are idle, which keeps runs
    // repeatable.
    if (networkTakesTime) {
        ThreadPool::Web().WaitIdle(std::chrono::duration<double>(FrameTime));
        ThreadPool::Instance().WaitIdle();
    } else {
        ThreadPool::WaitAllIdle();  // what workers do takes no time on the stepped clock
    }
    if (!host.Headless()) {
        host.Draw();
        host.Present();
    }
}

void Driver::Wait(double seconds) {
    // The small remainder absorbs rounding, so that 1 second is 60 frames and not 61. Parts of a
    // frame count as a whole one: 0.02 seconds take two.
    for (double left = seconds; left > 1e-6; left -= FrameTime) Frame();
}

// Nodes that can be seen and whose names, with those of their ancestors, end in the path. The topmost wins.
Node* Driver::FindVisible(const std::string& path) const {
    std::vector<std::string> names;
    std::istringstream parts(path);
    for (std::string part; std::getline(parts, part, '/');) names.push_back(part);
    if (names.empty()) return nullptr;
    Node* found = nullptr;
    Scene::Current().Root().Visit(false, [&](Node& node) {
        if (node.name != names.back()) return;
        // The last name has matched already; the others are looked for from there upwards.
        // Ancestors that do not match are passed over, so "Shop/Buy" also finds a Buy in a Panel
        // in Shop.
        size_t matched = 1;
        for (const Node* above = node.Parent(); above && matched < names.size(); above = above->Parent())
            if (above->name == names[names.size() - 1 - matched]) ++matched;
        if (matched == names.size()) found = &node;
    });
    return found;
}

Node& Driver::Visible(const std::string& path) const {
    if (Node* node = FindVisible(path)) return *node;
    throw Failure{"no visible node \"" + path + "\""};
}

void Driver::Tap(const std::string& target) {
    float x = 0, y = 0;
    // Two numbers are a point, tapped without asking what is there.
    if (std::sscanf(target.c_str(), "%f %f", &x, &y) == 2) return TapAt({x, y});
    Node& node = Visible(target);
    // Worked out anew at each use, because the node may move while the loop below runs frames.
    const auto place = [&node] { return node.LocalToWorld(node.LocalRect().Center()); };
    while (!Pointer::Instance().CanMean(place())) Frame();  // whoever knows its name has seen it
    const Vec2 middle = place();
    const Node* top = Pointer::TopmostAt(middle);
    if (!top) throw Failure{"nothing at \"" + target + "\" takes a touch"};
    // A label on a button may be named as well as the button.
    const PointerListener* wanted = node.GetInParents<PointerListener>();
    // The touch may land on something inside the node, or on something that shares its nearest
    // listener. Without a listener at or above the node, only the first will do.
    if (!top->IsInside(node) && (!wanted || top->GetInParents<PointerListener>() != wanted))
        throw Failure{"\"" + target + "\" is covered by " + top->Path()};
    TapAt(middle);
}

void Driver::TapAt(Vec2 point) {
    Pointer::Instance().Press(point);
    // Two frames pass with the finger down, so that the game gets to see it held before the
    // release.
    Frame();
    Frame();
    Pointer::Instance().Release(point);
    Frame();
}

void Driver::Drag(const std::string& numbers) {
    Vec2 from, to;
    float seconds = 0.3f;
    if (std::sscanf(numbers.c_str(), "%f %f %f %f %f", &from.x, &from.y, &to.x, &to.y, &seconds) < 4)
        throw Failure{"drag X1 Y1 X2 Y2 S"};
    // The seconds may be left out; 0.3 gives 18 frames. With at least two, even a drag of no
    // duration has a point on the way.
    const int frames = std::max(2, static_cast<int>(seconds / FrameTime));
    Pointer::Instance().Press(from);
    for (int i = 1; i <= frames; ++i) {
        Frame();
        // At the last step the fraction is exactly 1, so the finger reaches the end before it is
        // lifted.
        Pointer::Instance().Move(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    }
    Pointer::Instance().Release(to);
    Frame();
}

// Two fingers at the same height, moving apart or together.
void Driver::Pinch(const std::string& numbers) {
    Vec2 middle;
    float from = 0, to = 0, seconds = 0.3f;
    if (std::sscanf(numbers.c_str(), "%f %f %f %f %f", &middle.x, &middle.y, &from, &to, &seconds) < 4)
        throw Failure{"pinch X Y FROM TO S"};
    const int frames = std::max(2, static_cast<int>(seconds / FrameTime));
    for (int i = 0; i <= frames; ++i) {
        // FROM and TO are distances between the fingers: 100 to 300 starts 50 to either side of
        // the middle and ends at 150.
        const Vec2 half{(from + (to - from) * static_cast<float>(i) / static_cast<float>(frames)) / 2, 0};
        // Both fingers go down at the starting distance, before the first move.
        if (i == 0) Touches::Press(1, middle - half), Touches::Press(2, middle + half);
        Touches::Move(1, middle - half);
        Touches::Move(2, middle + half);
        Frame();
    }
    Touches::Release(1);
    Touches::Release(2);
    Frame();
}

void Driver::Wheel(const std::string& numbers) {
    Vec2 at;
    float notches = 0;
    if (std::sscanf(numbers.c_str(), "%f %f %f", &at.x, &at.y, &notches) < 3)
        throw Failure{"wheel X Y NOTCHES"};
    Pointer::Instance().Wheel(at, notches);
    Frame();
}

void Driver::WaitUntil(const std::string& arguments) {
    std::string rest = arguments;
    const std::string path = Word(rest);
    const double seconds = rest.empty() ? 10 : std::stod(rest);
    // Looks before each frame, so a node already visible costs no time.
    for (double left = seconds; left > 0; left -= FrameTime) {
        if (FindVisible(path)) return;
        Frame();
    }
    throw Failure{Fmt("\"{0}\" did not show within {1} s", path, seconds)};
}

void Driver::Expect(const std::string& arguments) {
    // The path ends at the first blank, and the rest is the text, blanks included. A shown
    // "12,500" matches both "12,500" and "12500".
    std::string text = arguments;
    const std::string path = Word(text);
    const std::string shown = TextOf(Visible(path));
    if (shown != text && WithoutCommas(shown) != text)
        throw Failure{"\"" + path + "\" shows \"" + shown + "\""};
}

std::string Driver::Tree(const std::string& path) const {
    std::ostringstream out;
    Node& top = path.empty() ? Scene::Current().Root() : Visible(path);
    // Made from the whole scene even if only a part is printed, since what covers a node may lie
    // outside that part.
    const DrawList list(Scene::Current().Root());
    const std::function<void(Node&, int)> print = [&](Node& node, int depth) {
        // Leaves out everything below an inactive node as well.
        if (!node.Active()) return;
        const Vec2 middle = node.LocalToWorld(node.LocalRect().Center());
        const Vec2 size = node.Size();
        out << std::string(static_cast<size_t>(depth) * 2, ' ') << node.name << "  at "
            << std::lround(middle.x) << ' ' << std::lround(middle.y) << "  size " << std::lround(size.x)
            << 'x' << std::lround(size.y);
        if (const Text* text = node.Get<Text>()) out << "  \"" << text->GetText() << '"';
        if (node.Get<PointerListener>()) {
            const DrawList::Item* top = list.Touched(middle);
            // Judged at the middle of the node alone. What lies on top there must pass its touches
            // to this very node, as a label on a button does.
            const bool reached =
                top && top->interactable &&
                top->graphic->GetNode().GetInParents<PointerListener>() == node.Get<PointerListener>();
            out << (reached ? "  touchable" : "  covered");
        }
        out << '\n';
        for (const auto& child : node.Children()) print(*child, depth + 1);
    };
    print(top, 0);
    return out.str();
}

void Driver::Shot(const std::string& file) {
    // Drawn here because Frame draws nothing when headless. Without a file name the picture is
    // still drawn and read, but not saved.
    host.Draw();
    const Pixels screen = host.ReadPixels();
    if (file.empty()) return;
    const auto png = EncodePng(screen);
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    // Catches a file that could not be opened as well as a failed write.
    if (!out) throw Failure{file + " cannot be written"};
}

std::string Driver::TakeLog() {
    // Reading and emptying happen under one lock, so no entry gets lost in between or is returned
    // twice.
    const std::lock_guard guard(logLock);
    return std::exchange(gameLog, {});
}
