using Game.Common.Entities.Profile;

namespace GameServer.Players;

/// <summary>All that is kept of a player: the profile that clients know, and what only the server needs.</summary>
internal sealed class PlayerSave
{
    public required UserProfileEntry Profile { get; init; }

    /// <summary>The last day on which the player was here.</summary>
    public DateOnly LastDay { get; set; }

    /// <summary>Videos that were paid for. Each counts once.</summary>
    public List<string> Videos { get; init; } = [];

    public PlayerSave Copy() => new() { Profile = Profile.DeepClone(), LastDay = LastDay, Videos = [.. Videos] };
}
