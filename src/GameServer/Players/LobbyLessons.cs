using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

/// <summary>
/// Lessons of the lobby that can't start any more once the player has done what they teach. They count as completed then, because the next lessons
/// wait for them.
/// </summary>
internal static class LobbyLessons
{
    /// <summary>Claiming the first character of the trophy road.</summary>
    public const byte FirstFriend = 3;

    /// <summary>Selecting a character from the trophy road. It is the last lesson that prevents players from doing anything else.</summary>
    public const byte PlayingFriend = 4;

    /// <summary>Whether a client may mark a lesson as completed. The server may have refused the action that it teaches.</summary>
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
