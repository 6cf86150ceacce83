#pragma once
#include <memory>
#include <string>

namespace game {

/// A regular expression for texts that players write. It never takes longer than a moment, whatever they write.
class Pattern {
public:
    /// One that makes no sense fits nothing, and is logged.
    explicit Pattern(const std::string& expression);
    /// Anywhere in the text.
    bool Fits(const std::string& text) const;
    /// Every place where it fits. There `$0` stands for what was found, and `\L$0` for its small letters.
    std::string Replace(const std::string& text, const std::string& by) const;

private:
    std::shared_ptr<void> code;
};

}  // namespace game
