/*
 * Describes the bonuses that raise the reward of a match and finds out which of them applied.
 * ActiveBonusInfoProvider receives the info objects ready-made, assigns a resource to each of the
 * two multiplier infos in its constructor, and selects the active ones when it is initialized. The
 * numbers come from the match context of the current room, and the stock of multipliers also from
 * the user's profile. The selected infos carry data only; a consumer recognizes them by their type
 * or Source.
 */
using Client.App;
using Client.Battle;
using Client.Profile;
using Core.Client.UI;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Microsoft.Extensions.Logging;

namespace Client.Results;

/// <summary>A bonus that has increased the reward of a match.</summary>
public interface IBonusInfo
{
    Source Source { get; }
}

public abstract class BonusInfoBase<TSelf> : ReactiveObject<TSelf>, IBonusInfo
    where TSelf : class, IReactiveObject<TSelf>
{
    public abstract Source Source { get; }
}

/// <summary>The bonus for a video that was watched before the match. Players with a VIP pass get it without a video.</summary>
public sealed class AdvertisingBonusInfo : BonusInfoBase<AdvertisingBonusInfo>
{
    public override Source Source => Source.Ad;
}

/// <summary>The bonus of the player's league.</summary>
public sealed partial class EnemyBonusInfo : BonusInfoBase<EnemyBonusInfo>
{
    public EnemyBonusInfo(IRoomController roomController)
    {
        ArgumentNullException.ThrowIfNull(roomController);
        // The context is read only here, so the object describes the match that the room held at
        // its creation. Without a room or context, both values stay 0.
        if (roomController.Room?.RequestContext<IMatchContext>() is not { } context)
            return;
        (Percents, League) = (context.LeagueBonusPercent, context.MatchReward?.League ?? 0);
    }

    public override Source Source => Source.EnemyBonus;

    [Observable] public partial float Percents { get; private set; }

    [Observable] public partial int League { get; private set; }
}

/// <summary>The player's stock of multipliers. Each one doubles a single kroble or battle point, and is used up by that.</summary>
public sealed partial class MultiplierBonusInfo(IRoomController roomController, IUserProfileController userProfileController)
    : BonusInfoBase<MultiplierBonusInfo>
{
    public override Source Source => Source.ResourceMultiplier;

    /// <summary>
    /// The infos for battle points and krobles share a type and a Source, so this value is what
    /// tells them apart. It is only meaningful after Initialize.
    /// </summary>
    public Resource Resource { get; private set; }

    [Observable] public partial int PreMatch { get; private set; }

    [Observable] public partial int PostMatch { get; private set; }

    public void Initialize(Resource resource)
    {
        Resource = resource;
        var used = roomController.Room?.RequestContext<IMatchContext>()?.MatchReward?.DetailedActual.Get(resource).FromMultipliers ?? 0;
        // Any resource other than Bp is treated as krobles. A stock that is missing from the
        // profile counts as 0.
        PostMatch = userProfileController.Resources.GetValueOrDefault(
            resource == Resource.Bp ? ResourceType.BpMultipliers : ResourceType.KrobleMultipliers);
        // The profile holds what is left, so the used ones are added back to get the earlier
        // stock: 7 left and 3 used give 10. Without a reward nothing was used, and both numbers
        // are equal.
        PreMatch = PostMatch + used;
    }
}

/// <summary>The bonus of a booster that multiplies the krobles of one match.</summary>
public sealed class MatchmakingBonusInfo : BonusInfoBase<MatchmakingBonusInfo>
{
    public override Source Source => Source.MmBonus;

    /// <summary>
    /// Not observable, so Initialize has to run before a badge reads it. GetActiveBonuses does that
    /// right before returning the info.
    /// </summary>
    public int Multiplier { get; private set; }

    public void Initialize(IMatchContext matchContext)
    {
        ArgumentNullException.ThrowIfNull(matchContext);
        Multiplier = matchContext.MatchReward?.KroblePercentBooster.ConvertToMultiplierValue() ?? 0;
    }
}

/// <summary>Determines which bonuses were active in the match.</summary>
public sealed class ActiveBonusInfoProvider : ModelBase<ActiveBonusInfoProvider>
{
    private readonly AdvertisingBonusInfo _advertising;
    private readonly EnemyBonusInfo _enemy;
    private readonly MultiplierBonusInfo _battlePoints;
    private readonly MultiplierBonusInfo _krobles;
    private readonly MatchmakingBonusInfo _matchmaking;
    private readonly IRoomController _roomController;

    public ActiveBonusInfoProvider(
        AdvertisingBonusInfo advertising,
        EnemyBonusInfo enemy,
        MultiplierBonusInfo battlePoints,
        MultiplierBonusInfo krobles,
        MatchmakingBonusInfo matchmaking,
        IRoomController roomController,
        ILogger log)
        : base(log)
    {
        ArgumentNullException.ThrowIfNull(battlePoints);
        ArgumentNullException.ThrowIfNull(krobles);
        _advertising = advertising;
        _enemy = enemy;
        _battlePoints = battlePoints;
        _krobles = krobles;
        _matchmaking = matchmaking;
        _roomController = roomController;
        // The two parameters must be separate instances. A shared one would end up as krobles,
        // because the second call overwrites the first.
        battlePoints.Initialize(Resource.Bp);
        krobles.Initialize(Resource.Kroble);
    }

    /// <summary>
    /// Stays empty until initialization, and also afterwards if the match has no reward.
    /// </summary>
    public IReadOnlyCollection<IBonusInfo> BonusInfos { get; private set; } = [];

    protected override void OnInitialize()
    {
        // The spread runs the iterator to its end here, so the matchmaking info is already filled
        // when the collection becomes visible.
        if (_roomController.Room?.RequestContext<IMatchContext>() is { MatchReward: { } } context)
            BonusInfos = [.. GetActiveBonuses(context)];
    }

    private IEnumerable<IBonusInfo> GetActiveBonuses(IMatchContext context)
    {
        // Relies on the caller, which has checked that there is a reward.
        var reward = context.MatchReward!;
        if (reward.IsAdBonusApplied)
            yield return _advertising;
        // A league bonus below one percent, such as 0.5, does not count as active.
        if (context.LeagueBonusPercent >= 1)
            yield return _enemy;
        if (reward.DetailedActual.Get(Resource.Bp).FromMultipliers > 0)
            yield return _battlePoints;
        if (reward.DetailedActual.Get(Resource.Kroble).FromMultipliers > 0)
            yield return _krobles;
        // Without a booster the sequence ends here, so a check for a further bonus has to be
        // placed above this one.
        if (reward.KroblePercentBooster == BattleBoosterType.Undefined)
            yield break;
        _matchmaking.Initialize(context);
        yield return _matchmaking;
    }
}
