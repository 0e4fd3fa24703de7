using Client.Platform;
using Game.Common.Entities.Account;
using Screens.Storage;

namespace Client.Server;

/// <summary>The methods by which a player can sign in.</summary>
public enum AuthenticateProviderType
{
    Unknown = 0,
    Device = 1,
    ServerToken = 2,
    PlayGame = 3,
    GameCenter = 4,
    Facebook = 5,
}

public interface IAuthenticateProvider
{
    /// <summary>Whether there is a stored token, from an earlier attempt to sign in or from <see cref="SaveToCache"/>.</summary>
    bool IsCached { get; }

    /// <summary>Gives access to the player's account, so it must never be logged.</summary>
    string Token { get; }

    AccountTypeCode AccountType { get; }

    AuthenticateProviderType ProviderType { get; }

    void SaveToCache(string token);

    /// <summary>Provides a token, and calls one of the two callbacks.</summary>
    void Login(Action onLogin, Action onFail);
}

public abstract class BaseAuthenticationProvider : IAuthenticateProvider
{
    private readonly ILocalPlayerPrefs _preferences;

    protected BaseAuthenticationProvider(ILocalPlayerPrefs preferences)
    {
        _preferences = preferences;
        Token = preferences.GetString(TokenKey);
        IsCached = Token.Length > 0;
    }

    public bool IsCached { get; private set; }

    public string Token { get; protected set; }

    public abstract AccountTypeCode AccountType { get; }

    public abstract AuthenticateProviderType ProviderType { get; }

    private string TokenKey => $"ProviderToken_{ProviderType}";

    public void SaveToCache(string token)
    {
        (IsCached, Token) = (true, token);
        _preferences.SetString(TokenKey, token);
        _preferences.SetInt(AuthenticationProviderManager.LastGoodAuthTypeKey, (int)ProviderType);
    }

    public abstract void Login(Action onLogin, Action onFail);

    /// <summary>Stores the token unless there already is one, so that two instances that start at the same time use the same account.</summary>
    protected string GetOrAddToken(string token) => _preferences.GetOrAddString(TokenKey, token);
}

/// <summary>An account that belongs to this machine.</summary>
public sealed class DeviceIdAuthProvider(ILocalPlayerPrefs preferences, IClientIdentity clientIdentity) : BaseAuthenticationProvider(preferences)
{
    public override AccountTypeCode AccountType => AccountTypeCode.Device;

    public override AuthenticateProviderType ProviderType => AuthenticateProviderType.Device;

    public override void Login(Action onLogin, Action onFail)
    {
        if (!IsCached)
            Token = GetOrAddToken($"{clientIdentity.UniqueId}:{Guid.NewGuid()}");
        onLogin();
    }
}

public sealed class ServerTokenAuthProvider(ILocalPlayerPrefs preferences) : BaseAuthenticationProvider(preferences)
{
    public override AccountTypeCode AccountType => AccountTypeCode.ServerToken;

    public override AuthenticateProviderType ProviderType => AuthenticateProviderType.ServerToken;

    public override void Login(Action onLogin, Action onFail) => onLogin();
}

public interface IAuthenticationProviderManager
{
    /// <summary>The method whose token was accepted last.</summary>
    AuthenticateProviderType LastGoodAuthType { get; }

    IReadOnlyList<AuthenticateProviderType> AuthenticateOrder { get; }

    /// <summary>Creates a new provider, or returns null if this client doesn't support the method.</summary>
    IAuthenticateProvider? Create(AuthenticateProviderType type);
}

public sealed class AuthenticationProviderManager(ILocalPlayerPrefs preferences, IClientIdentity clientIdentity) : IAuthenticationProviderManager
{
    public const string LastGoodAuthTypeKey = "ProviderToken_LastGoodAuthType";

    public AuthenticateProviderType LastGoodAuthType => (AuthenticateProviderType)preferences.GetInt(LastGoodAuthTypeKey);

    public IReadOnlyList<AuthenticateProviderType> AuthenticateOrder { get; } = [AuthenticateProviderType.Device];

    public IAuthenticateProvider? Create(AuthenticateProviderType type) => type switch
    {
        AuthenticateProviderType.Device => new DeviceIdAuthProvider(preferences, clientIdentity),
        AuthenticateProviderType.ServerToken => new ServerTokenAuthProvider(preferences),
        _ => null,
    };
}
