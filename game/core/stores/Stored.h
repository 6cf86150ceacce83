#pragma once
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "game/core/Numbers.h"
#include "game/core/stores/OnceDAO.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "game/core/stores/SimpleSyncPropertiesDAO.h"

namespace game {

/// How a value is written as text. A type of one's own has `AsString` and `Parse`.
struct PlainForm {
    template <class T>
    static T Read(const std::string& text)
    {
        if constexpr (std::is_same_v<T, std::string>)
            return text;
        else if constexpr (std::is_same_v<T, bool>)
            return ParseInt(text) > 0;
        else if constexpr (std::is_integral_v<T>)
            return ReadNumber<T>(text).value_or(0);
        else
            return T::Parse(text).value_or(T());
    }
    template <class T>
    static std::string Write(const T& value)
    {
        if constexpr (std::is_same_v<T, std::string>)
            return value;
        else if constexpr (std::is_integral_v<T>)
            return std::to_string(value);
        else
            return value.AsString();
    }
};

/// The player's switches: "t" and "f".
struct SwitchForm {
    template <class T>
    static bool Read(const std::string& text)
    {
        return text == "t";
    }
    static std::string Write(bool on) { return on ? "t" : "f"; }
};

/// Besides a wipe, which clears them all.
enum class ClearedBy { Nothing, AccountChange };

/// What `ResetManager` clears.
class ClearedValue {
public:
    static void ClearAll()
    {
        for (ClearedValue* value : All())
            value->Clear();
    }
    virtual void Clear() = 0;

protected:
    explicit ClearedValue(ClearedBy by)
    {
        if (by == ClearedBy::AccountChange) All().push_back(this);
    }
    ~ClearedValue() { std::erase(All(), this); }

private:
    static std::vector<ClearedValue*>& All()
    {
        static std::vector<ClearedValue*> values;
        return values;
    }
};

/// One value that is kept in the player's database. A fixed one is a static member of the class that it belongs to, so
/// that it is there for every reset:
///
///     static inline Stored<int> TapToSkipCount{"TapToSkipCount"};
///     static inline Stored<std::string> League{"ClLeague", "none", ClearedBy::AccountChange};
///
/// Reading it costs a query only after something was written.
template <class T, class Form = PlainForm, class Table = SimpleDbPropertyDao>
class Stored : private ClearedValue {
public:
    explicit Stored(std::string itsKey, T whenAbsent = {}, ClearedBy by = ClearedBy::Nothing)
        : ClearedValue(by), key(std::move(itsKey)), otherwise(std::move(whenAbsent))
    {
    }

    T Get() const { return Find().value_or(otherwise); }
    operator T() const { return Get(); }
    bool IsStored() const { return Find().has_value(); }
    const std::optional<T>& Find() const
    {
        if (readAt == DatabaseManager::Changes()) return value;
        Written found = Table::Instance().Find(key);
        readAt = DatabaseManager::Changes();
        if (found == written) return value;  // still as exact as it was set
        written = found;
        value = found ? std::optional<T>(Form::template Read<T>(*found)) : std::nullopt;
        return value;
    }

    void Set(const T& newValue)
    {
        if (Find() == newValue) return;
        Written text = Form::Write(newValue);
        Table::Instance().UpdateOrCreateValueByKey(key, *text);
        value = newValue;
        written = text;
        readAt = DatabaseManager::Changes();
    }
    Stored& operator=(const T& value)
    {
        Set(value);
        return *this;
    }
    void Clear() override { Table::Instance().DeleteByKey(key); }

private:
    using Written = decltype(Table::Instance().Find(""));

    std::string key;
    T otherwise;
    mutable std::optional<T> value;
    mutable Written written;
    mutable int readAt = -1;
};

struct NumberForm {
    template <class T>
    static T Read(int number)
    {
        return T(number);
    }
    static int Write(int number) { return number; }
};

/// One of `OnceDataHelper`'s flags and counters, all of which a change of the account clears.
template <class T = int>
using StoredOnce = Stored<T, NumberForm, OnceDAO>;

/// A value that the server has to hear of: whoever sets it says whether the server knows it.
template <class T>
class StoredForServer : private ClearedValue {
public:
    explicit StoredForServer(std::string itsKey, ClearedBy by = ClearedBy::Nothing)
        : ClearedValue(by), key(std::move(itsKey))
    {
    }

    T Get() const
    {
        auto text = Table().FindValueByKey(key);
        return text ? PlainForm::Read<T>(*text) : T();
    }
    operator T() const { return Get(); }
    bool IsStored() const { return Table().KeyExists(key); }
    /// True when nothing is stored as well.
    bool IsSynced() const { return Table().IsKeySynced(key); }
    void Set(const T& value, bool isSynced)
    {
        Table().UpdateOrCreateValueByKey(key, PlainForm::Write(value), isSynced);
    }
    void Clear() override { Table().DeleteByKey(key); }

private:
    static SimpleSyncPropertiesDAO& Table() { return SimpleSyncPropertiesDAO::Instance(); }

    std::string key;
};

}  // namespace game
