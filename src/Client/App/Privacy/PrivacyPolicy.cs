using Client.Platform;
using Client.Profile;
using Client.Server;
using Core.Client.UI;
using Core.Coroutines;
using Microsoft.Extensions.Logging;

namespace Client.App;

public sealed class PrivacyPolicyModel(
    IShareFeedbackManager shareFeedback, IGameServerState serverState, IGameServerApi gameServerApi, IErrorHandler errorHandler, ILogger log)
    : PrivacyPolicyModelBase<PrivacyPolicyModel>(shareFeedback, serverState, gameServerApi, errorHandler, log)
{
    protected override void OnPrivacyPolicyHandled() => Dispose();
}

public sealed partial class PrivacyPolicyViewModel(PrivacyPolicyModel model, ILogger log)
    : PrivacyPolicyViewModelBase<PrivacyPolicyModel, PrivacyPolicyViewModel>(model, log);

/// <summary>Admits players to the lobby only if they have accepted the current privacy policy.</summary>
public interface IPrivacyPolicyApplier
{
    bool IsAccepted { get; }

    /// <summary>Asks the player if necessary, and ends once they have answered.</summary>
    IEnumerator<YieldData> Verify();

    /// <summary>Closes the dialog. Must be called when <see cref="Verify"/> is killed.</summary>
    void CancelVerification();
}

public sealed class PrivacyPolicyApplier(IUserProfileController userProfile, IGameServerState serverState, IUIManager uiManager) : IPrivacyPolicyApplier
{
    private PrivacyPolicyModel? _model;
    private long _askedProfileId;

    public bool IsUserAgreed { get; set; }

    /// <summary>Whether the current account has accepted the policy. A consent doesn't carry over to another account.</summary>
    public bool IsAccepted => serverState.PrivacyPolicyVersion == userProfile.PrivacyPolicyVersion
        || (IsUserAgreed && _askedProfileId == userProfile.ProfileId);

    public IEnumerator<YieldData> Verify()
    {
        if (IsAccepted)
            yield break;
        if (_model is not null)
            throw new InvalidOperationException("Run privacy policy verification twice!");
        _model = uiManager.ShowView<PrivacyPolicyViewModel, PrivacyPolicyModel>();
        while (_model is { IsAccepted: null })
            yield return 0f;
        (IsUserAgreed, _askedProfileId) = (_model?.IsAccepted == true, userProfile.ProfileId);
        // If sending the consent has failed, the player is asked again next time.
        CancelVerification();
    }

    public void CancelVerification()
    {
        var model = _model;
        _model = null;
        if (model is { IsInitialized: true })
            model.Dispose();
    }
}
