/*
 * Finds the folders the game reads and writes, and locks the player's folder against a second
 * game. Resources are looked up once; the player's folder is kept in PersistentFolder, set by
 * SetPersistent or, at the first question, from the environment. Device and Pictures are derived
 * from it at each call, so they follow a change.
 */
#include "engine/platform/paths.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <string>
#include <thread>

#include "engine/basics/console.h"
#include "engine/platform/atomic_file.h"

namespace Engine::Paths {
namespace {

namespace fs = std::filesystem;

fs::path FromEnvironment(const char* name) {
    const char* value = std::getenv(name);
    // An unset variable and an empty one look the same to the callers.
    return value ? value : "";
}

fs::path FindResources() {
    if (const fs::path chosen = FromEnvironment("SOLITAIRE_RESOURCES"); !chosen.empty()) return chosen;
    const fs::path beside = fs::read_symlink("/proc/self/exe").parent_path();
    const fs::path above = beside.parent_path() / "resources";
    // The folder above is taken only if it exists and the one beside the program doesn't. If both
    // are missing, the answer is the one beside.
    return !fs::exists(beside / "resources") && fs::exists(above) ? above : beside / "resources";
}

fs::path DefaultPersistent() {
    // The standard for these folders says that a relative path is to be ignored.
    if (const fs::path data = FromEnvironment("XDG_DATA_HOME"); data.is_absolute()) return data / "solitaire";
    const fs::path home = FromEnvironment("HOME");
    return (home.empty() ? fs::current_path() : home) / ".local/share/solitaire";
}

// The desktop's list of folders has lines like XDG_PICTURES_DIR="$HOME/Pictures".
fs::path PicturesOfDesktop() {
    const fs::path home = FromEnvironment("HOME"), chosen = FromEnvironment("XDG_CONFIG_HOME");
    std::ifstream list((chosen.is_absolute() ? chosen : home / ".config") / "user-dirs.dirs");
    const std::string start = "XDG_PICTURES_DIR=\"", own = "$HOME/";
    for (std::string line; std::getline(list, line);) {
        if (!line.starts_with(start)) continue;
        // The start has 18 characters; with the closing quote at 32, the 14 of "$HOME/Pictures"
        // remain. If the closing quote is missing, rfind hits the opening one at 17, the length
        // wraps to a huge number and the rest of the line is taken.
        const std::string place = line.substr(start.size(), line.rfind('"') - start.size());
        return place.starts_with(own) ? home / place.substr(own.size()) : fs::path(place);
    }
    return home / "Pictures";
}

fs::path& PersistentFolder() {
    static fs::path folder;
    return folder;
}

}  // namespace

fs::path Resources() {
    static const fs::path folder = FindResources();
    return folder;
}

fs::path Persistent() {
    if (PersistentFolder().empty()) SetPersistent(DefaultPersistent());
    return PersistentFolder();
}

void SetPersistent(const fs::path& folder) {
    fs::create_directories(folder);
    const fs::path whole = fs::absolute(folder).lexically_normal();
    // A path that ends in a slash has no filename, and parent_path takes the slash off. Device
    // needs this: it appends to the name, and "/a/b/" would put its folder inside the player's
    // instead of beside it.
    PersistentFolder() = whole.has_filename() ? whole : whole.parent_path();
}

fs::path Device() {
    // Unlike /, += adds no separator: "/a/b" becomes "/a/b.cloud". It changes the returned copy,
    // not the stored path.
    return Persistent() += ".cloud";
}

fs::path Pictures() {
    const fs::path own = Persistent() / "Pictures";
    const fs::path shared = Persistent() == DefaultPersistent() ? PicturesOfDesktop() : own;
    // The desktop's list or a missing HOME can yield a relative path, which would depend on the
    // working folder.
    const fs::path folder = shared.is_absolute() ? shared : own;
    fs::create_directories(folder);
    return folder;
}

void ClaimPersistent(std::chrono::milliseconds patience) {
    const auto end = std::chrono::steady_clock::now() + patience;
    // Never closed: the system gives the lock back with the process, so a killed game leaves none behind.
    const int lock = open((Persistent() / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    while (lock >= 0) {
        // Asks without blocking and tries again every 50 ms, since a blocking flock would know no
        // patience. Even with a patience of zero it tries once.
        if (flock(lock, LOCK_EX | LOCK_NB) == 0) {
            // Opens the same file a second time. Closing that doesn't give up the lock, because
            // flock belongs to the first open descriptor.
            std::ofstream(Persistent() / "lock") << getpid();
            // Only now, with the lock held, can no other game that takes the lock be in the middle
            // of writing these files.
            return RemoveUnfinishedFiles(Persistent());
        }
        // Any other error means that locking itself doesn't work here; the game then goes on with
        // a warning.
        if (errno != EWOULDBLOCK) break;
        if (std::chrono::steady_clock::now() > end) {
            int owner = 0;
            // Stays 0 when the other game holds the lock but hasn't written its number yet.
            std::ifstream(Persistent() / "lock") >> owner;
            throw FolderInUse(owner);
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    Console::Warning(std::string("The player's folder cannot be locked: ") + std::strerror(errno));
}

}  // namespace Engine::Paths
