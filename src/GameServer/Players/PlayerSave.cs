using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <summary>The stored data of a player: the profile that clients get, and what only the server needs.</summary>
internal sealed record PlayerSave
{
    public required UserProfileEntry Profile { get; init; }

    /// <summary>The first day on which the player was online. Older saves only know the last day.</summary>
    public DateOnly FirstDay
    {
        get => field == default ? LastDay : field;
        init;
    }

    /// <summary>The last day on which the player was online.</summary>
    public DateOnly LastDay { get; set; }

    /// <summary>Cards of characters that the player doesn't own yet.</summary>
    public Dictionary<int, int> EarlyCards { get; init; } = [];

    /// <summary>Active boosters that were bought with diamonds, not taken from stock.</summary>
    public List<BattleBoosterType> BoughtBoosters { get; init; } = [];

    /// <summary>The id of the friend whose code the player has used, until the invitation counts for the friend. 0 if there is none.</summary>
    public long InvitedBy { get; set; }

    /// <summary>The ids of the latest rewarded videos, because each counts only once.</summary>
    public List<string> Videos { get; init; } = [];

    /// <summary>The user ids of the accounts that the player has linked.</summary>
    public Dictionary<AccountTypeCode, string> Accounts { get; init; } = [];

    /// <summary>The last end of each licence that has expired, in case the server's clock was ahead.</summary>
    public Dictionary<LicenceFlags, DateTime> EndedLicences { get; init; } = [];

    public ChampionshipSave? Championship { get; set; }

    public PlayerPast Past { get; init; } = new();

    public QuestSave Quests { get; init; } = new();

    /// <summary>The daily gifts that the player hasn't claimed yet, and rewards that are given together with the next one.</summary>
    public List<StuffRewardDescription> LoginGifts { get; init; } = [];

    /// <summary>Returns an independent copy. New members that can be modified in place must be copied here.</summary>
    public PlayerSave Copy() => this with
    {
        Profile = Profile.DeepClone(),
        // Older saves return LastDay here, which may change after the copy.
        FirstDay = FirstDay,
        EarlyCards = new(EarlyCards),
        BoughtBoosters = [.. BoughtBoosters],
        Videos = [.. Videos],
        Accounts = new(Accounts),
        EndedLicences = new(EndedLicences),
        Past = Past.Copy(),
        Quests = Quests.Copy(),
        LoginGifts = [.. LoginGifts],
    };
}
