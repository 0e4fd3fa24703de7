namespace Client.Features;

/// <summary>The code with which the player invites friends, and the number of them who are rewarded per week.</summary>
public interface IReferralBonusStateModel
{
    string ReferralCode { get; }

    /// <summary>The number of friends per week for whom the player is rewarded.</summary>
    int MaxActivationPerWeek { get; }

    void Initialize(string? referralCode, int maxActivationPerWeek);
}

public sealed class ReferralBonusStateModel : IReferralBonusStateModel
{
    public string ReferralCode { get; private set; } = "";

    public int MaxActivationPerWeek { get; private set; }

    public void Initialize(string? referralCode, int maxActivationPerWeek) => (ReferralCode, MaxActivationPerWeek) = (referralCode ?? "", maxActivationPerWeek);
}
