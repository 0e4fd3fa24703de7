using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <summary>All that is kept of a player: the profile that clients know, and what only the server needs.</summary>
internal sealed record PlayerSave
{
    public required UserProfileEntry Profile { get; init; }

    /// <summary>The first day on which the player was here, as far as it is known.</summary>
    public DateOnly FirstDay
    {
        get => field == default ? LastDay : field;
        init;
    }

    /// <summary>The last day on which the player was here.</summary>
    public DateOnly LastDay { get; set; }

    /// <summary>Cards of characters whom the player doesn't know yet.</summary>
    public Dictionary<int, int> EarlyCards { get; init; } = [];

    /// <summary>Active boosters that were paid in gold and not taken from the stock.</summary>
    public List<BattleBoosterType> BoughtBoosters { get; init; } = [];

    /// <summary>The friend whose code the player has used, until that counts for him.</summary>
    public long InvitedBy { get; set; }

    /// <summary>Videos that were paid for. Each counts once.</summary>
    public List<string> Videos { get; init; } = [];

    /// <summary>What other services call the player who has linked his account there.</summary>
    public Dictionary<AccountTypeCode, string> Accounts { get; init; } = [];

    public ChampionshipSave? Championship { get; set; }

    public PlayerPast Past { get; init; } = new();

    public QuestSave Quests { get; init; } = new();

    /// <summary>The presents of the days on which the player was here and hasn't taken them yet, and what else comes with the next one.</summary>
    public List<StuffRewardDescription> LoginGifts { get; init; } = [];

    /// <summary>What can change in place is named here. The rest comes along.</summary>
    public PlayerSave Copy() => this with
    {
        Profile = Profile.DeepClone(),
        // Where it isn't known, the last day will have moved on.
        FirstDay = FirstDay,
        EarlyCards = new(EarlyCards),
        BoughtBoosters = [.. BoughtBoosters],
        Videos = [.. Videos],
        Accounts = new(Accounts),
        Past = Past.Copy(),
        Quests = Quests.Copy(),
        LoginGifts = [.. LoginGifts],
    };
}
