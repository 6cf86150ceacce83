/*
 * Holds the texts under which events are reported, so that callers share one spelling. The text is
 * what counts outside the game: changing it starts a new event, while renaming the constant
 * changes nothing there. The list is not complete, since AdsManager writes its event names, such
 * as "VideoNoFill", directly in its calls.
 */
#pragma once

namespace game {

/// Names of the analytics events, and some of their values.
struct AnalyticsTags {
    // Levels.
    static constexpr const char* LEVEL_START = "LevelStart";
    static constexpr const char* BOOSTER_USE = "BoosterUse";
    static constexpr const char* CUSTOM = "_custom";  ///< the end of a level, named by its first text:
    // Spelled unlike the events around it because it is a value that goes with CUSTOM.
    static constexpr const char* LEVEL_END = "level_end";

    // Coins and money.
    static constexpr const char* SPENDING_SUCCESS = "SpendingSuccess";
    static constexpr const char* SPENDING_FAIL = "SpendingFail";
    static constexpr const char* PURCHASE_SUCCESS = "PurchaseSuccess";
    static constexpr const char* PURCHASE_FAIL = "PurchaseFail";
    // The text says Popup where the constant does not, so search for both when following this
    // event.
    static constexpr const char* BUY_COINS_OPENED = "BuyCoinsPopupOpened";

    // Rewards.
    static constexpr const char* ZIBO_CHEST = "ZiboChest";
    static constexpr const char* STAR_CHEST = "StarChest";
    static constexpr const char* TEAM_CHEST = "TeamChest";
    static constexpr const char* DAILY_BONUS_CLAIM = "DailyBonusClaim";
    static constexpr const char* CL_REWARD_CLAIM = "CLRewardClaim";
    static constexpr const char* ST_CLAIM = "STClaim";
    static constexpr const char* TT_CLAIM = "TTClaim";

    // The player and his device.
    static constexpr const char* NICKNAME = "Nickname";
    static constexpr const char* CHANGE_NAME = "ChangeName";
    static constexpr const char* FACEBOOK_CONNECT = "FacebookConnect";
    static constexpr const char* FACEBOOK_DISCONNECT = "FacebookDisconnect";
    static constexpr const char* FRIEND_STATUS = "FriendStatus";
    static constexpr const char* LIFE_HACK_RESTORE = "LifeHackRestore";
    static constexpr const char* AB_TEST_ENTER = "ABTestEnter";
    // Constant and text differ here: the event is reported as "ConsentPopup".
    static constexpr const char* CONSENT_CLICK = "ConsentPopup";
    static constexpr const char* CLOUD_BACKUP = "CloudBackup";
    // The text ends in Send, not Sent.
    static constexpr const char* SUPPORTSENT = "SupportSend";
    static constexpr const char* MUSIC_STATUS_CHANGED = "MusicStatusChanged";
    static constexpr const char* SOUND_STATUS_CHANGED = "SoundStatusChanged";
    static constexpr const char* EPISODE_NAVIGATION_CLOSE = "EpisodeNavigationClose";
    static constexpr const char* CL_LEADERBOARD_OPEN = "CLLeaderboardOpen";

    // The server gave no answer.
    static constexpr const char* SERVER_TIMEOUT = "ServerTimeout";
    static constexpr const char* SERVER_ERROR = "ServerError";

    // Teams.
    static constexpr const char* TEAM_CREATE = "TeamCreate";
    // Not to be confused with AdjustHelper::TEAM_JOIN, whose text is "TEAM_JOIN".
    // RegisterPublisher compares milestones with that one, and this text would never match.
    static constexpr const char* TEAM_JOIN = "TeamJoin";
    static constexpr const char* TEAM_LEAVE = "TeamLeave";
    static constexpr const char* TEAM_EDIT = "TeamEdit";
    // Reported simply as "Search", without a hint of teams.
    static constexpr const char* SOCIAL_SEARCH = "Search";
    static constexpr const char* SUGGESTED_TEAM_FULL = "SuggestedTeamFull";
    static constexpr const char* CLOSED_TEAM_REQUEST = "ClosedTeamRequest";
    static constexpr const char* CLOSED_TEAM_RESPOND = "ClosedTeamRespond";
    // AdjustHelper has a LIFE_ASK as well, again with another text, so the two cannot stand in for
    // each other.
    static constexpr const char* LIFE_ASK = "LifeAsk";
    static constexpr const char* LIFE_HELP = "LifeHelp";
    static constexpr const char* LIFE_USE = "LifeUse";
    static constexpr const char* LIFE_INBOX_ERROR = "LifeInboxError";
};

}  // namespace game
