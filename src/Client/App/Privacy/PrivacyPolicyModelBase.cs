/*
 * Holds the logic shared by privacy policy dialogs. A click on accept goes through the view model
 * to the model, which sends the policy version to the server and records the outcome in
 * IsAccepted. Derived models decide in OnPrivacyPolicyHandled what follows a success, while a
 * failure goes to the error handler. The links to the documents are delegated to the feedback
 * manager.
 */
using Client.Platform;
using Client.Server;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>Asks the player to accept the privacy policy, and sends the consent to the server.</summary>
public abstract class PrivacyPolicyModelBase<TSelf>(
    IShareFeedbackManager shareFeedback, IGameServerState serverState, IGameServerApi gameServerApi, IErrorHandler errorHandler, ILogger log)
    : ModelBase<TSelf>(log)
    where TSelf : class, IModel<TSelf>
{
    /// <summary>
    /// True from sending until either callback runs, so that repeated clicks don't send the consent
    /// twice.
    /// </summary>
    private bool _isRequestHandling;

    /// <summary>Null until the server has replied, and false if the request has failed.</summary>
    public bool? IsAccepted { get; private set; }

    public void SendPrivacyPolicyAcceptRequest()
    {
        if (_isRequestHandling)
        {
            Log.Warn("Already on request handling");
            return;
        }
        _isRequestHandling = true;
        // Sends the version the server currently reports, so the consent applies to that version
        // only.
        gameServerApi.Request(new PlayerMessage.AcceptPrivacyPolicyC2S { PolicyVersion = serverState.PrivacyPolicyVersion }).Send(
            _ =>
            {
                (_isRequestHandling, IsAccepted) = (false, true);
                // Runs after IsAccepted is set, because an override may dispose the model, and
                // code that polls IsAccepted must still find the answer.
                OnPrivacyPolicyHandled();
            },
            error =>
            {
                (_isRequestHandling, IsAccepted) = (false, false);
                Log.Error("On privacy policy accept Error:", error);
                // IsAccepted is already false here, so whoever waits for an answer stops waiting
                // even though the error is handled elsewhere.
                errorHandler.Handle(new AppException(AppExceptionCode.RestartOnDisconnect));
            });
    }

    public bool HasLink(FeedbackLincCode code) => shareFeedback.HasLink(code);

    public void ShareFeedback(FeedbackLincCode code) => shareFeedback.ShareFeedback(code);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Null means unanswered. A result left from an earlier showing would end the wait for the
        // player at once.
        IsAccepted = null;
    }

    /// <summary>Called when the server has stored the consent.</summary>
    protected abstract void OnPrivacyPolicyHandled();
}

/// <summary>
/// Forwards clicks to the model and keeps no state of its own. The type constraints let it call the
/// model's members directly.
/// </summary>
public abstract class PrivacyPolicyViewModelBase<TModel, TSelf>(TModel model, ILogger log) : ViewModelBase<TModel, TSelf>(model, log)
    where TModel : PrivacyPolicyModelBase<TModel>
    where TSelf : class, IViewModel<TSelf, TModel>
{
    public bool HasTermsOfUse => Model.HasLink(FeedbackLincCode.TermsOfUse);

    public bool HasPrivacyPolicy => Model.HasLink(FeedbackLincCode.PrivacyPolicy);

    public void AcceptPrivacyPolicyClickHandler() => Model.SendPrivacyPolicyAcceptRequest();

    public void TermsOfUseClickHandler() => Model.ShareFeedback(FeedbackLincCode.TermsOfUse);

    public void PrivacyPolicyClickHandler() => Model.ShareFeedback(FeedbackLincCode.PrivacyPolicy);
}
