/*
 * Keeps the server's reports about the player's linked accounts as observable state, and sends the
 * requests that sign in, link, look up or delete an account. The state has one source: the
 * constructor subscribes to AccountChangeS2C, and HandleAccountChange updates the entries in
 * _accounts before it derives IsAnonymous from them. The requests leave that state alone, and
 * their results go only to the observables that they return. Dispose ends the subscription, after
 * which the state no longer changes.
 */
using Client.Platform;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>An account of another service, and whether it is linked to the player.</summary>
public interface IUserAccountInfo : IReactiveObject<IUserAccountInfo>
{
    AccountTypeCode AccountType { get; }

    string? UserId { get; }

    bool IsConnected { get; }
}

public sealed record SignInResult(AccountTypeCode AccountType, AccountOperationResultCode Status, string? Token);

public sealed record LinkResult(AccountOperationResultCode Status, UserProfileStatsEntry? Profile);

/// <summary>The accounts that are linked to the player.</summary>
public interface IUserAccountContext : IReactiveObject<IUserAccountContext>, IDisposable
{
    /// <summary>Whether the player is only known by this machine, without an account of another service.</summary>
    bool IsAnonymous { get; }

    /// <summary>The number of days since the player's first visit.</summary>
    int DateFromStart { get; }

    /// <summary>
    /// Returns the same object for each call with the same type, even before the server has
    /// reported such an account, so callers can subscribe early.
    /// </summary>
    IUserAccountInfo GetUserAccountInfo(AccountTypeCode accountType);

    IObservable<SignInResult> SignInWithToken(AccountTypeCode accountType, string token, Dictionary<string, string?>? parameters);

    IObservable<LinkResult> LinkWithToken(AccountTypeCode accountType, string token, Dictionary<string, string?>? parameters);

    /// <summary>Looks up the player who has an account. Emits the results of all lookups, null for failed ones, and never completes.</summary>
    IObservable<UserProfileStatsEntry?> GetUserInfoByAccount(AccountTypeCode code, string token);

    /// <summary>
    /// Emits true only for the status NoError and false for any other. A request that gets no reply
    /// ends with an error instead of false.
    /// </summary>
    IObservable<bool> DeleteAccount();
}

public sealed partial class UserAccountContext : ReactiveObject<IUserAccountContext>, IUserAccountContext
{
    /// <summary>
    /// One connected account of these types is enough to make the player known elsewhere. Other
    /// types, such as Device, don't affect IsAnonymous.
    /// </summary>
    private static readonly AccountTypeCode[] NotAnonymous = [AccountTypeCode.Facebook, AccountTypeCode.SocialApple, AccountTypeCode.SocialGoogle];

    private readonly Dictionary<AccountTypeCode, UserAccountInfo> _accounts = [];
    /// <summary>
    /// Shared by all lookups, so a subscriber also sees the results of lookups that others started.
    /// </summary>
    private readonly ISubject<UserProfileStatsEntry?> _userInfoSubject = RxExtensions.CreateSubject<UserProfileStatsEntry?>();
    private readonly IGameServerApi _gameServerApi;
    private readonly IAnalyticSystem _analyticSystem;
    private readonly ILogger _log;
    private readonly IDisposable _accountChange;

    public UserAccountContext(IGameServerApi gameServerApi, IAnalyticSystem analyticSystem, ILogger log)
    {
        _gameServerApi = gameServerApi;
        _analyticSystem = analyticSystem;
        _log = log;
        _accountChange = gameServerApi.Subscribe<PlayerMessage.AccountChangeS2C>(HandleAccountChange);
    }

    [Observable] public partial bool IsAnonymous { get; private set; } = true;

    [Observable] public partial int DateFromStart { get; private set; }

    public IUserAccountInfo GetUserAccountInfo(AccountTypeCode accountType) => GetInfo(accountType);

    /// <summary>
    /// The request is sent by this call, not by a subscription, because Observe calls Send itself.
    /// A refused token arrives as a normal result with its Status, while a timeout arrives as an
    /// error.
    /// </summary>
    public IObservable<SignInResult> SignInWithToken(AccountTypeCode accountType, string token, Dictionary<string, string?>? parameters) =>
        _gameServerApi.Request(new PlayerMessage.AccountSignInC2S { AccountType = accountType, Token = token, Parameters = parameters })
            .Observe(static reply => new SignInResult(reply.AccountType, reply.Status, reply.Token));

    public IObservable<LinkResult> LinkWithToken(AccountTypeCode accountType, string token, Dictionary<string, string?>? parameters) =>
        _gameServerApi.Request(new PlayerMessage.AccountLinkC2S { AccountType = accountType, Token = token, Parameters = parameters })
            .Observe(static reply => new LinkResult(reply.Status, reply.LinkedProfile));

    public IObservable<UserProfileStatsEntry?> GetUserInfoByAccount(AccountTypeCode code, string token)
    {
        _gameServerApi.Request(new PlayerMessage.UserInfoC2S { AccountType = code, Token = token }).SetBlocking(true).Send(
            reply => _userInfoSubject.OnNext(reply.Profile),
            error =>
            {
                _log.Error($"GetUserInfo error: {error.Message}");
                // A failure is passed on as a value, because OnError would end the shared subject
                // for later lookups too.
                _userInfoSubject.OnNext(null);
            });
        return _userInfoSubject;
    }

    public IObservable<bool> DeleteAccount() =>
        _gameServerApi.Request(new PlayerMessage.AccountDeleteC2S()).SetBlocking(true)
            .Observe(static reply => reply.Status == AccountOperationResultCode.NoError);

    public void Dispose()
    {
        _userInfoSubject.Dispose();
        _accountChange.Dispose();
    }

    /// <summary>
    /// Creates a missing entry on first use, so an account that was never reported counts as not
    /// connected.
    /// </summary>
    private UserAccountInfo GetInfo(AccountTypeCode accountType) =>
        _accounts.TryGetValue(accountType, out var info) ? info : _accounts[accountType] = new UserAccountInfo(accountType);

    private void HandleAccountChange(PlayerMessage.AccountChangeS2C message)
    {
        DateFromStart = message.DateFromStart;
        _analyticSystem.Properties.Set(SharedProperty.DaysFromStart, message.DateFromStart);
        // A missing list counts as empty, and OfType skips null entries. Accounts that the message
        // doesn't list keep their state, so an unlinked one has to be listed with a null or empty
        // id.
        foreach (var account in (message.Accounts ?? []).OfType<AccountInfoEntry>())
        {
            var info = GetInfo(account.AccountType);
            info.Update(account.UserId);
            _log.Info($"Update [{account.AccountType}] IsConnected:{info.IsConnected}");
        }
        // Must follow the loop, because it reads the updated entries. If Facebook arrives with the
        // id "42", the result is false; if it later arrives with an empty id and the other two
        // types aren't connected, it is true again.
        IsAnonymous = !NotAnonymous.Any(type => GetInfo(type).IsConnected);
    }

    private sealed partial class UserAccountInfo(AccountTypeCode accountType) : ReactiveObject<IUserAccountInfo>, IUserAccountInfo
    {
        public AccountTypeCode AccountType => accountType;

        [Observable] public partial string? UserId { get; private set; }

        [Observable] public partial bool IsConnected { get; private set; }

        public void Update(string? userId) => (UserId, IsConnected) = (userId, !string.IsNullOrEmpty(userId));
    }
}
