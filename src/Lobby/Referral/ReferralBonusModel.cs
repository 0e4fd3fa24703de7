/*
 * Turns the code activations in the player's profile into a list of reward rows, and claims them
 * one at a time. ReferralBonusModel rebuilds the whole list when the profile's ReferralBonus
 * changes or RefreshRewards is called, and pads it with locked rows. A ReferralBonusRewardModel
 * claims with its invited player's id but doesn't change its own state: that comes with the next
 * rebuild.
 */
using Core.Time;
using Game.Common.Definitions.Models.Stuff;
using Lobby.Gifts;

namespace Lobby.Referral;

public enum ReferralBonusRewardState
{
    Locked = 0,
    Available = 1,
    Claimed = 2,
}

/// <summary>The player's rewards for inviting others with their referral code. The number of rewards per week is limited.</summary>
public sealed partial class ReferralBonusModel(
    IUserProfileController profile, IReferralBonusStateModel state, ModelCollection<ReferralBonusRewardModel> rewards, ILogger log)
    : ModelBase<ReferralBonusModel>(log)
{
    [Observable] public partial int ClaimedRewards { get; private set; }

    [Observable] public partial int TotalRewards { get; private set; }

    public ModelCollection<ReferralBonusRewardModel> Rewards => rewards;

    public void RefreshRewards()
    {
        var weekStart = PreciseDateTime.Now.StartOfWeek();
        // Unclaimed activations stay whatever their age, while claimed ones count only if they
        // were created since the week began. Without a ReferralBonus, the array is empty.
        var activations = profile.ReferralBonus?.OwnCodeActivations
            .Where(activation => !activation.Value.IsReceived || activation.Value.CreatedAt >= weekStart).ToArray() ?? [];
        rewards.Clear();
        foreach (var (userId, activation) in activations)
            Add(userId, activation.IsReceived ? ReferralBonusRewardState.Claimed : ReferralBonusRewardState.Available);
        // With a total of 5, one claimed and two waiting activations, this adds locked rows at
        // indexes 3 and 4. It adds none if the activations already reach the total.
        while (rewards.Count < TotalRewards)
            Add(0, ReferralBonusRewardState.Locked);
        ClaimedRewards = activations.Count(static activation => activation.Value.IsReceived);
    }

    protected override void OnInitialize()
    {
        // Must be set before the profile is followed, since RefreshRewards pads the list up to
        // this number.
        TotalRewards = state.MaxActivationPerWeek;
        CompositeDisposable.Follow(profile, profile => profile.ReferralBonus, _ => RefreshRewards());
    }

    protected override void OnDispose() => rewards.Clear();

    private void Add(long userId, ReferralBonusRewardState slot) =>
        rewards.AddNew(rewards.Count, (index, reward) => reward.InitializeFromData(userId, slot, index));
}

/// <summary>A place for an invited player.</summary>
public sealed partial class ReferralBonusRewardModel(IRoomController roomController, ILogger log) : ModelBase<ReferralBonusRewardModel>(log)
{
    private IBonusGiftContext? _gifts;

    /// <summary>The invited player, or 0 while the place is free.</summary>
    [Observable] public partial long UserId { get; private set; }

    [Observable] public partial ReferralBonusRewardState State { get; private set; }

    /// <summary>Counted from 0.</summary>
    [Observable] public partial int RewardIndex { get; private set; }

    public void InitializeFromData(long userId, ReferralBonusRewardState state, int index)
    {
        Initialize();
        UserId = userId;
        State = state;
        RewardIndex = index;
    }

    /// <summary>Claims the reward, which then arrives with the profile.</summary>
    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimReward() =>
        (_gifts ?? throw new InvalidOperationException("Presents are not available in this room")).ClaimReferralReward(UserId);

    /// <summary>
    /// Stays null without a room or a gift context, and ClaimReward then throws at the call itself.
    /// </summary>
    protected override void OnInitialize() => _gifts = roomController.Room?.RequestContext<IBonusGiftContext>();
}
