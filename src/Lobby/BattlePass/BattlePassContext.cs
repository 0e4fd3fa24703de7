using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.BattlePass;

namespace Lobby.BattlePass;

/// <summary>The player's progress in the current season of the battle pass, and the rewards that they have taken.</summary>
public interface IBattlePassContext : IReactiveObject<IBattlePassContext>, ICommunicationContext
{
    int CurrentSeasonId { get; }

    /// <summary>The last season that has been introduced to the player, or the one in which they started to play. -1 if there is none.</summary>
    int LastShownSeasonId { get; }

    /// <summary>When the current season ends.</summary>
    DateTime SeasonExpiration { get; }

    /// <summary>Null if the definitions don't contain the season.</summary>
    BattlePassSeasonDef? CurrentSeasonDef { get; }

    bool IsCurrentSeasonBought { get; }

    /// <summary>The states of the tiers that the player has reached, also in earlier seasons until <see cref="MarkCurrentSeasonAsShown"/>.</summary>
    IReadOnlyDictionary<int, BattlePassTierEntry> TiersStates { get; }

    /// <summary>The latest earlier season in which the player has reached a tier. Once found, it stays the same.</summary>
    BattlePassSeasonDef? LastSeasonDef { get; }

    /// <summary>
    /// Emits the rewards left over from earlier seasons after each <see cref="MarkCurrentSeasonAsShown"/>, or an empty list if it failed. Chests
    /// are replaced by their contents.
    /// </summary>
    IObservable<IReadOnlyList<StuffRewardDescription>> LastSeasonRewards { get; }

    /// <summary>Marks the current season as shown. The server then grants what is left over from earlier seasons, and deletes their states.</summary>
    void MarkCurrentSeasonAsShown();

    /// <returns>The received rewards, or none if they can't be taken.</returns>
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
