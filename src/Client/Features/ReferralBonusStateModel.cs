namespace Client.Features;

/// <summary>The player's code for friends.</summary>
public interface IReferralBonusStateModel
{
    string ReferralCode { get; }

    /// <summary>How many friends a week bring something.</summary>
    int MaxActivationPerWeek { get; }

    void Initialize(string? referralCode, int maxActivationPerWeek);
}

public sealed class ReferralBonusStateModel : IReferralBonusStateModel
{
    public string ReferralCode { get; private set; } = "";

    public int MaxActivationPerWeek { get; private set; }

    public void Initialize(string? referralCode, int maxActivationPerWeek) => (ReferralCode, MaxActivationPerWeek) = (referralCode ?? "", maxActivationPerWeek);
}
