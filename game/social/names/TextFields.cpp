/*
 * Rewrites the text of name and description fields in place after typing, and judges whether a
 * name is long enough.
 */
#include "game/social/names/TextFields.h"

#include "engine/core/Characters.h"
#include "engine/files/Texts.h"
#include "game/map/MapManager.h"
#include "game/social/names/BadWordFilter.h"

namespace game {

namespace {

std::string WithoutLeadingSpace(const std::string& text)
{
    static const Pattern LeadingSpace("^\\s+");
    return LeadingSpace.Replace(text, "");
}

}  // namespace

void NameField::Clean(TextInput& field, Vec2 messagePlace)
{
    const std::string name = RegexLib::GetAvailableCharacters(field.text);
    auto* map = MapManager::InstanceOrNull();
    // Leading whitespace is cut only after this comparison, so losing it there brings no message.
    // Where there is no map, characters disappear silently.
    if (map && CountCharacters(name) != CountCharacters(field.text))
        map->ShowErrorMessageAtPosition(Texts::Get("CharacterNotSupported"), messagePlace);
    field.text = WithoutLeadingSpace(name);
}

Routine NameField::HoldKeyboard(Ref<TextInput> field)
{
    // Never ends by itself: whoever runs the routine has to stop it.
    for (;; co_await NextFrame{})
        field->Focus();
}

bool NameField::HasName(const TextInput& field)
{
    constexpr int Fewest = 3;
    return RegexLib::CountLetters(field.text) >= Fewest;
}

void DescriptionField::Clean(TextInput& field)
{
    // Two or more whitespace characters in a row become one space, line breaks included.
    static const Pattern Gap("\\s{2,}");
    field.text = WithoutLeadingSpace(RegexLib::RemoveMarkup(Gap.Replace(field.text, " ")));
}

}  // namespace game
