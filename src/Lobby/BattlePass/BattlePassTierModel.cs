using Client.Rewards;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Entities.BattlePass;

namespace Lobby.BattlePass;

/// <summary>One level of the season, with what it brings to everybody and what it brings with the pass.</summary>
public sealed partial class BattlePassTierModel(IStuffExtractorService stuffs, ILogger log) : ModelBase<BattlePassTierModel>(log)
{
    private BattlePassTier _tier = null!;
    private Action<BattlePassTierModel, BattlePassRewardType> _take = null!;

    public int Id => _tier.Id;

    /// <summary>As players count.</summary>
    public int Level { get; private set; }

    public bool IsMain => _tier.IsMainReward;

    /// <summary>None for what nobody can show.</summary>
    public StuffData? FreeReward { get; private set; }

    /// <inheritdoc cref="FreeReward"/>
    public StuffData? PaidReward { get; private set; }

    [Observable] public partial bool IsReached { get; private set; }

    [Observable] public partial bool IsFreeReceived { get; private set; }

    [Observable] public partial bool IsPaidReceived { get; private set; }

    [Observable] public partial bool HasPass { get; private set; }

    /// <summary>The points on the way here, for the level that comes next.</summary>
    [Observable] public partial (int Points, int Required) Progress { get; private set; }

    public bool CanTakeFree => IsReached && !IsFreeReceived && _tier.FreeReward is not null;

    public bool CanTakePaid => IsReached && HasPass && !IsPaidReceived && _tier.PaidReward is not null;

    /// <summary>Everything of it that can be taken.</summary>
    public IEnumerable<BattlePassRewardType> Waiting
    {
        get
        {
            if (CanTakeFree)
                yield return BattlePassRewardType.FreeReward;
            if (CanTakePaid)
                yield return BattlePassRewardType.PaidReward;
        }
    }

    public void InitializeFromData(BattlePassTier tier, int level, Action<BattlePassTierModel, BattlePassRewardType> take)
    {
        ArgumentNullException.ThrowIfNull(tier);
        (_tier, Level, _take) = (tier, level, take);
        (FreeReward, PaidReward) = (stuffs.GetData(tier.FreeReward), stuffs.GetData(tier.PaidReward));
        Initialize();
    }

    /// <param name="state">None for a level that isn't reached.</param>
    /// <param name="hasPass">Of this season.</param>
    /// <param name="progress">Nothing but for the next level.</param>
    public void Update(BattlePassTierEntry? state, bool hasPass, (int Points, int Required) progress)
    {
        (IsReached, HasPass, Progress) = (state is not null, hasPass, progress);
        (IsFreeReceived, IsPaidReceived) = (state?.IsFreeRewardReceived == true, state?.IsPaidRewardReceived == true);
    }

    public void Take(BattlePassRewardType type) => _take(this, type);
}
