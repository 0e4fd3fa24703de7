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
/// The rewards of a match for one player. The treasury limits them, except for some parts, such as bought boosters and the increase for the first
/// win of the day. The first time that the treasury runs out, the player still gets everything.
/// </summary>
internal sealed class MatchPayment
{
    private readonly GameModeCode _mode;
    private readonly HostMatchPay _payRules;
    private readonly int _krobles;

    public MatchPayment(ProfileChange change, PlayerBattleRawStatsDto row, GameModeCode mode, HostMatchPay payRules, DateTime now)
    {
        Change = change;
        Row = row;
        _mode = mode;
        _payRules = payRules;
        _krobles = CountKrobles(row, mode);
        // The treasury may have been refilled during the match.
        ProfileUpkeep.RefillTreasury(change.Profile, now);
        Reward = Pay(now);
        Count(now);
        RaiseReputation();
        Championship.Count(change.Save, _krobles, now);
        QuestCounting.CountMatch(change.Save, row, mode);
        if (change.Profile.OnboardBattleCount is not null)
        {
            FirstMatches.Count(change.Profile, mode);
            change.Player.HasJustFinishedOnboarding = change.Profile.OnboardBattleCount is null;
        }
        change.Accept();
    }

    /// <summary>
    /// Returns the krobles that count for the player. In matches for the flag, fallen players don't lose their krobles, so those of a player who is
    /// down at the end count, too.
    /// </summary>
    public static int CountKrobles(PlayerBattleRawStatsDto row, GameModeCode mode) =>
        row.KroblesTakenAway + (mode == GameModeCode.FlagCapture ? row.KroblesLeftOnFallen : 0);

    /// <summary>
    /// Creates the rewards of a player. They count for the championship and season that are running now, which may have started during the match.
    /// </summary>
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

    /// <summary>The place of the player. Without any score it is the last one, even if all players share the first.</summary>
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
        // VIPs get the bonus without a video, since the result screen doesn't offer them any.
        var hasAdBonus = ProfileUpkeep.IsVip(profile) || Change.TryPay(ResourceType.BattleAdBonuses, 1);

        var forKrobles = Share(Math.Max(_krobles, insured), hasAdBonus, ResourceType.KrobleMultipliers);
        forKrobles.FromMmBooster = forKrobles.BaseValue * Math.Max(0, booster.ConvertToMultiplierValue() - 1);
        var forPoints = Share(ByPlace(_payRules.BattlePoints, _payRules.NewcomerBattlePoints), hasAdBonus, ResourceType.BpMultipliers);
        if (increase is not null)
        {
            forKrobles.FromIncreased = Math.Max(increase.MinKroblesForIncreasedReward, forKrobles.BaseValue * (increase.IncreasedReward - 1));
            forPoints.FromIncreased = Math.Max(increase.MinBpForIncreasedReward, forPoints.BaseValue * (increase.IncreasedReward - 1));
        }

        var receivedKrobles = Limit(forKrobles, treasury.Krobles, isPayingMultipliers: true);
        var receivedPoints = Limit(forPoints, treasury.Bp, isPayingMultipliers: false);
        var wasEmptied = TakeFromTreasury(receivedKrobles.ToBeSubtractedFromTreasury, receivedPoints.ToBeSubtractedFromTreasury, now);
        var isFirstEmptied = wasEmptied && !treasury.WasEmptied;
        // The insurance was bought, so what the treasury lacks for it is added without taking it from there.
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
        // Only multipliers that had an effect are used up.
        Change.Add(ResourceType.KrobleMultipliers, -reward.DetailedActual!.Krobles!.FromMultipliers);
        Change.Add(ResourceType.BpMultipliers, -reward.DetailedActual.Bp!.FromMultipliers);
        Change.Add(ResourceType.Krobles, reward.DetailedActual.Krobles.Total);
        Change.AddBattlePoints(reward.DetailedActual.Bp.Total);
        return reward;
    }

    /// <returns>Whether the krobles or the battle points have run out.</returns>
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

    /// <summary>Uses the increased reward for the first win of the day in a mode. Returns null if there is none.</summary>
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
        // Reputation belongs to the character of the match. The player may have selected another one since.
        var character = profile.Characters.GetValueOrDefault(Row.CharacterId) ?? profile.Characters[profile.InventorySlot.Character];
        var floor = ranks.LastOrDefault(rank => rank.Reputation <= character.Reputation)?.Reputation ?? character.Reputation;
        var reputation = Math.Max(floor, character.Reputation + ByPlace(_payRules.Reputation, _payRules.NewcomerReputation));
        ReputationGain = reputation - character.Reputation;
        character.Reputation = reputation;
        character.Rank = (byte)ranks.Count(rank => rank.Reputation <= reputation);

        Change.Add(ResourceType.TotalReputation, ReputationGain);
        Change.Add(ResourceType.TotalReputationMax, Math.Max(0, Change[ResourceType.TotalReputation] - Change[ResourceType.TotalReputationMax]));
        ProfileUpkeep.ReachGoals(profile);
    }
}
