/*
 * Keeps the settings as one JSON object in memory, read at the first use and written back after
 * changes. A change sets `changed`; TakeVersion clears it and makes a numbered text of all values,
 * and Wrote sets it again if the write failed, with a second's wait. Save writes that text on the
 * calling thread, SaveSoon in a job. Only Version::Write takes a lock, so the rest belongs to one
 * thread.
 */
#include "engine/files/Preferences.h"

#include <algorithm>
#include <mutex>
#include <nlohmann/json.hpp>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/core/Jobs.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

struct Store {
    nlohmann::json values = nlohmann::json::object();
    bool loaded = false, changed = false;
    double retryAt = 0;  // real time, after a write that failed
    int underway = 0;    // writes in the background
};

Store& State()
{
    static auto* store = new Store;
    return *store;
}

std::string Path()
{
    return Files::HomeFolder() + "/preferences.json";
}

nlohmann::json& Values()
{
    Store& store = State();
    // Set before the file is read, so a missing or damaged file is tried once and not at each
    // call.
    if (std::exchange(store.loaded, true)) return store.values;
    store.values = nlohmann::json::object();
    if (auto text = Files::Read(Path())) {
        // Without exceptions, broken text gives a value that is no object, and so takes the same
        // way as a valid file that holds, say, a list.
        auto read = nlohmann::json::parse(*text, nullptr, false);
        if (read.is_object()) {
            store.values = std::move(read);
        } else {
            Log::Error("the stored preferences are damaged and start anew");
            // Moved aside, or the next save would overwrite it.
            Files::Move(Path(), Path() + ".damaged");
        }
    }
    return store.values;
}

template <class T>
void Put(const std::string& key, const T& value)
{
    auto& values = Values();
    auto found = values.find(key);
    // The library holds 1 and 1.0 to be equal. Without the comparison of types, setting 1.0 over a
    // stored 1 would change nothing, and GetFloat would go on refusing the integer.
    if (found != values.end() && found->type() == nlohmann::json(value).type() && *found == value) return;
    values[key] = value;
    State().changed = true;
    State().retryAt = 0;
}

/// All values as they are to be written. Any thread.
struct Version {
    std::string path, text;
    long number;

    bool Write() const
    {
        static std::mutex lock;
        static long newest = 0;
        std::lock_guard guard(lock);
        // If version 5 is written before 4, then 4 finds 5 as the newest and leaves the file
        // alone.
        if (number < newest) return true;  // a later one was quicker
        newest = number;
        return Files::Write(path, text);
    }
};

/// Nothing where nothing has changed.
std::optional<Version> TakeVersion()
{
    static long number = 0;
    Store& store = State();
    if (!store.changed || Clock::RealTime() < store.retryAt) return {};
    // Cleared before the write, so a change made while a job is writing sets it again and goes
    // into the next version.
    store.changed = false;
    // Text that isn't valid UTF-8 gets replacement characters; by default dump would throw.
    return Version{Path(), store.values.dump(1, '\t', false, nlohmann::json::error_handler_t::replace), ++number};
}

void Wrote(bool successfully)
{
    if (successfully) return;
    State().changed = true;
    State().retryAt = Clock::RealTime() + 1;
}

}  // namespace

int Preferences::GetInt(const std::string& key, int otherwise)
{
    auto& values = Values();
    auto found = values.find(key);
    // A value of another type counts as missing and is not converted.
    return found != values.end() && found->is_number_integer() ? found->get<int>() : otherwise;
}

float Preferences::GetFloat(const std::string& key, float otherwise)
{
    auto& values = Values();
    auto found = values.find(key);
    return found != values.end() && found->is_number_float() ? found->get<float>() : otherwise;
}

std::string Preferences::GetString(const std::string& key, const std::string& otherwise)
{
    auto& values = Values();
    auto found = values.find(key);
    return found != values.end() && found->is_string() ? found->get<std::string>() : otherwise;
}

void Preferences::Set(const std::string& key, int value)
{
    Put(key, std::int64_t(value));
}
void Preferences::Set(const std::string& key, float value)
{
    Put(key, double(value));
}
void Preferences::Set(const std::string& key, const std::string& value)
{
    Put(key, value);
}

bool Preferences::Has(const std::string& key)
{
    return Values().contains(key);
}

void Preferences::Delete(const std::string& key)
{
    if (Values().erase(key) > 0) State().changed = true;
}

void Preferences::Save()
{
    // Their text is written once more under a higher number, so a job that comes later skips its
    // own.
    if (State().underway > 0) State().changed = true;  // nobody knows when they end
    if (auto version = TakeVersion()) Wrote(version->Write());
}

void Preferences::SaveSoon()
{
    auto version = TakeVersion();
    if (!version) return;
    // Carries the result from the job to the function after it; both can outlive this call.
    auto isWritten = std::make_shared<bool>();
    ++State().underway;
    Jobs::Run([version = std::move(*version), isWritten] { *isWritten = version.Write(); },
              [isWritten] {
                  // Reload may have set the count back to 0 while the job was running.
                  State().underway = std::max(0, State().underway - 1);
                  Wrote(*isWritten);
              });
}

void Preferences::Reload()
{
    State() = {};
}

}  // namespace engine
