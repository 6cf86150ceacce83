/*
 * Translates between the protobuf messages of a level file and the plain records of the game. Read
 * parses a message and hands it to the Convert overload of its kind, Write goes the other way, and
 * ReadAll and WriteAll repeat this for nested lists, down to the map fields. Fields that a message
 * does not define travel along as raw bytes in ExtensionData. The prefix functions put a length
 * before a whole level. Bad input ends in a LevelError, while writing checks nothing.
 */
#include "game/levelfile/LevelDataMetaSerializer.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/wire_format_lite.h>
#include <level.pb.h>

#include <utility>

namespace game {
namespace {

using google::protobuf::internal::WireFormatLite;

/// Keeps the fields that the message does not define. One that it does define is among them only when it came in a wire
/// type that cannot hold it.
template <class Message>
std::string Extension(const Message& message, int lastField)
{
    const std::string& unknown = message.unknown_fields();
    // The size fits an int, because Read turns away longer messages and unknown fields are a part
    // of one.
    google::protobuf::io::CodedInputStream stream(reinterpret_cast<const std::uint8_t*>(unknown.data()),
                                                  static_cast<int>(unknown.size()));
    // ReadTag gives 0 at the end of the bytes, which ends the loop.
    while (std::uint32_t tag = stream.ReadTag()) {
        int field = WireFormatLite::GetTagFieldNumber(tag);
        // With lastField 2, a wrongly typed field 2 is refused and a field 3 is kept. When a
        // message gains a field, the number passed by its Convert has to grow too, or a wrong type
        // in that field would pass as an extension.
        if (field <= lastField)
            throw LevelError("malformed level: field " + std::to_string(field) + " has a wrong type");
        if (!WireFormatLite::SkipField(&stream, tag)) throw LevelError("malformed level");
    }
    return unknown;
}

// Hands back the very string it was given, so it can wrap a field in the middle of an initialiser.
// The reference lives only as long as the message.
const std::string& Text(const std::string& text)
{
    if (!WireFormatLite::VerifyUtf8String(text.data(), static_cast<int>(text.size()), WireFormatLite::PARSE, "level"))
        throw LevelError("malformed level: a text is not UTF-8");
    return text;
}

// Declared up here because the Convert overloads call them for their lists, while their bodies in
// turn call Convert.
template <class Record, class Messages>
std::vector<Record> ReadAll(const Messages& messages);

template <class Record, class Messages>
void WriteAll(const std::vector<Record>& records, Messages& messages);

// One pair for each kind of message: from the wire, and to it.

void Convert(const levelwire::MapField& from, MapFieldEntry& to)
{
    // The braces fill the members in the order of their declaration. Swapping two strings in the
    // record would compile and store them the wrong way round.
    to = {Text(from.key()), Text(from.value()), Extension(from, 2)};
}

void Convert(const MapFieldEntry& from, levelwire::MapField& to)
{
    to.set_key(from.key);
    to.set_value(from.value);
    // Raw wire bytes: they must hold whole fields, or the written message cannot be parsed again.
    to.mutable_unknown_fields()->assign(from.ExtensionData);
}

void Convert(const levelwire::TiledObject& from, TiledObjectMetaData& to)
{
    to = {from.id(), from.ratio(), ReadAll<MapFieldEntry>(from.properties()), Extension(from, 3)};
}

void Convert(const TiledObjectMetaData& from, levelwire::TiledObject& to)
{
    to.set_id(from.Id);
    to.set_ratio(from.Ratio);
    WriteAll(from.Properties, *to.mutable_properties());
    to.mutable_unknown_fields()->assign(from.ExtensionData);
}

void Convert(const levelwire::Cell& from, CellMetaData& to)
{
    // Without this check a missing tile would pass as the default tile object of the message.
    if (!from.has_tiled_object()) throw LevelError("malformed level: a cell has no tile");
    Convert(from.tiled_object(), to.TiledObject);
    to.BubbleCount = from.bubble_count();
    to.CellItemId = from.cell_item_id();
    to.ExtensionData = Extension(from, 3);
}

void Convert(const CellMetaData& from, levelwire::Cell& to)
{
    Convert(from.TiledObject, *to.mutable_tiled_object());
    to.set_bubble_count(from.BubbleCount);
    // Zero means that nothing lies on the cell, and is left out of the message.
    if (from.CellItemId != 0) to.set_cell_item_id(from.CellItemId);
    to.mutable_unknown_fields()->assign(from.ExtensionData);
}

void Convert(const levelwire::Group& from, GroupMetaData& to)
{
    to.Name = Text(from.name());
    to.Ratio = from.ratio();
    to.ConditionAndIsUsed = from.condition_and_is_used();
    to.GeneratePerTurn = from.generate_per_turn();
    to.Items = ReadAll<TiledObjectMetaData>(from.items());
    to.Conditions = ReadAll<MapFieldEntry>(from.conditions());
    to.DropInterval = from.drop_interval();
    to.DropPosList.assign(from.drop_pos_list().begin(), from.drop_pos_list().end());
    to.UseForDrop = from.use_for_drop();
    to.BarrelWeights = Text(from.barrel_weights());
    to.ExtensionData = Extension(from, 10);
}

void Convert(const GroupMetaData& from, levelwire::Group& to)
{
    // Empty texts, a zero interval and a zero UseForDrop are left out; the other numbers are set
    // even when they are 0.
    if (!from.Name.empty()) to.set_name(from.Name);
    to.set_ratio(from.Ratio);
    to.set_condition_and_is_used(from.ConditionAndIsUsed);
    to.set_generate_per_turn(from.GeneratePerTurn);
    WriteAll(from.Items, *to.mutable_items());
    WriteAll(from.Conditions, *to.mutable_conditions());
    if (from.DropInterval != 0) to.set_drop_interval(from.DropInterval);
    // Add appends, so the message has to be a fresh one, as Write and WriteAll provide.
    to.mutable_drop_pos_list()->Add(from.DropPosList.begin(), from.DropPosList.end());
    if (from.UseForDrop != 0) to.set_use_for_drop(from.UseForDrop);
    if (!from.BarrelWeights.empty()) to.set_barrel_weights(from.BarrelWeights);
    to.mutable_unknown_fields()->assign(from.ExtensionData);
}

void Convert(const levelwire::Goal& from, GoalMetaData& to)
{
    to = {Text(from.name()), from.count(), Extension(from, 2)};
}

void Convert(const GoalMetaData& from, levelwire::Goal& to)
{
    if (!from.Name.empty()) to.set_name(from.Name);
    to.set_count(from.Count);
    to.mutable_unknown_fields()->assign(from.ExtensionData);
}

void Convert(const levelwire::Tutorial& from, TutorialMetaData& to)
{
    to = {from.level(), {from.highlights().begin(), from.highlights().end()}, Text(from.text()), Extension(from, 3)};
}

void Convert(const TutorialMetaData& from, levelwire::Tutorial& to)
{
    to.set_level(from.Level);
    to.mutable_highlights()->Add(from.Highlights.begin(), from.Highlights.end());
    if (!from.Text.empty()) to.set_text(from.Text);
    to.mutable_unknown_fields()->assign(from.ExtensionData);
}

void Convert(const levelwire::Level& from, LevelMetaData& to)
{
    to.Name = Text(from.name());
    to.Width = from.width();
    to.Height = from.height();
    to.MoveCount = from.move_count();
    to.GoalList = ReadAll<GoalMetaData>(from.goal_list());
    to.CellList = ReadAll<CellMetaData>(from.cell_list());
    to.GroupList = ReadAll<GroupMetaData>(from.group_list());
    to.Stars.assign(from.stars().begin(), from.stars().end());
    // The optional stays empty when the message has no tutorial, so that a missing one and an
    // empty one remain different when the level is written back.
    if (from.has_tutorial()) Convert(from.tutorial(), to.Tutorial.emplace());
    to.PotionColorData.assign(from.potion_color_data().begin(), from.potion_color_data().end());
    to.ExtensionData = Extension(from, 10);
}

void Convert(const LevelMetaData& from, levelwire::Level& to)
{
    if (!from.Name.empty()) to.set_name(from.Name);
    to.set_width(from.Width);
    to.set_height(from.Height);
    to.set_move_count(from.MoveCount);
    WriteAll(from.GoalList, *to.mutable_goal_list());
    WriteAll(from.CellList, *to.mutable_cell_list());
    WriteAll(from.GroupList, *to.mutable_group_list());
    to.mutable_stars()->Add(from.Stars.begin(), from.Stars.end());
    // mutable_tutorial would create the field by being called, hence the test.
    if (from.Tutorial) Convert(*from.Tutorial, *to.mutable_tutorial());
    to.mutable_potion_color_data()->Add(from.PotionColorData.begin(), from.PotionColorData.end());
    to.mutable_unknown_fields()->assign(from.ExtensionData);
}

// This body and the next must stand below the Convert overloads. The call finds those declared
// before it, and argument-dependent lookup does not reach into an unnamed namespace.
template <class Record, class Messages>
std::vector<Record> ReadAll(const Messages& messages)
{
    std::vector<Record> records(messages.size());
    for (int i = 0; i < messages.size(); ++i)
        Convert(messages[i], records[i]);
    return records;
}

template <class Record, class Messages>
void WriteAll(const std::vector<Record>& records, Messages& messages)
{
    for (const Record& record : records)
        Convert(record, *messages.Add());
}

constexpr std::size_t PrefixLength = 4;

}  // namespace

// Which message holds a record, for the compiler only.
levelwire::MapField WireOf(const MapFieldEntry&);
levelwire::TiledObject WireOf(const TiledObjectMetaData&);
levelwire::Cell WireOf(const CellMetaData&);
levelwire::Group WireOf(const GroupMetaData&);
levelwire::Goal WireOf(const GoalMetaData&);
levelwire::Tutorial WireOf(const TutorialMetaData&);
levelwire::Level WireOf(const LevelMetaData&);

// The wire class comes from the declared return type of WireOf, which is never called and needs no
// body. The size is tested before the cast, since ParseFromArray takes an int. Convert can still
// throw for a message that parsed, such as one with a cell that has no tile.
template <class Record>
Record LevelDataMetaSerializer::Read(std::string_view message)
{
    decltype(WireOf(Record{})) wire;
    if (!std::in_range<int>(message.size()) || !wire.ParseFromArray(message.data(), static_cast<int>(message.size())))
        throw LevelError("malformed level");
    Record record;
    Convert(wire, record);
    return record;
}

// Does not run the checks of reading: a record with a text that is not UTF-8 is not refused here,
// but Read would refuse it.
template <class Record>
std::string LevelDataMetaSerializer::Write(const Record& record)
{
    decltype(WireOf(record)) wire;
    Convert(record, wire);
    return wire.SerializeAsString();
}

// Fewer than four bytes give nothing, while a length greater than what follows it is an error.
std::optional<LevelMetaData> LevelDataMetaSerializer::ReadWithPrefix(std::string_view bytes)
{
    if (bytes.size() < PrefixLength) return std::nullopt;
    std::uint32_t length = 0;
    // The bytes 0, 0, 1, 44 give 1 * 256 + 44 = 300. The cast to an unsigned byte matters where
    // char is signed: a byte from 128 up would otherwise set all the higher bits.
    for (char byte : bytes.substr(0, PrefixLength))
        length = length << 8 | static_cast<std::uint8_t>(byte);
    // The length counts the message alone, so the prefix has to go before the two are compared.
    bytes.remove_prefix(PrefixLength);
    if (length > bytes.size()) throw LevelError("malformed level: the file ends too early");
    return Read<LevelMetaData>(bytes.substr(0, length));
}

std::string LevelDataMetaSerializer::WriteWithPrefix(const LevelMetaData& level)
{
    std::string message = Write(level);
    std::string prefix;
    // For 300 bytes the shifts by 24, 16, 8 and 0 leave 0, 0, 1 and 44, as each cast keeps the
    // lowest byte only.
    for (int shift = 24; shift >= 0; shift -= 8)
        prefix += static_cast<char>(message.size() >> shift);
    return prefix + message;
}

// The template bodies are in this file alone, so other files can link only to the kinds
// instantiated here. A new record needs its two lines here, a WireOf and a pair of Convert
// overloads.
template MapFieldEntry LevelDataMetaSerializer::Read(std::string_view);
template std::string LevelDataMetaSerializer::Write(const MapFieldEntry&);
template TiledObjectMetaData LevelDataMetaSerializer::Read(std::string_view);
template std::string LevelDataMetaSerializer::Write(const TiledObjectMetaData&);
template CellMetaData LevelDataMetaSerializer::Read(std::string_view);
template std::string LevelDataMetaSerializer::Write(const CellMetaData&);
template GroupMetaData LevelDataMetaSerializer::Read(std::string_view);
template std::string LevelDataMetaSerializer::Write(const GroupMetaData&);
template GoalMetaData LevelDataMetaSerializer::Read(std::string_view);
template std::string LevelDataMetaSerializer::Write(const GoalMetaData&);
template TutorialMetaData LevelDataMetaSerializer::Read(std::string_view);
template std::string LevelDataMetaSerializer::Write(const TutorialMetaData&);
template LevelMetaData LevelDataMetaSerializer::Read(std::string_view);
template std::string LevelDataMetaSerializer::Write(const LevelMetaData&);

}  // namespace game
