/*
 * Turns the results sent for the participants of a match into observable models, one per player. A
 * model has to be initialized first, which creates UserBadges; then InitMatchResult copies the
 * result, and InitMatchReward adds the rewards if there are any. The shared base class does most
 * of the copying. Its descendants override InitMatchResult to add the place and the krobles in a
 * match without teams, or the winner flag in a match with teams.
 */
using Client.Battle;
using Client.Profile;
using Client.Profile.Badges;
using Core.Client.UI;
using Core.Rx;
using Game.Common.Entities.Badges;
using Game.Common.Entities.MatchResult;
using Microsoft.Extensions.Logging;

namespace Client.Results;

/// <summary>A participant of a match that has ended. The rewards are only known for the player of this client.</summary>
public abstract partial class BaseMatchResultsPlayerModel<TPlayer>(ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<TPlayer>(subModelFactory, log)
    where TPlayer : class, IModel<TPlayer>
{
    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial int Level { get; private set; }

    /// <summary>Whether this is the player of this client.</summary>
    [Observable] public partial bool IsCurrent { get; private set; }

    /// <summary>0 if there is none.</summary>
    [Observable] public partial int PedestalId { get; private set; }

    /// <summary>The reputation gained or lost in this match.</summary>
    [Observable] public partial int ReputationCount { get; private set; }

    [Observable] public partial int CharacterId { get; private set; }

    [Observable] public partial int KillAssists { get; private set; }

    [Observable] public partial int ZombiesKilled { get; private set; }

    /// <summary>
    /// This and the other reward values stay 0 until InitMatchReward gets a reward, so 0 may mean
    /// either no reward or an unknown one.
    /// </summary>
    [Observable] public partial int BattlePointTotalReward { get; private set; }

    [Observable] public partial int KroblesTotalReward { get; private set; }

    [Observable] public partial int KroblesBaseReward { get; private set; }

    [Observable] public partial int KroblesFromEnemyReward { get; private set; }

    [Observable] public partial int KroblesFromAdBoosterReward { get; private set; }

    [Observable] public partial int KroblesFromFirstBattleReward { get; private set; }

    [Observable] public partial int KroblesFromMultipliersReward { get; private set; }

    [Observable] public partial int KroblesFromMmBoosterReward { get; private set; }

    [Observable] public partial bool HasInsurance { get; private set; }

    [Observable] public partial int KroblesWithoutInsurance { get; private set; }

    [Observable] public partial int BattlePointFromBoosterReward { get; private set; }

    /// <summary>
    /// Comes from the badges of the match result and not from the current state of the account, so
    /// it can be set for other participants as well.
    /// </summary>
    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>
    /// Null until OnInitialize has run.
    /// </summary>
    [Observable] public partial UserBadgesSubModel? UserBadges { get; private set; }

    /// <summary>Must be called after the model has been initialized.</summary>
    public virtual void InitMatchResult(PlayerMatchResult matchResult)
    {
        // Throws before anything is assigned, so a missing result leaves the model as it was. The
        // overrides call this method first and thus share the check.
        ArgumentNullException.ThrowIfNull(matchResult);
        Name = matchResult.Name ?? "";
        Level = matchResult.Level;
        IsCurrent = matchResult.IsCurrent;
        PlayerDescriptor = matchResult.PlayerDescriptor;
        PedestalId = matchResult.PedestalId;
        ReputationCount = matchResult.ReputationDiff;
        // 0 stands for a skin without a character. Only CharacterDef may be missing here; the
        // descriptor and its skin are required.
        CharacterId = matchResult.PlayerDescriptor.SkinDef.CharacterDef?.Id ?? 0;
        KillAssists = matchResult.KillAssists;
        ZombiesKilled = matchResult.ZombiesKilled;
        // Missing badge data counts as having no VIP pass.
        IsVipPassActive = matchResult.UserBadges?.Flags.HasFlag(UserBadgesFlags.VipPass) ?? false;
        // Before initialization there is no sub model, and the badges would be dropped without an
        // error. This is why the order of the calls matters.
        UserBadges?.UpdateUserBadgesInfo(matchResult.UserBadges);
    }

    /// <summary>Values that the server has left out count as 0.</summary>
    public void InitMatchReward(PlayerMatchRewardDto? matchReward)
    {
        // No reward isn't an error: the reward values just keep what they had, which is 0 on a new
        // model.
        if (matchReward is null)
            return;
        // An empty object stands in for missing details, so the assignments below need no null
        // checks. Krobles and battle points are handled separately, as either may be missing
        // alone.
        var krobles = matchReward.DetailedActual?.Krobles ?? new PlayerMatchRewardDetailedDto();
        var battlePoints = matchReward.DetailedActual?.Bp ?? new PlayerMatchRewardDetailedDto();
        KroblesTotalReward = krobles.Total;
        BattlePointTotalReward = battlePoints.Total;
        KroblesBaseReward = krobles.BaseValue;
        KroblesFromEnemyReward = krobles.EnemyBonus;
        KroblesFromAdBoosterReward = krobles.FromAdBonus;
        // The names differ between the two sides: the first battle reward is read from
        // FromIncreased, and the ad booster reward above from FromAdBonus.
        KroblesFromFirstBattleReward = krobles.FromIncreased;
        KroblesFromMultipliersReward = krobles.FromMultipliers;
        KroblesFromMmBoosterReward = krobles.FromMmBooster;
        HasInsurance = matchReward.HasInsurance;
        KroblesWithoutInsurance = matchReward.KroblesWithoutInsurance;
        // Of the battle points only the total and this part are kept. The booster value is read
        // from FromMultipliers, the field that fills KroblesFromMultipliersReward for krobles.
        BattlePointFromBoosterReward = battlePoints.FromMultipliers;
    }

    /// <summary>
    /// Adding the sub model to CompositeDisposable ties its lifetime to this model.
    /// </summary>
    protected override void OnInitialize() => UserBadges = CreateSubModel<UserBadgesSubModel>().AddTo(CompositeDisposable);
}

/// <summary>A participant of a match without teams.</summary>
public sealed partial class MatchResultsPlayerModel(ISubModelFactory subModelFactory, ILogger log)
    : BaseMatchResultsPlayerModel<MatchResultsPlayerModel>(subModelFactory, log)
{
    [Observable] public partial int Place { get; private set; }

    /// <summary>The krobles that the player has brought home, and those carried at the end of the match.</summary>
    [Observable] public partial int KroblesCount { get; private set; }

    public override void InitMatchResult(PlayerMatchResult matchResult)
    {
        // Runs first, so that a null result is rejected before it is read here.
        base.InitMatchResult(matchResult);
        KroblesCount = matchResult.TransferredKrobles;
        Place = matchResult.Place;
    }
}

/// <summary>A participant of a match with teams.</summary>
public abstract partial class TeamResultsPlayerModel<TPlayer>(ISubModelFactory subModelFactory, ILogger log)
    : BaseMatchResultsPlayerModel<TPlayer>(subModelFactory, log)
    where TPlayer : class, IModel<TPlayer>
{
    /// <summary>
    /// False until InitMatchResult has run, so it doesn't distinguish a lost match from a missing
    /// result.
    /// </summary>
    [Observable] public partial bool IsWinner { get; private set; }

    public override void InitMatchResult(PlayerMatchResult matchResult)
    {
        base.InitMatchResult(matchResult);
        // Each participant is judged by the place in their own result, so all players with place 1
        // are winners; any other place, including 0, counts as not having won.
        IsWinner = matchResult.Place == 1;
    }
}

/// <summary>A participant of a match for hot spots or with the train.</summary>
public sealed class CoopMatchResultsPlayerModel(ISubModelFactory subModelFactory, ILogger log)
    : TeamResultsPlayerModel<CoopMatchResultsPlayerModel>(subModelFactory, log);

/// <summary>A participant of a match whose teams lead a llama.</summary>
public sealed class LamaMatchResultsPlayerModel(ISubModelFactory subModelFactory, ILogger log)
    : TeamResultsPlayerModel<LamaMatchResultsPlayerModel>(subModelFactory, log);
