using Client.Platform;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Server;

/// <summary>Services whose accounts can be linked to a player. The values match those of the account types.</summary>
public enum SocialProviderType
{
    Unknown = 0,
    GameServices = 100,
    GameCenter = 101,
    Facebook = 102,
}

/// <summary>Signs the player in at another service.</summary>
public interface ISocialProviderContext
{
    SocialProviderType Type { get; }

    bool IsAuthenticated { get; }

    /// <summary>Proves the player's identity to the server, but only once. It must never be logged.</summary>
    string Token { get; }

    string UserId { get; }

    void Activate();

    void Deactivate();

    /// <summary>Signs in, and calls one of the two callbacks.</summary>
    void Authenticate(Action onLogin, Action onFail);

    /// <summary>Requests another token, because a second request can't use the first one again.</summary>
    void GetAnotherServerAuthCode(Action<string> callback);
}

public interface ISocialProviderManager
{
    /// <summary>Returns null if this machine doesn't support the service.</summary>
    ISocialProviderContext? GetContext(SocialProviderType type);

    /// <summary>Prepares all services. Can be called repeatedly.</summary>
    void Activate();

    /// <summary>Signs the player out of all services.</summary>
    void Deactivate();
}

public sealed class SocialProviderManager(IEnumerable<ISocialProviderContext> contexts, ILogger log) : ISocialProviderManager
{
    private readonly Dictionary<SocialProviderType, ISocialProviderContext> _contexts = contexts.ToDictionary(static context => context.Type);

    public ISocialProviderContext? GetContext(SocialProviderType type) => _contexts.GetValueOrDefault(type);

    public void Activate()
    {
        log.Info("SPM => Activate");
        foreach (var context in _contexts.Values)
            context.Activate();
    }

    public void Deactivate()
    {
        log.Info("SPM => Deactivate");
        foreach (var context in _contexts.Values)
            context.Deactivate();
    }
}

/// <summary>The account on platforms without a service to sign in at. Its token is a secret that is stored on this machine.</summary>
public sealed class UnknownPlatformProviderContext(ILocalPlayerPrefs preferences, IClientIdentity clientIdentity, ILogger log) : ISocialProviderContext
{
    private const string KeyAuthToken = "UnknownPlatformAuthToken";

    public SocialProviderType Type => SocialProviderType.Unknown;

    public bool IsAuthenticated => Token.Length > 0;

    public string Token { get; private set; } = "";

    /// <summary>Not secret, unlike <see cref="Token"/>.</summary>
    public string UserId => clientIdentity.UniqueId;

    public void Activate() => log.Info("DEBUG Auth: Activate");

    public void Deactivate()
    {
        log.Info("DEBUG Auth: Deactivate");
        Token = "";
    }

    public void Authenticate(Action onLogin, Action onFail)
    {
        if (!preferences.Exists(KeyAuthToken))
            preferences.SetString(KeyAuthToken, Guid.NewGuid().ToString());
        Token = preferences.GetString(KeyAuthToken);
        log.Info("DEBUG Auth: Authenticate");
        onLogin();
    }

    public void GetAnotherServerAuthCode(Action<string> callback) => callback(Token);
}
