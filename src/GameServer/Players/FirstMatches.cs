using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

/// <summary>
/// What everybody plays at first: two scripted matches, and one of each kind for newcomers. The profile says how often each is still to
/// come; the scripted ones go under no mode.
/// </summary>
internal static class FirstMatches
{
    private const int Scripted = 2;

    private static readonly GameModeCode[] WithBots =
        [GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2];

    public static SortedDictionary<GameModeCode, int> Create() =>
        new(WithBots.Append(GameModeCode.Undefined).ToDictionary(static mode => mode, static mode => mode == GameModeCode.Undefined ? Scripted : 1));

    /// <summary>The scripted match that comes next, if there is one left.</summary>
    public static GameModeCode? GetScripted(UserProfileEntry profile) => GetLeft(profile, GameModeCode.Undefined) switch
    {
        <= 0 => null,
        1 => GameModeCode.TutorialBattle,
        _ => GameModeCode.Tutorial,
    };

    /// <summary>The match with bots that comes next, if there is one left.</summary>
    public static GameModeCode? GetWithBots(UserProfileEntry profile) =>
        Array.Find(WithBots, mode => GetLeft(profile, mode) > 0) is var next and not GameModeCode.Undefined ? next : null;

    /// <summary>One match less; the last one ends it all.</summary>
    public static void Count(UserProfileEntry profile, GameModeCode mode)
    {
        if (profile.OnboardBattleCount is not { } counts || GetLeft(profile, mode) == 0)
            return;
        if (--counts[mode] == 0)
            counts.Remove(mode);
        if (counts.Count == 0)
            profile.OnboardBattleCount = null;
        if (IsRewardWaiting(profile))
            profile.CurrentGameMode = GameModeCode.TutorialBattle;
    }

    /// <summary>Clients ask for it as long as this mode is the current one.</summary>
    public static bool IsRewardWaiting(UserProfileEntry profile) => !profile.IsTutorialRewardReceived && !profile.IsOnboardInProgress;

    private static int GetLeft(UserProfileEntry profile, GameModeCode mode) => profile.OnboardBattleCount?.GetValueOrDefault(mode) ?? 0;
}
