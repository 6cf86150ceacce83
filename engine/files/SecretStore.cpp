/*
 * Holds secrets in a map and mirrors it as a CBOR table, encrypted with AES-256-GCM under a key
 * from a second file. The first access loads the file; each change rewrites it whole through
 * KeepNowOrLater, which marks the store as behind when that fails. Save and CatchUp then try
 * again. Before the first write, Keep looks for a file that couldn't be read earlier, so its
 * entries are merged and not lost. The state has no lock and belongs to one thread.
 */
#include "engine/files/SecretStore.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <map>
#include <memory>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

// In bytes. A stored text is 28 longer than the plain one: 100 bytes become 128.
constexpr std::size_t KeyLength = 32, NonceLength = 12, TagLength = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;
using Secrets = std::map<std::string, std::string>;

const unsigned char* Bytes(std::string_view text)
{
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text)
{
    return reinterpret_cast<unsigned char*>(text.data());
}

std::string RandomBytes(std::size_t length)
{
    std::string bytes(length, '\0');
    return RAND_bytes(Bytes(bytes), int(length)) == 1 ? bytes : "";
}

/// AES-256-GCM: the nonce, the tag, then the encrypted text. Empty when it fails.
std::string Encrypt(const std::string& key, std::string_view plain)
{
    // Each encryption needs a nonce of its own: GCM loses its protection when one is used twice
    // with the same key.
    std::string nonce = RandomBytes(NonceLength), tag(TagLength, '\0'), hidden(plain.size(), '\0');
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int length = 0, rest = 0;
    // The steps depend on each other, and the tag exists only after the final one. The first
    // failure ends the chain.
    bool done = !nonce.empty() && context &&
                EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) &&
                EVP_EncryptUpdate(context.get(), Bytes(hidden), &length, Bytes(plain), int(plain.size())) &&
                EVP_EncryptFinal_ex(context.get(), Bytes(hidden) + length, &rest) &&
                EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, TagLength, tag.data());
    return done ? nonce + tag + hidden : "";
}

std::optional<std::string> Decrypt(const std::string& key, std::string_view stored)
{
    // Less than 28 bytes can't hold nonce and tag, and the substr calls below would throw. Exactly
    // 28 is an empty text.
    if (stored.size() < NonceLength + TagLength) return {};
    std::string tag(stored.substr(NonceLength, TagLength));
    std::string_view hidden = stored.substr(NonceLength + TagLength);
    std::string plain(hidden.size(), '\0');
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int length = 0, rest = 0;
    // The nonce is at the front, so `stored` itself can be passed; the cipher reads its first 12
    // bytes.
    bool done = context && EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(stored)) &&
                EVP_DecryptUpdate(context.get(), Bytes(plain), &length, Bytes(hidden), int(hidden.size())) &&
                EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, TagLength, tag.data()) &&
                EVP_DecryptFinal_ex(context.get(), Bytes(plain) + length, &rest) > 0;
    // The final step compares the tag. Until it agrees, the decrypted bytes mean nothing, so a
    // changed file or another key yields no text at all.
    if (!done) return {};
    return plain;
}

std::string SecretsPath()
{
    return Files::HomeFolder() + "/secrets";
}

/// Made when first needed. Empty, with one log line, when it can be neither read nor kept.
std::string Key(bool make)
{
    std::string path = Files::HomeFolder() + "/secrets.key";
    // A file of another length is no key and counts as missing.
    if (auto stored = Files::Read(path); stored && stored->size() == KeyLength) return *stored;
    if (!make) return "";
    std::string fresh = RandomBytes(KeyLength);
    return Files::Write(path, fresh, Files::Access::OnlyThisUser) ? fresh : "";
}

struct Store {
    Secrets secrets;
    // `knowsFile` is set once the secrets file has been read or written. While it is false, Keep
    // looks for the file again.
    bool loaded = false, knowsFile = false;
    bool isAtOdds = false;  // the file was read too late, and says otherwise: it stays as it is
    bool isBehind = false;  // the file lacks a change
    double retryAt = 0;     // real time
};

Store& State()
{
    static auto* store = new Store;
    return *store;
}

/// Adds what the file has and memory lacks.
void Load(Store& store)
{
    auto stored = Files::Read(SecretsPath());
    if (!stored) return;
    store.knowsFile = true;
    // Doesn't make a key: a new one couldn't open a file that exists already.
    std::string key = Key(false);
    auto plain = key.empty() ? std::nullopt : Decrypt(key, *stored);
    // Malformed data gives a value that is no object instead of an exception.
    auto table = plain ? nlohmann::json::from_cbor(*plain, true, false) : nlohmann::json();
    if (table.is_object())
        for (auto& [name, value] : table.items())
            if (value.is_string()) {
                const auto secret = value.get<std::string>();
                // emplace leaves an entry that memory already has. If memory says "b" and the file
                // "a", "b" stays and the store is at odds.
                store.isAtOdds |= store.secrets.emplace(name, secret).first->second != secret;
            }
    if (!table.is_object()) Log::Error("the stored secrets cannot be read and start anew");
}

Secrets& All()
{
    Store& store = State();
    // Marked first, so a failed load isn't repeated at each access.
    if (!std::exchange(store.loaded, true)) Load(store);
    return store.secrets;
}

bool Keep()
{
    const Secrets& secrets = All();
    if (!State().knowsFile) Load(State());  // it may have been out of reach at the start
    // Lasts until Reload; before that, changes live in memory only.
    if (State().isAtOdds) return false;
    std::string key = Key(true);
    if (key.empty()) return false;
    auto plain = nlohmann::json::to_cbor(nlohmann::json(secrets));
    std::string hidden = Encrypt(key, {reinterpret_cast<const char*>(plain.data()), plain.size()});
    if (hidden.empty() || !Files::Write(SecretsPath(), hidden, Files::Access::OnlyThisUser)) return false;
    State().knowsFile = true;
    return true;
}

bool KeepNowOrLater()
{
    Store& store = State();
    store.isBehind = !Keep();
    // Set after a success too, which does no harm: Save returns at once when nothing is behind.
    store.retryAt = Clock::RealTime() + 1;
    return !store.isBehind;
}

}  // namespace

std::string SecretStore::Get(const std::string& key)
{
    auto found = All().find(key);
    return found == All().end() ? "" : found->second;
}

bool SecretStore::Set(const std::string& key, const std::string& value)
{
    // Makes an empty entry for a new key. The reference stays valid while Keep loads more entries,
    // as a std::map doesn't move them.
    auto& slot = All()[key];
    // The same value needs no new write, only one that is still due. An empty value can't be told
    // from an entry just made, so it is always written.
    if (slot == value && !value.empty()) return Save();
    slot = value;
    if (KeepNowOrLater()) return true;
    Log::Error("a secret could not be stored");
    return false;
}

void SecretStore::Delete(const std::string& key)
{
    if (All().erase(key) > 0) KeepNowOrLater();
}

bool SecretStore::CanBeWritten()
{
    // Writes the real secrets and makes the key if there is none, but leaves the marks for a later
    // try as they are.
    return Keep();
}

bool SecretStore::Save()
{
    return !State().isBehind || KeepNowOrLater();
}

void SecretStore::CatchUp()
{
    // Each failure moves retryAt a second ahead, so a full disk isn't tried every frame.
    if (Clock::RealTime() >= State().retryAt) Save();
}

void SecretStore::Reload()
{
    // Secrets that were never written are gone after this.
    State() = {};
}

}  // namespace engine
