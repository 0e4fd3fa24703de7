/*
 * Links an external account to the current profile, or moves the client to the profile that
 * already owns it. Link allows one attempt at a time, guarded by Pending, and hands the sign-in
 * callbacks to a new Attempt. The attempt links the account with its token, or asks the player
 * through fnChangeUser if another profile or another account is involved. If the player agrees,
 * SignIn stores the device token of the other profile and disconnects the client, so that it
 * restarts with it. End releases Pending for the next attempt.
 */
using Client.App;
using Client.Events.Analytics;
using Core.Logging;
using Core.Rx;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Server;

/// <summary>Asks the player whether to switch to the profile that already has the account.</summary>
/// <param name="profile">That profile, or null if there is none or it couldn't be loaded.</param>
/// <param name="currentLinked">Whether the current profile already has another account of this kind.</param>
public delegate IObservable<bool> FnChangeUser(UserProfileStatsEntry? profile, bool currentLinked);

/// <summary>Links an account of another service to the player's profile, or switches to the profile that already has it.</summary>
public interface IAccountLinkProvider : IReactiveObject<IAccountLinkProvider>
{
    /// <summary>Whether an attempt is running.</summary>
    bool Pending { get; }

    /// <summary>
    /// Returns before the attempt is over and has no result of its own: callers watch Pending. If
    /// an attempt is running or there is no context for the provider, it only logs an error, and
    /// fnChangeUser isn't called.
    /// </summary>
    void Link(SocialProviderType providerType, FnChangeUser fnChangeUser);
}

public sealed partial class AccountLinkProvider(
    ISocialProviderManager socialProviderManager,
    IGameStateMachine gameStateMachine,
    IUserAccountContext userAccountContext,
    IAuthenticationProviderManager providerManager,
    ILogger log) : ReactiveObject<IAccountLinkProvider>, IAccountLinkProvider
{
    // These are fields, because attempts access them through their owner.
    private readonly IUserAccountContext _accounts = userAccountContext;
    private readonly IAuthenticationProviderManager _providers = providerManager;
    private readonly IGameStateMachine _stateMachine = gameStateMachine;
    private readonly ILogger _log = log;

    /// <summary>
    /// Link sets it to true and Attempt.End is the only place that sets it back, so a new path
    /// through an attempt must finish with End, or later calls of Link are refused.
    /// </summary>
    [Observable] public partial bool Pending { get; private set; }

    public void Link(SocialProviderType providerType, FnChangeUser fnChangeUser)
    {
        if (Pending)
        {
            _log.Error("Link: operation not completed");
            return;
        }
        if (socialProviderManager.GetContext(providerType) is not { } context)
        {
            _log.Error($"There is no account provider for {providerType}");
            return;
        }
        // Set before Authenticate, because a callback that arrives during that call already resets
        // it. Setting it afterwards would leave it true with no attempt running.
        Pending = true;
        // The cast keeps the number, so both enums must use the same values for the same service.
        _log.Info($"ALP [{providerType}] => Link to {(AccountTypeCode)providerType}...");
        // An earlier sign-in is dropped, so that Authenticate starts from a newly activated
        // context.
        if (context.IsAuthenticated)
            context.Deactivate();
        context.Activate();
        var attempt = new Attempt(this, context, (AccountTypeCode)providerType, fnChangeUser);
        context.Authenticate(attempt.HandleSignedIn, attempt.HandleSignInFailed);
    }

    /// <summary>One attempt to link an account. It only handles its own replies, and the next attempt can start however it ends.</summary>
    private sealed class Attempt(AccountLinkProvider owner, ISocialProviderContext context, AccountTypeCode accountType, FnChangeUser fnChangeUser)
    {
        private readonly IUserAccountInfo _info = owner._accounts.GetUserAccountInfo(accountType);

        private string Header => $"ALP [{context.Type}] =>";

        /// <summary>
        /// Built on each access, so it contains the user id that the context has when the request
        /// is made, after the sign-in.
        /// </summary>
        private Dictionary<string, string?> Parameters => new() { ["provider_account_id"] = context.UserId };

        /// <summary>
        /// Services without a code of their own get None, for which End logs the error but
        /// publishes no event.
        /// </summary>
        public void HandleSignInFailed() => End("context provider authenticate error.", context.Type switch
        {
            SocialProviderType.GameServices => AppExceptionCode.Auth_AccountLink_AuthFailedPlayGames,
            SocialProviderType.GameCenter => AppExceptionCode.Auth_AccountLink_AuthFailedGameCenter,
            SocialProviderType.Facebook => AppExceptionCode.Auth_AccountLink_AuthFailedFacebook,
            _ => AppExceptionCode.None,
        });

        /// <summary>
        /// There are three cases. Without a connected account, the new one is linked. If the same
        /// account is connected, nothing is left to do. If a different one is connected, the
        /// profile that owns the new account is looked up and the player is asked.
        /// </summary>
        public void HandleSignedIn()
        {
            owner._log.Info($"{Header} context provider authenticated");
            if (!_info.IsConnected)
            {
                owner._accounts.LinkWithToken(accountType, context.Token, Parameters).Subscribe(HandleLink, error =>
                {
                    owner._log.Info($"{Header} HandleLinkWithTokenError error: {error.Message}");
                    End(null);
                });
            }
            else if (_info.UserId == context.UserId)
            {
                End(null);
            }
            else
            {
                // The observable also emits the results of later lookups, so only the first one is used.
                IDisposable? lookup = null;
                // Needed in addition to Dispose: if the first result arrives during Subscribe,
                // lookup is still null and can't be disposed, and only this flag stops later
                // results from asking the player again.
                var isAnswered = false;
                lookup = owner._accounts.GetUserInfoByAccount(accountType, context.Token).Subscribe(profile =>
                {
                    if (isAnswered)
                        return;
                    isAnswered = true;
                    lookup?.Dispose();
                    AskToChange(profile);
                });
            }
        }

        private void HandleLink(LinkResult result)
        {
            if (result.Status == AccountOperationResultCode.ErrorAccountLinked)
                AskToChange(result.Profile);
            else
                End(null, AppExceptionCode.Auth_AccountLink_AccountLinked);
        }

        /// <summary>
        /// Reached from a refused link and from the lookup. A refusal by the player ends the
        /// attempt without an error, and consent first fetches another code, because SignIn doesn't
        /// reuse context.Token.
        /// </summary>
        private void AskToChange(UserProfileStatsEntry? profile) => fnChangeUser(profile, _info.IsConnected).Subscribe(
            isWanted =>
            {
                owner._log.Info($"{Header} HandleChangeUser: {(isWanted ? "GetAnotherServerAuthCode" : "use current profile")}");
                if (isWanted)
                    context.GetAnotherServerAuthCode(SignIn);
                else
                    End(null);
            },
            error => End(error.Message));

        private void SignIn(string code) => owner._accounts.SignInWithToken(accountType, code, Parameters).Subscribe(
            result =>
            {
                // Switching needs all three: a successful status, an account of type Device and a
                // token. Otherwise the attempt ends and the client stays connected with the
                // current profile.
                if (result is not { Status: AccountOperationResultCode.NoError, AccountType: AccountTypeCode.Device, Token: { } token })
                {
                    if (result.Status != AccountOperationResultCode.NoError)
                        owner._log.Error($"HandleSignInWithToken: Error {result.Status}");
                    End(null);
                    return;
                }
                // The token must be in the cache before the disconnect below, because the next
                // sign-in reads it from there.
                owner._providers.Create(AuthenticateProviderType.Device)!.SaveToCache(token);
                End(null);
                owner._log.Info("RESTART !");
                // After the restart, the client connects as the other player.
                owner._stateMachine.SetDisconnectState(DisconnectCodes.AUTH_CHANGE_ACCOUNT);
            },
            error => End($"Reconnect SIGN error: {error.Message}", AppExceptionCode.Auth_AccountLink_AuthChangeErrorReconnect));

        /// <summary>
        /// A null error means that there is nothing to log, and None that there is no event to
        /// publish. Pending is reset before the event, so a listener can already start another
        /// attempt.
        /// </summary>
        private void End(string? error, AppExceptionCode report = AppExceptionCode.None)
        {
            if (error is not null)
                owner._log.Error($"{Header} {error}");
            owner.Pending = false;
            if (report != AppExceptionCode.None)
                GameEventEx.GameEventAppException((int)report).Publish();
        }
    }
}
