/*
 * Describes a message for the HUD as an event with get-only properties, and builds the ones the
 * match needs. Each factory picks a priority, a background and the parts to fill, partly through
 * the private helpers CreateText, GotKrobles and AboutFlag. After Publish,
 * MainHUDMessageContainerModel queues the event by Priority, and MainHUDMessageModel turns each
 * part that isn't null into a sub-model. Labels usually hold localization keys, which the content
 * view model looks up when its Label is read.
 */
using Client.Profile;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Entities.Badges;
using Screens.Events;
using Screens.Formatting;
using Screens.Resources;

namespace Client.Hud.Messages;

/// <summary>The background of a message.</summary>
public enum MainHUDMessageEventType
{
    /// <summary>
    /// The names of these members matter as well as the values: MainHUDMessageViewModel builds the
    /// id of the background group from them, so Green becomes "GreenBackground". Renaming a member
    /// changes that id.
    /// </summary>
    Green = 0,
    Red = 1,
    Purple = 2,
    EnemyLeader = 3,
    PlayerLeader = 4,
}

/// <param name="label">A localization key, with or without arguments, or a text.</param>
/// <param name="icon">The icon, or null for text only.</param>
/// <param name="isName">Whether the label is a player's name. Names are not localized, because players can choose one that is a key.</param>
public sealed class MainHUDMessageEventContent(string label, SpriteInfo? icon = null, bool isName = false)
{
    public string Label { get; } = label;

    /// <summary>
    /// A picture without text still needs a content object, so factories pass an icon here together
    /// with a label that has nothing to say.
    /// </summary>
    public SpriteInfo? Icon { get; } = icon;

    public bool IsName { get; } = isName;
}

/// <summary>A message that pops up over the match. There is a factory method for each kind.</summary>
/// <example><code>GameEventMainHUDMessage.LastChance().Publish();</code></example>
public sealed class GameEventMainHUDMessage(
    int priority,
    bool isLeaderMessage,
    MainHUDMessageEventType messageType,
    MainHUDMessageEventContent? body,
    MainHUDMessageEventContent? title = null,
    MainHUDMessageEventContent? avatar = null,
    MainHUDMessageEventContent? left = null,
    MainHUDMessageEventContent? right = null,
    SpriteInfoWithOffset? leftWithOffset = null,
    UserBadgesEntry? userBadges = null) : IGameEvent
{
    /// <summary>
    /// The lower number goes first in the container's queue, so news at 10 is placed before an end
    /// message at 100, and that one before a reward at 666.
    /// </summary>
    private const int NewsPriority = 10;
    private const int EndPriority = 100;
    private const int RewardPriority = 666;
    /// <summary>
    /// This value does two jobs: it puts status effects behind the other kinds in the queue, and
    /// IsAboutState recognizes them by it. Another kind of message with the same number would be
    /// ended by EndStates too.
    /// </summary>
    private const int StatusEffectPriority = 999;
    private const string CommonAtlas = "atlases_commonpvp";
    private const string AvatarsAtlas = "atlases_specifics_avatars";

    /// <summary>The order among waiting messages, lowest value first. It has no effect as long as every new message is shown at once.</summary>
    public int Priority { get; } = priority;

    /// <summary>
    /// Chooses the background only. It is independent of IsLeaderMessage: VictoryIsClose is green
    /// and still a leader message.
    /// </summary>
    public MainHUDMessageEventType MessageType { get; } = messageType;

    /// <summary>
    /// Set by GotKrobles and VictoryIsClose. The flag messages leave it false, even those with the
    /// PlayerLeader or EnemyLeader background.
    /// </summary>
    public bool IsLeaderMessage { get; } = isLeaderMessage;

    /// <summary>Whether the message is about a status effect of the current player.</summary>
    public bool IsAboutState => Priority == StatusEffectPriority;

    public MainHUDMessageEventContent? Title { get; } = title;

    public MainHUDMessageEventContent? Body { get; } = body;

    public MainHUDMessageEventContent? Avatar { get; } = avatar;

    public MainHUDMessageEventContent? Left { get; } = left;

    public MainHUDMessageEventContent? Right { get; } = right;

    /// <summary>
    /// Carries a picture with its own offset and rotation, where Left has only a label and a plain
    /// icon. The factories here fill at most one of the two.
    /// </summary>
    public SpriteInfoWithOffset? LeftWithOffset { get; } = leftWithOffset;

    public UserBadgesEntry? UserBadges { get; } = userBadges;

    /// <summary>
    /// The description of the enum value becomes the label, so it goes through the localizer like
    /// the keys written out below. A new StatusEffectType needs a description that works there.
    /// </summary>
    public static GameEventMainHUDMessage FromStatusEffectBuff(StatusEffectType statusEffectType) =>
        CreateText(StatusEffectPriority, MainHUDMessageEventType.Green, statusEffectType.GetDescription());

    public static GameEventMainHUDMessage FromStatusEffectDebuff(StatusEffectType statusEffectType) =>
        CreateText(StatusEffectPriority, MainHUDMessageEventType.Red, statusEffectType.GetDescription());

    /// <summary>
    /// A reward of 0 leaves Right null, so the message shows only the trap and its text. A reward
    /// of 5 gives "+5" next to the flag points or the kroble icon, depending on isFlagReward.
    /// </summary>
    public static GameEventMainHUDMessage FromActivityRewardParameter(int activityReward, bool isFlagReward) => new(
        RewardPriority,
        false,
        MainHUDMessageEventType.Purple,
        new("MAIN_HUD_MESSAGE_TRAPPED_LABEL"),
        left: new("", Picture("Icons-icon_trap_message")),
        right: activityReward == 0
            ? null
            : new($"+{activityReward.ToStringInvariant()}", Picture(isFlagReward ? "Flag-pvp_flag_points" : "Icons-icon_kroble_pvp")));

    /// <summary>
    /// Passing null as the name makes TitleOf use the key for the current player instead of a name.
    /// </summary>
    public static GameEventMainHUDMessage CurrentPlayerGetKrobles(PlayerDescriptor? playerDescriptor, UserBadgesEntry? badge) =>
        GotKrobles(MainHUDMessageEventType.PlayerLeader, null, playerDescriptor, badge);

    public static GameEventMainHUDMessage OtherPlayerGetKrobles(string name, PlayerDescriptor? playerDescriptor, UserBadgesEntry? badge) =>
        GotKrobles(MainHUDMessageEventType.EnemyLeader, name, playerDescriptor, badge);

    public static GameEventMainHUDMessage LastChance() => CreateText(EndPriority, MainHUDMessageEventType.Red, "MAIN_HUD_MESSAGE_LAST_CHANCE_LABEL");

    /// <summary>
    /// The seconds have to be put into the label here, because the event has no field for
    /// arguments. The key and the number travel together in one string, which LocalizeAndFormat
    /// receives later.
    /// </summary>
    public static GameEventMainHUDMessage TimeRunsOut(int seconds) =>
        CreateText(EndPriority, MainHUDMessageEventType.Red, "MAIN_HUD_MESSAGE_TIME_RUNS_OUT".ToLocalizedFormatString(seconds));

    public static GameEventMainHUDMessage VictoryIsClose() =>
        new(EndPriority, true, MainHUDMessageEventType.Green, new("MAIN_HUD_MESSAGE_VICTORY_CLOSE_LABEL"));

    /// <summary>
    /// The title is the same in both cases, and the body depends on whether the player has another
    /// tube to go to. TubeNews passes true when it has found one that isn't dead.
    /// </summary>
    public static GameEventMainHUDMessage TubeIsFull(bool isAnotherOpen) => new(
        NewsPriority,
        false,
        MainHUDMessageEventType.Purple,
        new(isAnotherOpen ? "MAIN_HUD_MESSAGE_TUBE_NEXT" : "MAIN_HUD_MESSAGE_TUBE_SOON"),
        new("MAIN_HUD_MESSAGE_TUBE_FULL"),
        left: new("", Picture("Icons-icon_tube")));

    public static GameEventMainHUDMessage CoopHotSpot_EnemyTeamScore() =>
        CreateText(NewsPriority, MainHUDMessageEventType.Red, "COOP_MAIN_HUD_MESSAGE_COOPHOTSPOT_ENEMYTEAM_SCORE_LABEL");

    public static GameEventMainHUDMessage CoopHotSpot_MyTeamScore() =>
        CreateText(NewsPriority, MainHUDMessageEventType.Green, "COOP_MAIN_HUD_MESSAGE_COOPHOTSPOT_MYTEAM_SCORE_LABEL");

    public static GameEventMainHUDMessage CoopLama_EnemyTeamScore() =>
        CreateText(NewsPriority, MainHUDMessageEventType.Red, "LAMA_MAIN_HUD_MESSAGE_COOPLAMA_ENEMYTEAM_SCORE_LABEL");

    public static GameEventMainHUDMessage CoopLama_MyTeamScore() =>
        CreateText(NewsPriority, MainHUDMessageEventType.Green, "COOP_MAIN_HUD_MESSAGE_COOPLAMA_MYTEAM_SCORE_LABEL");

    public static GameEventMainHUDMessage CoopLama_Appear() => new(
        NewsPriority,
        false,
        MainHUDMessageEventType.Purple,
        new("COOP_MAIN_HUD_MESSAGE_COOPLAMA_LAMA_APPEAR"),
        leftWithOffset: new(CommonAtlas, "Lama-icon_matches_lama", 0f, 45f, 0f));

    /// <summary>
    /// Shares its text key with FlagCapture_OtherGrabbedTheFlag. Only the title and the background
    /// tell the two apart, so the text has to suit both "you" and a name.
    /// </summary>
    public static GameEventMainHUDMessage FlagCapture_YouGrabbedTheFlag(PlayerDescriptor? playerDescriptor, UserBadgesEntry? badge) =>
        AboutFlag(NewsPriority, MainHUDMessageEventType.PlayerLeader, null, "MAIN_HUD_MESSAGE_SOMEBODY_GRABBED_THE_FLAG", playerDescriptor, badge);

    public static GameEventMainHUDMessage FlagCapture_OtherGrabbedTheFlag(string name, PlayerDescriptor? playerDescriptor, UserBadgesEntry? badge) =>
        AboutFlag(NewsPriority, MainHUDMessageEventType.EnemyLeader, name, "MAIN_HUD_MESSAGE_SOMEBODY_GRABBED_THE_FLAG", playerDescriptor, badge);

    /// <summary>
    /// Uses EndPriority rather than NewsPriority, so among waiting messages it comes after a
    /// grabbed flag.
    /// </summary>
    public static GameEventMainHUDMessage FlagCapture_YouCloseToVictory(PlayerDescriptor? playerDescriptor, UserBadgesEntry? badge) =>
        AboutFlag(EndPriority, MainHUDMessageEventType.Green, null, "MAIN_HUD_MESSAGE_CLOSE_TO_VICTORY", playerDescriptor, badge);

    public static GameEventMainHUDMessage FlagCapture_OtherCloseToVictory(string name, PlayerDescriptor? playerDescriptor, UserBadgesEntry? badge) =>
        AboutFlag(EndPriority, MainHUDMessageEventType.Red, name, "MAIN_HUD_MESSAGE_CLOSE_TO_VICTORY", playerDescriptor, badge);

    /// <summary>
    /// The label is finished text with a size tag that makes the x smaller than the number: a bonus
    /// of 3 reads x3. It isn't marked as a name, so it passes through the localizer as well.
    /// </summary>
    public static GameEventMainHUDMessage FlagCapture_BonusValue(int bonus) => new(
        RewardPriority,
        false,
        MainHUDMessageEventType.Purple,
        new("MAIN_HUD_MESSAGE_NEW_BONUS"),
        left: new($"<size=70%>x</size>{bonus.ToStringInvariant()}", Picture("Flag-pvp_flag_points")));

    /// <summary>
    /// Makes a message with a body and no title, avatar or pictures, and never a leader message.
    /// Kinds that need any of those call the constructor themselves.
    /// </summary>
    private static GameEventMainHUDMessage CreateText(int priority, MainHUDMessageEventType type, string text) => new(priority, false, type, new(text));

    /// <summary>
    /// A null name stands for the current player. The caller has to choose the type to match, since
    /// it isn't derived from the name.
    /// </summary>
    private static GameEventMainHUDMessage GotKrobles(MainHUDMessageEventType type, string? name, PlayerDescriptor? player, UserBadgesEntry? badge) =>
        new(NewsPriority, true, type, new("MAIN_HUD_MESSAGE_SOMEBODY_GOT_LABEL"), TitleOf(name), AvatarOf(player), userBadges: badge);

    /// <summary>
    /// Takes priority and type from the caller because grabbing the flag and being close to victory
    /// differ in both, while the picture of the flag and its placement are the same.
    /// </summary>
    private static GameEventMainHUDMessage AboutFlag(
        int priority, MainHUDMessageEventType type, string? name, string text, PlayerDescriptor? player, UserBadgesEntry? badge) => new(
        priority,
        false,
        type,
        new(text),
        TitleOf(name),
        AvatarOf(player),
        leftWithOffset: new(CommonAtlas, "Flag-pvp_flag", -135f, 15f, -17f),
        userBadges: badge);

    /// <param name="name">The player's name, or null for the current player.</param>
    private static MainHUDMessageEventContent TitleOf(string? name) => name is null ? new("YOU_LABEL") : new(name, isName: true);

    /// <summary>
    /// Sprites in the avatar atlas are named after the id of the skin, so skin 12 looks for "12".
    /// If the player or the skin is null, a fallback string replaces the id, and the content and
    /// its icon are still created.
    /// </summary>
    private static MainHUDMessageEventContent AvatarOf(PlayerDescriptor? player) =>
        new("", new SpriteInfo(AvatarsAtlas, player?.SkinDef?.Id.ToStringInvariant() ?? ""));

    private static SpriteInfo Picture(string name) => new(CommonAtlas, name);
}
