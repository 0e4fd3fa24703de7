/*
 * Drives AccountLinkProvider from the click on a link button to the end of the attempt, without a
 * network or a real sign-in. FakeServer holds each request until Reply is called, so a test can
 * look at Pending between the steps. The provider signs in through this class, sends its requests
 * to the fake server, and asks the player through the callback given in Link when an account is
 * already taken. The fields _canSignIn and _wantsToChange choose the path, while _questions,
 * _disconnected and the preferences record what came of it.
 */
using Client.Platform;
using Client.Server;
using Core.Rx;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.Server;

/// <summary>Tests the linking of accounts. The class itself plays the other service and the connection.</summary>
public sealed class AccountLinkTests : ISocialProviderContext, IGameStateMachine
{
    /// <summary>
    /// A Waiting list makes the server keep requests back. Without it, as in the sign-in tests,
    /// replies come at once.
    /// </summary>
    private readonly FakeServer _server = new() { Waiting = [] };
    private readonly FakePreferences _preferences = new();
    private readonly AccountLinkProvider _links;
    private readonly UserAccountContext _accounts;
    /// <summary>
    /// One entry for each question to the player, with the isLinked flag that came with it.
    /// </summary>
    private readonly List<bool> _questions = [];
    private bool _canSignIn = true;
    private bool _wantsToChange;
    private DisconnectCodes? _disconnected;

    public AccountLinkTests()
    {
        _accounts = new UserAccountContext(_server, new AnalyticSystem(), NullLogger.Instance);
        // This object is the one social provider and also the state machine, so both sign-in and
        // disconnection end up in its fields.
        _links = new AccountLinkProvider(
            new SocialProviderManager([this], NullLogger.Instance), this, _accounts,
            new AuthenticationProviderManager(_preferences, new ClientIdentity(_preferences)), NullLogger.Instance);
    }

    event Action<GameState>? IGameStateMachine.OnStateChanged
    {
        add { }
        remove { }
    }

    event Action<DisconnectCodes>? IGameStateMachine.FatalConnectionError
    {
        add { }
        remove { }
    }

    GameState IGameStateMachine.State { get; set; }

    SocialProviderType ISocialProviderContext.Type => SocialProviderType.GameServices;

    /// <summary>
    /// Never signed in beforehand, so linking has to go through Authenticate, where _canSignIn
    /// decides.
    /// </summary>
    bool ISocialProviderContext.IsAuthenticated => false;

    string ISocialProviderContext.Token => "first code";

    string ISocialProviderContext.UserId => "me";

    [Theory]
    [InlineData(false, null, AccountOperationResultCode.NoError, 0, false)]
    [InlineData(true, "me", AccountOperationResultCode.NoError, 0, false)]
    [InlineData(true, null, AccountOperationResultCode.NoError, 1, false)]
    [InlineData(true, null, AccountOperationResultCode.ErrorAccountLinked, 1, true)]
    [InlineData(true, "another", AccountOperationResultCode.NoError, 1, true)]
    public void EveryAttemptToLinkAnAccountEnds(bool canSignIn, string? linked, AccountOperationResultCode status, int requests, bool isAsked)
    {
        // Set before Link, since the fake sign-in calls back immediately. If it fails, or the
        // linked id is already "me", the attempt ends without a request.
        _canSignIn = canSignIn;
        SetLinked(linked);
        _server.Answer = request => Answer(request, status);
        Link();
        // Attempts without a request are over when Link returns. The others stay pending until the
        // reply.
        Assert.Equal(requests > 0, _links.Pending);
        _server.Reply();
        Assert.False(_links.Pending);
        Assert.Equal(requests, _server.Sent.Count);
        // The flag tells the two questions apart: false if the server says that the social account
        // is taken, true if this player is already linked to "another".
        Assert.Equal(isAsked ? [linked is not null] : [], _questions);
        // The player declines in all rows, so the connection must survive.
        Assert.Null(_disconnected);
        Assert.Equal("", _preferences.GetString("ProviderToken_Device"));
    }

    [Fact]
    public void SwitchingToAnotherPlayerStoresTheirTokenAndEndsTheConnection()
    {
        _wantsToChange = true;
        _server.Answer = static request => Answer(request, AccountOperationResultCode.ErrorAccountLinked);
        Link();
        // A second click is ignored.
        Link();
        // The first reply says that the account is taken. The player agrees to change, and a
        // sign-in request goes out within this call, which is why the attempt is still pending.
        _server.Reply();
        Assert.True(_links.Pending);
        // The sign-in has to carry a newly requested code, not the one in Token.
        Assert.Equal("second code", Assert.IsType<PlayerMessage.AccountSignInC2S>(_server.Sent[^1]).Token);
        _server.Reply();
        Assert.False(_links.Pending);
        // One link request and one sign-in. A second click that got through would make it more.
        Assert.Equal(2, _server.Sent.Count);
        Assert.Equal(DisconnectCodes.AUTH_CHANGE_ACCOUNT, _disconnected);
        // The token is stored under the device provider, which is also marked as the last good
        // one, so that the next sign-in is as the other player.
        Assert.Equal("his token", _preferences.GetString("ProviderToken_Device"));
        Assert.Equal((int)AuthenticateProviderType.Device, _preferences.GetInt("ProviderToken_LastGoodAuthType"));
    }

    [Fact]
    public void LinkingCanBeRetriedAfterAFailedRequest()
    {
        // No Answer is set, so the reply is a failure. If Pending stayed true after it, the next
        // Link would be ignored like a second click.
        Link();
        _server.Reply();
        Assert.False(_links.Pending);
        Link();
        Assert.True(_links.Pending);
    }

    void IGameStateMachine.SetDisconnectState(DisconnectCodes code) => _disconnected = code;

    void ISocialProviderContext.Activate()
    {
    }

    void ISocialProviderContext.Deactivate()
    {
    }

    /// <summary>
    /// Calls back before it returns, so Link has sent its request, if any, by the time it ends.
    /// </summary>
    void ISocialProviderContext.Authenticate(Action onLogin, Action onFail) => (_canSignIn ? onLogin : onFail)();

    void ISocialProviderContext.GetAnotherServerAuthCode(Action<string> callback) => callback("second code");

    /// <summary>
    /// Null stands for a request that gets no valid answer. The status matters to link requests
    /// alone.
    /// </summary>
    private static RpcPlayerMessage? Answer(PlayerMessage request, AccountOperationResultCode status) => request switch
    {
        PlayerMessage.AccountLinkC2S => new PlayerMessage.AccountLinkS2C { Status = status, LinkedProfile = new UserProfileStatsEntry() },
        PlayerMessage.UserInfoC2S => new PlayerMessage.UserInfoS2C { Profile = new UserProfileStatsEntry() },
        PlayerMessage.AccountSignInC2S => new PlayerMessage.AccountSignInS2C { AccountType = AccountTypeCode.Device, Token = "his token" },
        _ => null,
    };

    /// <summary>
    /// Arrives as a pushed message, the way the account context learns of links. A null id leaves
    /// an entry for the account that counts as not linked.
    /// </summary>
    private void SetLinked(string? userId) => _server.Push(new PlayerMessage.AccountChangeS2C
    {
        Accounts = [new AccountInfoEntry { AccountType = AccountTypeCode.SocialGoogle, UserId = userId }],
    });

    private void Link() => _links.Link(SocialProviderType.GameServices, (_, isLinked) =>
    {
        _questions.Add(isLinked);
        return new Decision(_wantsToChange);
    });

    /// <summary>
    /// An answer of the player that is there at once: it emits its value and completes inside
    /// Subscribe, so nothing is left to cancel.
    /// </summary>
    private sealed class Decision(bool value) : IObservable<bool>
    {
        public IDisposable Subscribe(IObserver<bool> observer)
        {
            observer.OnNext(value);
            observer.OnCompleted();
            return RxExtensions.CreateCompositeDisposable();
        }
    }
}
