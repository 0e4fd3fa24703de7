using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

/// <summary>
/// Lessons of the lobby that can begin only once: whoever has done by himself what they show has learned them, or those that follow would
/// wait for ever.
/// </summary>
internal static class LobbyLessons
{
    /// <summary>The first character of the road is taken.</summary>
    public const byte FirstFriend = 3;

    /// <summary>Somebody from the road plays. Afterwards the lobby is the player's own.</summary>
    public const byte PlayingFriend = 4;

    /// <summary>Whether clients may say that it is learned: a click that was refused has taught nothing.</summary>
    public static bool CanBeSaved(UserProfileEntry profile, byte lesson) => lesson switch
    {
        FirstFriend => HasFirstFriend(profile),
        PlayingFriend => IsFriendPlaying(profile),
        _ => true,
    };

    public static void Update(UserProfileEntry profile)
    {
        foreach (var lesson in (ReadOnlySpan<byte>)[FirstFriend, PlayingFriend])
        {
            if (!profile.CompletedScenarios.Contains(lesson) && CanBeSaved(profile, lesson))
                profile.CompletedScenarios.Add(lesson);
        }
    }

    private static bool HasFirstFriend(UserProfileEntry profile)
    {
        var definitions = BaseDataFacade.Instance;
        var first = definitions.TrophyRoadDef.Goals.Where(goal => definitions.StuffDefs[goal.Reward.StuffId].TypeId == StuffTypeCode.Character)
            .MinBy(static goal => goal.Reputation);
        return first is null || profile.ReachedTrGoals.GetValueOrDefault(first.Id);
    }

    private static bool IsFriendPlaying(UserProfileEntry profile) => profile.InventorySlot is { } slot
        && BaseDataFacade.Instance.CharacterDefs.TryGetValue(slot.Character, out var character) && character.WayOfReceiving == WayOfReceiving.TrophyRoad;
}
