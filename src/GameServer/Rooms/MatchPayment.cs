using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Enums;
using Game.Common.Entities.MatchResult;
using Game.Server.Definitions;
using GameServer.Players;

namespace GameServer.Rooms;

/// <summary>
/// What a match is worth to one player. The treasury pays what comes of the match itself, as long as it lasts; what the player has
/// bought on top is paid in any case. The first time that the treasury runs dry, it costs the player nothing.
/// </summary>
internal sealed class MatchPayment
{
    private readonly GameModeCode _mode;
    private readonly HostMatchPay _rules;
    private readonly int _krobles;

    public MatchPayment(ProfileChange change, PlayerBattleRawStatsDto row, GameModeCode mode, HostMatchPay rules, DateTime now)
    {
        (Change, Row, _mode, _rules) = (change, row, mode, rules);
        _krobles = CountKrobles(row, mode);
        // The match has lasted a while, and nobody has looked into the treasury since.
        ProfileUpkeep.RefillTreasury(change.Profile, now);
        Reward = Pay(now);
        Count(now);
        RaiseReputation();
        Championship.Count(change.Save, _krobles, now);
        QuestCounting.CountMatch(change.Save, row, mode);
        if (change.Profile.OnboardBattleCount is not null)
        {
            FirstMatches.Count(change.Profile, mode);
            change.Player.HasJustLearned = change.Profile.OnboardBattleCount is null;
        }
        change.Accept();
    }

    /// <summary>Where nobody loses his krobles by falling, whoever is down when the match ends is still paid for them.</summary>
    public static int CountKrobles(PlayerBattleRawStatsDto row, GameModeCode mode) =>
        row.KroblesTakenAway + (mode == GameModeCode.FlagCapture ? row.KroblesLeftOnFallen : 0);

    /// <summary>It may have become Monday during the match: what he brings home counts in the championship and the season that run now.</summary>
    public static MatchPayment Create(Player player, PlayerBattleRawStatsDto row, GameModeCode mode, GameWorld world)
    {
        var change = new ProfileChange(player, UserProfileChangeType.Battle);
        Championship.Update(change, world.Rules, world.Store, world.Now, world.Random);
        SeasonPass.Begin(change.Profile, world.Now);
        return new MatchPayment(change, row, mode, world.Rules.MatchPay, world.Now);
    }

    public ProfileChange Change { get; }

    public PlayerBattleRawStatsDto Row { get; }

    public PlayerMatchRewardDto Reward { get; }

    public int ReputationGain { get; private set; }

    /// <summary>Those who share the first place since nobody has done anything are the last.</summary>
    private int Place => Row.Score > 0 ? Row.Place : int.MaxValue;

    private int ByPlace(int[] values, int ofNewcomers) =>
        _mode.IsNewbieMode() ? ofNewcomers : values[Math.Clamp(Place - 1, 0, values.Length - 1)];

    private PlayerMatchRewardDto Pay(DateTime now)
    {
        var (profile, treasury) = (Change.Profile, Change.Profile.Treasury!);
        var boosters = profile.GetBoosters(_mode);
        var hasInsurance = Array.Exists(boosters, static booster => booster.IsInsurance());
        var booster = Array.Find(boosters, static booster => booster.IsKroblePercent());
        var insured = hasInsurance ? BaseDataFacade.Instance.BattleBoosterModel.GetInsuredKrobles(Row.MaxKrobles) : 0;
        var increase = TakeIncreasedReward();
        var hasAdBonus = Change.TryPay(ResourceType.BattleAdBonuses, 1);

        var forKrobles = Share(Math.Max(_krobles, insured), hasAdBonus, ResourceType.KrobleMultipliers);
        forKrobles.FromMmBooster = forKrobles.BaseValue * Math.Max(0, booster.ConvertToMultiplierValue() - 1);
        var forPoints = Share(ByPlace(_rules.BattlePoints, _rules.NewcomerBattlePoints), hasAdBonus, ResourceType.BpMultipliers);
        if (increase is not null)
        {
            forKrobles.FromIncreased = Math.Max(increase.MinKroblesForIncreasedReward, forKrobles.BaseValue * (increase.IncreasedReward - 1));
            forPoints.FromIncreased = Math.Max(increase.MinBpForIncreasedReward, forPoints.BaseValue * (increase.IncreasedReward - 1));
        }

        var receivedKrobles = Limit(forKrobles, treasury.Krobles, isPayingMultipliers: true);
        var receivedPoints = Limit(forPoints, treasury.Bp, isPayingMultipliers: false);
        var wasEmptied = TakeFromTreasury(receivedKrobles.ToBeSubtractedFromTreasury, receivedPoints.ToBeSubtractedFromTreasury, now);
        var isFirstEmptied = wasEmptied && !treasury.WasEmptied;
        // An insurance was bought as well. What the treasury lacks for it costs the treasury nothing.
        var missing = isFirstEmptied ? 0 : Math.Max(0, insured - receivedKrobles.BaseValue);
        forKrobles.FromMmBooster += missing;
        receivedKrobles.FromMmBooster += missing;

        var reward = new PlayerMatchRewardDto
        {
            DetailedCollected = new() { Krobles = forKrobles, Bp = forPoints },
            DetailedReceived = new() { Krobles = receivedKrobles, Bp = receivedPoints },
            League = Change.Player.League,
            IsIncreasedReward = increase is not null,
            IsFirstEmptied = isFirstEmptied,
            IsAdBonusApplied = hasAdBonus,
            AdBonusCount = Change[ResourceType.BattleAdBonuses],
            HasInsurance = hasInsurance,
            KroblesWithoutInsurance = _krobles,
            KroblePercentBooster = booster,
        };
        treasury.WasEmptied |= wasEmptied;
        Change.UseUpBoosters(_mode);
        // Only those that have paid are gone.
        Change.Add(ResourceType.KrobleMultipliers, -reward.DetailedActual!.Krobles!.FromMultipliers);
        Change.Add(ResourceType.BpMultipliers, -reward.DetailedActual.Bp!.FromMultipliers);
        Change.Add(ResourceType.Krobles, reward.DetailedActual.Krobles.Total);
        Change.AddBattlePoints(reward.DetailedActual.Bp.Total);
        return reward;
    }

    /// <returns>Whether something has run out by this.</returns>
    private bool TakeFromTreasury(int krobles, int points, DateTime now)
    {
        var (profile, treasury) = (Change.Profile, Change.Profile.Treasury!);
        var wasFull = ProfileUpkeep.GetNextRefill(profile) is null;
        var hasRunOut = (treasury.Krobles > 0 && treasury.Krobles == krobles) || (treasury.Bp > 0 && treasury.Bp == points);
        treasury.Krobles -= krobles;
        treasury.Bp -= points;
        if (wasFull)
            treasury.StartRefillingTime = now;
        treasury.IsRefillingStarted = ProfileUpkeep.GetNextRefill(profile) is not null;
        return hasRunOut;
    }

    /// <summary>The first win of a day in a mode counts more.</summary>
    private TreasuryGameMode? TakeIncreasedReward()
    {
        var marks = Change.Profile.Treasury!.GameModes;
        if (!marks.GetValueOrDefault(_mode)
            || !BaseDataFacade.Instance.TreasuryDef.GameModes.TryGetValue(_mode, out var mode)
            || mode.IncreasedReward <= 1
            || !mode.IncreasedRewardWinPlaces.Contains(Place))
            return null;
        marks[_mode] = false;
        return mode;
    }

    private PlayerMatchRewardDetailedDto Share(int amount, bool hasAdBonus, ResourceType multipliers)
    {
        var definitions = BaseDataFacade.Instance;
        var byLeague = definitions.BattleRewardsDef.BonusPercentByLeague;
        var leaguePercent = byLeague.Count == 0 ? 0 : byLeague[Math.Clamp(Change.Player.League, 0, byLeague.Count - 1)];
        return new()
        {
            BaseValue = amount,
            EnemyBonus = amount * leaguePercent / 100,
            FromAdBonus = hasAdBonus ? amount * definitions.Ads.BattleReward.BonusPercent / 100 : 0,
            FromMultipliers = Math.Min(amount, Change[multipliers]),
        };
    }

    private static PlayerMatchRewardDetailedDto Limit(PlayerMatchRewardDetailedDto full, int treasury, bool isPayingMultipliers)
    {
        var left = treasury;
        var limited = new PlayerMatchRewardDetailedDto
        {
            BaseValue = Take(full.BaseValue),
            EnemyBonus = Take(full.EnemyBonus),
            FromAdBonus = Take(full.FromAdBonus),
            FromMultipliers = isPayingMultipliers ? Take(full.FromMultipliers) : full.FromMultipliers,
            FromIncreased = full.FromIncreased,
            FromMmBooster = full.FromMmBooster,
        };
        limited.ToBeSubtractedFromTreasury = full.ToBeSubtractedFromTreasury = treasury - left;
        return limited;

        int Take(int amount)
        {
            var taken = Math.Min(amount, left);
            left -= taken;
            return taken;
        }
    }

    private void Count(DateTime now)
    {
        Change.Add(ResourceType.BattleCount, 1);
        if (Place == 1)
            Change.Add(ResourceType.BattleFirstPlaceCount, 1);
        Change.Profile.LastFightAt = now;
        Change.Save.Past.AddMatch(Place == 1, now, Row.CharacterId);
        if (Change.Profile.Badges is { } badges)
            badges.KillAssistCount += Row.KillAssists;
    }

    private void RaiseReputation()
    {
        var profile = Change.Profile;
        var ranks = BaseDataFacade.Instance.CharacterRankDefs;
        // It is the character's own, and he may have been exchanged meanwhile.
        var character = profile.Characters.GetValueOrDefault(Row.CharacterId) ?? profile.Characters[profile.InventorySlot.Character];
        var floor = ranks.LastOrDefault(rank => rank.Reputation <= character.Reputation)?.Reputation ?? character.Reputation;
        var reputation = Math.Max(floor, character.Reputation + ByPlace(_rules.Reputation, _rules.NewcomerReputation));
        ReputationGain = reputation - character.Reputation;
        character.Reputation = reputation;
        character.Rank = (byte)ranks.Count(rank => rank.Reputation <= reputation);

        Change.Add(ResourceType.TotalReputation, ReputationGain);
        Change.Add(ResourceType.TotalReputationMax, Math.Max(0, Change[ResourceType.TotalReputation] - Change[ResourceType.TotalReputationMax]));
        ProfileUpkeep.ReachGoals(profile);
    }
}
