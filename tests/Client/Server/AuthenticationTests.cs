/*
 * Signs in with a device token against a FakeServer that replies at once, and checks which tokens
 * are sent and stored. SignIn builds new managers for each call, as if the app had been restarted,
 * so the preferences are all that carries a token from one sign-in to the next. The tests then
 * read the sent messages back from the server.
 */
using Client.Platform;
using Client.Profile;
using Client.Server;
using Game.Common.Entities.Account;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.Server;

public sealed class AuthenticationTests
{
    private readonly FakeServer _server = new();
    private readonly FakePreferences _preferences = new();
    private readonly PrivateUserProfileData _user = new();

    [Fact]
    public void ADeviceAlwaysSignsInWithTheSameToken()
    {
        _server.Answer = static _ => new PlayerMessage.AuthS2C { Status = LoginResultTypeCode.Success, UserId = 7 };
        Assert.Equal(LoginResultTypeCode.Success, SignIn());
        Assert.Equal(LoginResultTypeCode.Success, SignIn());
        Assert.Equal(7, _user.UserId);
        // Cast throws if anything but a sign-in request was sent, so this also checks the kind of
        // message.
        var tokens = _server.Sent.Cast<PlayerMessage.AuthC2S>().Select(static sent => sent.Token).ToArray();
        Assert.Equal(2, tokens.Length);
        Assert.Equal(tokens[0], tokens[1]);
        Assert.Equal((int)AuthenticateProviderType.Device, _preferences.GetInt("ProviderToken_LastGoodAuthType"));
    }

    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void ATokenIsKeptIfItIsRejectedOrTheServerDoesNotReply(bool isRefused, int attempts)
    {
        _preferences.SetString("ProviderToken_Device", "old");
        _preferences.SetInt("ProviderToken_LastGoodAuthType", (int)AuthenticateProviderType.Device);
        // Without an Answer the request fails. A refusal leads to a second attempt with the same
        // token, a missing reply does not, and both end as Self.
        if (isRefused)
            _server.Answer = static _ => new PlayerMessage.AuthS2C { Status = LoginResultTypeCode.Ban };
        Assert.Equal(LoginResultTypeCode.Self, SignIn());
        Assert.Equal(Enumerable.Repeat("old", attempts), _server.Sent.Cast<PlayerMessage.AuthC2S>().Select(static sent => sent.Token));
        // A new token here would cost the player the account.
        Assert.Equal("old", _preferences.GetString("ProviderToken_Device"));
    }

    private LoginResultTypeCode SignIn()
    {
        LoginResultTypeCode? result = null;
        var providers = new AuthenticationProviderManager(_preferences, new ClientIdentity(_preferences));
        new AuthenticationManager(
            _user, _server, providers, new SocialProviderManager([], NullLogger.Instance), new AnalyticSystem(), NullLogger.Instance).StartAuthenticate(code =>
        {
            // The callback must come exactly once, and before StartAuthenticate returns, or
            // reading the result below fails.
            Assert.Null(result);
            result = code;
        });
        return result!.Value;
    }
}
