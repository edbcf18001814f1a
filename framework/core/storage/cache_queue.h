#pragma once

#include <algorithm>
#include <functional>
#include <list>
#include <string>

#include "framework/core/reports/log.h"

namespace Pellam {

// Where a loaded object came from, which decides how it is released.
NAMED_ENUM(ResourceType, Asset, File)

template <class T>
struct CacheDataParameter {
    T Content;
    std::string Name;
    ResourceType Source;
    std::string Module;  // who asked for it
};

// Keeps up to `maxCapacity` loaded objects and releases the one not used for longest when another comes. Main
// thread only.
template <class T>
class CacheQueue {
public:
    using ReleaseFunction = std::function<void(ResourceType, T&)>;

    CacheQueue(unsigned maxCapacity, std::string cacheName, ReleaseFunction release)
        : CacheName(std::move(cacheName)), capacity(std::max(1u, maxCapacity)), release(std::move(release)) {}

    std::string CacheName;
    size_t Count() const { return data.size(); }

    void Enqueue(T obj, ResourceType resourceType, const std::string& name, const std::string& module = "") {
        while (data.size() >= capacity) {
            const Entry& oldest = data.front();
            Log::Info("CacheQueue`1", "[{0}]移除{1}({2})", CacheName, oldest.Name, oldest.Source);
            Drop(data.begin());
        }
        data.push_back({std::move(obj), name, resourceType, module});
    }

    // Null when there is none. A hit counts as a use.
    T* Get(const std::string& name) {
        return Use([&](const Entry& entry) { return entry.Name == name; });
    }
    T* Get(ResourceType resourceType, const std::string& name) {
        return Use([&](const Entry& entry) { return entry.Source == resourceType && entry.Name == name; });
    }
    bool Contain(ResourceType resourceType, const std::string& name) const {
        return std::any_of(data.begin(), data.end(), [&](const Entry& entry) {
            return entry.Source == resourceType && entry.Name == name;
        });
    }

    // Forgets entries without releasing them.
    void Remove(const std::string& name) {
        const auto count = std::erase_if(data, [&](const Entry& entry) { return entry.Name == name; });
        Log::Info(LogTag, "移除了{0}个资源", count);
    }

    // Releases what `module` asked for, the newest first; without a module, everything.
    void Release(const std::string& module = "") {
        if (module.empty())
            Log::Info(LogTag, "[{0}]释放全部资源", CacheName);
        else
            Log::Info(LogTag, "[{0}]释放{1}资源", CacheName, module);
        for (auto entry = data.end(); entry != data.begin();) {
            --entry;
            if (module.empty() || entry->Module == module) entry = Drop(entry);
        }
    }

private:
    using Entry = CacheDataParameter<T>;
    static constexpr auto LogTag = "CacheQueue";

    template <class Matches>
    T* Use(Matches matches) {
        const auto found = std::find_if(data.begin(), data.end(), matches);
        if (found == data.end()) return nullptr;
        data.splice(data.end(), data, found);
        return &found->Content;
    }

    typename std::list<Entry>::iterator Drop(typename std::list<Entry>::iterator entry) {
        Entry dropped = std::move(*entry);
        const auto next = data.erase(entry);
        release(dropped.Source, dropped.Content);
        return next;
    }

    std::list<Entry> data;  // the one used last stands last
    const size_t capacity;
    const ReleaseFunction release;
};

}  // namespace Pellam
