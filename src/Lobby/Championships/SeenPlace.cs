using System.Globalization;
using Screens.Storage;

namespace Lobby.Championships;

/// <summary>Where the player has last seen himself in the ranking. It outlives the room and the program: what has moved him since is news.</summary>
public interface ISeenPlace
{
    /// <summary>From 0; none when he hasn't seen this championship.</summary>
    int? Find(long championshipId);

    void Remember(long championshipId, int place);
}

public sealed class SeenPlace(ILocalPlayerPrefs preferences, IUserProfileController profile) : ISeenPlace
{
    private const string Key = "ChampionshipSeenPlace";

    public int? Find(long championshipId) =>
        preferences.GetString(Key) is var text && text.StartsWith(Begin(championshipId), StringComparison.Ordinal)
        && int.TryParse(text.AsSpan(Begin(championshipId).Length), CultureInfo.InvariantCulture, out var place)
            ? place
            : null;

    public void Remember(long championshipId, int place) =>
        preferences.SetString(Key, string.Create(CultureInfo.InvariantCulture, $"{Begin(championshipId)}{place}"));

    /// <summary>All players of a server are in the same championship.</summary>
    private string Begin(long championshipId) => string.Create(CultureInfo.InvariantCulture, $"{profile.ProfileId}:{championshipId}:");
}
