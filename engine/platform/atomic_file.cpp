/*
 * Reads and writes whole files with plain POSIX calls, so that a file holds either its old or its
 * new content. A write goes to a temporary file beside the target, is flushed and then renamed
 * over it; RemoveUnfinishedFiles finds leftovers by the same name mark. Failures of the system
 * calls become exceptions through Fail.
 */
#include "engine/platform/atomic_file.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <system_error>
#include <vector>

namespace Engine {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view Unfinished = ".unfinished-";

// Reads errno, so nothing that could change it may come between the failed call and this one.
[[noreturn]] void Fail(const fs::path& path) {
    throw std::system_error(errno, std::generic_category(), path.string());
}

// Owns the descriptor and closes it once, hence no copies. When the constructor throws, the
// destructor doesn't run, so an invalid descriptor is not closed.
class File {
public:
    File(int descriptor, const fs::path& path) : descriptor(descriptor), path(path) {
        if (descriptor < 0) Fail(path);
    }
    ~File() { close(descriptor); }
    File(const File&) = delete;

    // The system may take less than it is given: if 4 of 10 bytes are written, the loop goes on
    // with the other 6. An interrupted call is repeated.
    void Write(std::string_view content) {
        while (!content.empty()) {
            const ssize_t written = write(descriptor, content.data(), content.size());
            if (written >= 0) {
                content.remove_prefix(written);
            } else if (errno != EINTR) {
                Fail(path);
            }
        }
    }

    void ExpectRegular() {
        struct stat about;
        if (fstat(descriptor, &about) != 0) Fail(path);
        // A successful fstat sets no error, so Fail needs one chosen here.
        errno = S_ISDIR(about.st_mode) ? EISDIR : EINVAL;
        if (!S_ISREG(about.st_mode)) Fail(path);
    }

    std::string ReadAll() {
        std::string content;
        char buffer[1 << 16];
        for (;;) {
            const ssize_t count = read(descriptor, buffer, sizeof buffer);
            if (count == 0) return content;
            if (count > 0) {
                content.append(buffer, count);
            } else if (errno != EINTR) {
                Fail(path);
            }
        }
    }

    void Flush() {
        if (fsync(descriptor) != 0) Fail(path);
    }

private:
    int descriptor;
    fs::path path;
};

}  // namespace

void WriteFileAtomically(const fs::path& path, std::string_view content) {
    // In the same folder as the target, because rename can't replace a file across file systems.
    std::string temporary = path.string().append(Unfinished) + "XXXXXX";
    const int descriptor = mkostemp(temporary.data(), O_CLOEXEC);
    if (descriptor < 0) Fail(path);
    try {
        File file(descriptor, path);
        file.Write(content);
        // Must come before the rename, or a crash could leave the new name with content that never
        // reached the disk.
        file.Flush();
        if (rename(temporary.c_str(), path.c_str()) != 0) Fail(path);
    } catch (...) {
        unlink(temporary.c_str());
        throw;
    }
}

void MakePrivateFolder(const fs::path& folder) {
    fs::create_directories(folder);
    // Replaces the permissions of the last folder, also when it existed already.
    fs::permissions(folder, fs::perms::owner_all);
}

void RemoveUnfinishedFiles(const fs::path& folder) {
    // Collected first and removed afterwards, so the folder doesn't change while it is being
    // walked.
    std::vector<fs::path> unfinished;
    std::error_code failure;
    for (fs::directory_iterator entry(folder, failure), end; !failure && entry != end;
         entry.increment(failure))
        if (entry->path().filename().string().find(Unfinished) != std::string::npos)
            unfinished.push_back(entry->path());
    for (const fs::path& file : unfinished) fs::remove(file, failure);
}

std::optional<std::string> ReadWholeFile(const fs::path& path) {
    const int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);  // a pipe must not block
    // Other failures go on to the constructor of File, which throws while errno is still theirs.
    if (descriptor < 0 && errno == ENOENT) return std::nullopt;
    File file(descriptor, path);
    file.ExpectRegular();
    return file.ReadAll();
}

fs::path KeepAside(const fs::path& path) {
    fs::path aside = path.string() + ".damaged";
    std::error_code failure;
    // Takes the first free name: .damaged, then .damaged2, .damaged3 and so on, so earlier ones
    // are kept.
    for (int i = 2; fs::exists(aside, failure); ++i) aside = path.string() + ".damaged" + std::to_string(i);
    fs::rename(path, aside, failure);
    return failure ? path : aside;
}

}  // namespace Engine
