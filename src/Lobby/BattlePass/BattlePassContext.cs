using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.BattlePass;

namespace Lobby.BattlePass;

/// <summary>How far the player has come in this season, and what he has taken of it.</summary>
public interface IBattlePassContext : IReactiveObject<IBattlePassContext>, ICommunicationContext
{
    int CurrentSeasonId { get; }

    /// <summary>The last one whose beginning the player has seen; -1 for none.</summary>
    int LastShownSeasonId { get; }

    /// <summary>When the next one begins.</summary>
    DateTime SeasonExpiration { get; }

    /// <summary>None for a season that the definitions don't know.</summary>
    BattlePassSeasonDef? CurrentSeasonDef { get; }

    bool IsCurrentSeasonBought { get; }

    /// <summary>Of the tiers that are reached, also of earlier seasons as long as something of them waits.</summary>
    IReadOnlyDictionary<int, BattlePassTierEntry> TiersStates { get; }

    /// <summary>The season that has ended while the player was away, as soon as somebody has asked for it.</summary>
    BattlePassSeasonDef? LastSeasonDef { get; }

    /// <summary>What earlier seasons have still brought, once for each <see cref="MarkCurrentSeasonAsShown"/>. Nothing if the request was lost.</summary>
    IObservable<IReadOnlyList<StuffRewardDescription>> LastSeasonRewards { get; }

    /// <summary>The server pays what was earned before, and forgets the rest.</summary>
    void MarkCurrentSeasonAsShown();

    /// <returns>All that was given: nothing for what can't be taken.</returns>
    IObservable<IReadOnlyList<StuffRewardDescription>> TakeReward(int tierId, BattlePassRewardType type);
}

public sealed partial class BattlePassContext(IGameServerApi gameServerApi, IUserProfileController profile, IRoomController roomController, ILogger log)
    : ContextBase<IBattlePassContext>(gameServerApi, roomController, log), IBattlePassContext
{
    private readonly ISubject<IReadOnlyList<StuffRewardDescription>> _lastSeasonRewards = RxExtensions.CreateSubject<IReadOnlyList<StuffRewardDescription>>();

    [Observable] public partial int CurrentSeasonId { get; private set; } = -1;

    [Observable] public partial int LastShownSeasonId { get; private set; } = -1;

    [Observable] public partial DateTime SeasonExpiration { get; private set; }

    [Observable] public partial BattlePassSeasonDef? CurrentSeasonDef { get; private set; }

    [Observable] public partial bool IsCurrentSeasonBought { get; private set; }

    [Observable]
    public partial IReadOnlyDictionary<int, BattlePassTierEntry> TiersStates { get; private set; } = new Dictionary<int, BattlePassTierEntry>();

    /// <summary>The newest one of which the player has something.</summary>
    public BattlePassSeasonDef? LastSeasonDef => field ??= BaseDataFacade.Instance.BattlePassDef.Seasons
        .Where(season => season.Id < CurrentSeasonId && season.Tiers.Exists(tier => TiersStates.ContainsKey(tier.Id)))
        .MaxBy(static season => season.Id);

    public IObservable<IReadOnlyList<StuffRewardDescription>> LastSeasonRewards => _lastSeasonRewards;

    public void MarkCurrentSeasonAsShown() =>
        Ask(new PlayerMessage.UpdateShownBattlePassSeasonC2S(), static reply => List(reply.Rewards)).Subscribe(
            rewards => _lastSeasonRewards.OnNext([.. rewards.Where(static reward => !IsChest(reward))]),
            error =>
            {
                Log.Error("Unable to mark the season as shown", error);
                _lastSeasonRewards.OnNext([]);
            }).AddTo(CompositeDisposable!);

    public IObservable<IReadOnlyList<StuffRewardDescription>> TakeReward(int tierId, BattlePassRewardType type) =>
        Ask(new PlayerMessage.GetBattlePassRewardC2S { TierId = tierId, RewardType = type }, static reply => List(reply.Rewards));

    protected override void OnInitialize()
    {
        CompositeDisposable!.Follow(profile, profile => profile.BattlePassTiers, tiers => TiersStates = tiers);
        profile.WhenAny(profile => profile.BattlePassBoughtSeasonsIds, profile => profile.BattlePassCurrentSeasonId)
            .StartWith((profile.BattlePassBoughtSeasonsIds, profile.BattlePassCurrentSeasonId))
            .Subscribe(now => SetSeason(now.Item2, now.Item1)).AddTo(CompositeDisposable!);
        CompositeDisposable!.Follow(profile, profile => profile.BattlePassLastShownSeasonId, season => LastShownSeasonId = season);
    }

    private static bool IsChest(StuffRewardDescription reward) =>
        BaseDataFacade.Instance.StuffDefs.GetValueOrDefault(reward.StuffId)?.TypeId is StuffTypeCode.Chest or StuffTypeCode.ChestSequence;

    private static IReadOnlyList<StuffRewardDescription> List(IEnumerable<StuffRewardDescription?>? rewards) =>
        [.. (rewards ?? []).OfType<StuffRewardDescription>()];

    private void SetSeason(int id, IReadOnlyList<int> bought)
    {
        var definitions = BaseDataFacade.Instance;
        CurrentSeasonDef = definitions.BattlePassDef.SeasonsByIds.GetValueOrDefault(id);
        SeasonExpiration = definitions.BattlePassModel.Seasons.FirstOrDefault(season => season.Id == id)?.EndsAt ?? DateTime.MaxValue;
        IsCurrentSeasonBought = bought.Contains(id);
        CurrentSeasonId = id;
    }
}
