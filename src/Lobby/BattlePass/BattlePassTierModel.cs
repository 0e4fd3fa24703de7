using Client.Rewards;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Entities.BattlePass;

namespace Lobby.BattlePass;

/// <summary>A level of the season, with a free reward and one that needs the pass.</summary>
public sealed partial class BattlePassTierModel(IStuffExtractorService stuffs, ILogger log) : ModelBase<BattlePassTierModel>(log)
{
    private BattlePassTier _tier = null!;
    private Action<BattlePassTierModel, BattlePassRewardType> _takeReward = null!;

    public int Id => _tier.Id;

    /// <summary>Counted from 1.</summary>
    public int Level { get; private set; }

    public bool IsMain => _tier.IsMainReward;

    /// <summary>Null if there is no reward, or none that can be shown.</summary>
    public StuffData? FreeReward { get; private set; }

    /// <inheritdoc cref="FreeReward"/>
    public StuffData? PaidReward { get; private set; }

    [Observable] public partial bool IsReached { get; private set; }

    [Observable] public partial bool IsFreeReceived { get; private set; }

    [Observable] public partial bool IsPaidReceived { get; private set; }

    [Observable] public partial bool HasPass { get; private set; }

    /// <summary>The points towards this level if it is the next one, or else zeros.</summary>
    [Observable] public partial (int Points, int Required) Progress { get; private set; }

    public bool CanTakeFree => IsReached && !IsFreeReceived && _tier.FreeReward is not null;

    public bool CanTakePaid => IsReached && HasPass && !IsPaidReceived && _tier.PaidReward is not null;

    /// <summary>The rewards of this level that can be taken now.</summary>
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

    public void InitializeFromData(BattlePassTier tier, int level, Action<BattlePassTierModel, BattlePassRewardType> takeReward)
    {
        ArgumentNullException.ThrowIfNull(tier);
        _tier = tier;
        Level = level;
        _takeReward = takeReward;
        FreeReward = stuffs.GetData(tier.FreeReward);
        PaidReward = stuffs.GetData(tier.PaidReward);
        Initialize();
    }

    /// <param name="state">The player's state of this level, or null if they haven't reached it.</param>
    /// <param name="hasPass">Whether the player has the season's pass.</param>
    /// <param name="progress">The points towards this level if it is the next one, or else zeros.</param>
    public void Update(BattlePassTierEntry? state, bool hasPass, (int Points, int Required) progress)
    {
        IsReached = state is not null;
        HasPass = hasPass;
        Progress = progress;
        IsFreeReceived = state?.IsFreeRewardReceived == true;
        IsPaidReceived = state?.IsPaidRewardReceived == true;
    }

    public void Take(BattlePassRewardType type) => _takeReward(this, type);
}
