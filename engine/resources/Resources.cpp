/*
 * Hands out what comes with the game by its path. Register stores a builder, and GetTemplate turns
 * it into a Template at the first request and gives the same one from then on; nothing here
 * removes it, so the pointer stays valid. LoadTemplate does this in a job on the main thread.
 */
#include "engine/resources/Resources.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <map>

#include "engine/core/Jobs.h"
#include "engine/core/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

struct Entry {
    Template::Builder build;
    std::unique_ptr<Template> made;
};

std::map<std::string, Entry>& Registered()
{
    static auto* entries = new std::map<std::string, Entry>;
    return *entries;
}

}  // namespace

void Resources::Register(std::string path, Template::Builder build)
{
    Entry& entry = Registered()[std::move(path)];
    // A later builder replaces an earlier one only until the template is made.
    if (!entry.made) entry.build = std::move(build);
}

const Template* Resources::GetTemplate(const std::string& path)
{
    auto found = Registered().find(path);
    if (found == Registered().end()) {
        Log::WarnOnce("there is no template " + path);
        return nullptr;
    }
    Entry& entry = found->second;
    // The name is what follows the last slash: "ui/Shop" gives "Shop". Without a slash rfind gives
    // npos, and npos + 1 is 0, so the whole path stays.
    if (!entry.made) entry.made = std::make_unique<Template>(path.substr(path.rfind('/') + 1), entry.build);
    return entry.made.get();
}

std::string Resources::GetText(const std::string& path)
{
    auto full = Files::Inside(Files::DataFolder(), path);
    auto text = full ? Files::Read(*full) : std::nullopt;
    if (!text) Log::WarnOnce("there is no file " + path + " in the game's data");
    return text.value_or("");
}

std::shared_ptr<Resources::Load> Resources::LoadTemplate(const std::string& path)
{
    auto load = std::make_shared<Load>();
    Jobs::OnMainThread([load, path] {
        load->found = GetTemplate(path);
        load->loaded->Finish();
    });
    return load;
}

void Resources::UnloadUnused()
{
    Sprites::FreeUnused();
#ifdef __GLIBC__
    malloc_trim(0);  // songs and pictures leave large holes behind
#endif
}

}  // namespace engine
