using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

/// <summary>
/// The onboarding of new players: two scripted matches, and one in each of the modes for new players. The profile counts the remaining matches of
/// each mode. Scripted ones are counted as <see cref="GameModeCode.Undefined"/>.
/// </summary>
internal static class FirstMatches
{
    private const int Scripted = 2;

    private static readonly GameModeCode[] WithBots =
        [GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2];

    public static SortedDictionary<GameModeCode, int> Create() =>
        new(WithBots.Append(GameModeCode.Undefined).ToDictionary(static mode => mode, static mode => mode == GameModeCode.Undefined ? Scripted : 1));

    /// <summary>Returns the next scripted match, or null.</summary>
    public static GameModeCode? GetScripted(UserProfileEntry profile) => GetLeft(profile, GameModeCode.Undefined) switch
    {
        <= 0 => null,
        1 => GameModeCode.TutorialBattle,
        _ => GameModeCode.Tutorial,
    };

    /// <summary>Returns the next match with bots, or null.</summary>
    public static GameModeCode? GetWithBots(UserProfileEntry profile) =>
        Array.Find(WithBots, mode => GetLeft(profile, mode) > 0) is var next and not GameModeCode.Undefined ? next : null;

    /// <summary>Counts a finished match. The last one ends the onboarding.</summary>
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

    /// <summary>
    /// Whether the player can claim the onboarding reward. Clients ask for it while the current mode is <see cref="GameModeCode.TutorialBattle"/>.
    /// </summary>
    public static bool IsRewardWaiting(UserProfileEntry profile) => !profile.IsTutorialRewardReceived && !profile.IsOnboardInProgress;

    private static int GetLeft(UserProfileEntry profile, GameModeCode mode) => profile.OnboardBattleCount?.GetValueOrDefault(mode) ?? 0;
}
