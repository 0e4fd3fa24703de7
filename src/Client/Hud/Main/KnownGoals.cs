using Game.Common.Definitions.Models.GameModes;
using Screens.Storage;

namespace Client.Hud.Main;

/// <summary>Each mode explains itself until its player has brought krobles home there once.</summary>
internal static class KnownGoals
{
    public static bool KnowsGoal(this ILocalPlayerPrefs preferences, GameModeCode mode) => preferences.GetBool(GetKey(mode));

    public static void LearnGoal(this ILocalPlayerPrefs preferences, GameModeCode mode) => preferences.SetBool(GetKey(mode), true);

    private static string GetKey(GameModeCode mode) => $"KnownGoal_{mode}";
}
