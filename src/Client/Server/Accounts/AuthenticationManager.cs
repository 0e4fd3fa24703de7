/*
 * Signs the player in to the game server and reports the outcome through one callback.
 * StartAuthenticate sends a cached device token if that method worked last, and otherwise lets
 * TryNext walk through the configured methods. Each login that succeeds leads to SendToken, and a
 * failed login or a rejected token leads back to TryNext. The queue is passed along these calls,
 * so it remembers which methods are left.
 */
using Client.Events.Analytics;
using Client.Platform;
using Client.Profile;
using Core.Logging;
using Game.Common.Entities.Account;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Server;

public interface IAuthenticationManager
{
    /// <param name="callback">Called once, with <c>Success</c>, or with <c>Self</c> if no method has worked or the server hasn't replied.</param>
    void StartAuthenticate(Action<LoginResultTypeCode> callback);
}

/// <summary>Signs in with the token that was accepted last time, or tries all methods one after another.</summary>
public sealed class AuthenticationManager(
    IPrivateUserProfileData privateUserProfileData,
    IGameServerApi gameServerApi,
    IAuthenticationProviderManager providerManager,
    ISocialProviderManager socialProviderManager,
    IAnalyticSystem analyticSystem,
    ILogger log) : IAuthenticationManager
{
    public void StartAuthenticate(Action<LoginResultTypeCode> callback)
    {
        log.Info("StartAuthenticate");
        socialProviderManager.Activate();
        // A copy for this run, since TryNext removes entries. The cached token below doesn't use
        // up an entry, so after its rejection all methods are still tried, including Device if it
        // is in the order.
        var queue = new Queue<AuthenticateProviderType>(providerManager.AuthenticateOrder);
        if (providerManager.LastGoodAuthType == AuthenticateProviderType.Device
            && providerManager.Create(AuthenticateProviderType.Device) is { IsCached: true } provider)
        {
            log.Info($"[{provider.ProviderType}] => auth with cached token");
            SendToken(provider, queue, callback);
        }
        else
        {
            TryNext(queue, callback);
        }
    }

    private void TryNext(Queue<AuthenticateProviderType> queue, Action<LoginResultTypeCode> callback)
    {
        while (queue.TryDequeue(out var type))
        {
            log.Info($"[{type}] NextAuthenticate");
            // Types without a provider are skipped at once. The loop stops at the first provider
            // that exists, and its failure callback continues with the rest of the queue.
            if (providerManager.Create(type) is not { } provider)
                continue;
            log.Info($"[{type}] Login");
            provider.Login(() => SendToken(provider, queue, callback), () => TryNext(queue, callback));
            return;
        }
        log.Error("Not found available authenticate method.");
        callback(LoginResultTypeCode.Self);
    }

    private void SendToken(IAuthenticateProvider provider, Queue<AuthenticateProviderType> queue, Action<LoginResultTypeCode> callback)
    {
        log.Info($"[{provider.ProviderType}] authenticates with its token");
        gameServerApi.Request(new PlayerMessage.AuthC2S { AuthType = provider.AccountType, Token = provider.Token }).Send(
            reply =>
            {
                log.Info($"Authenticate {reply.Status}");
                // A rejected token only rules out this method. A failed request, handled below,
                // ends the whole sign-in with Self, and the remaining methods aren't tried.
                if (reply.Status != LoginResultTypeCode.Success)
                {
                    TryNext(queue, callback);
                    return;
                }
                // The profile and analytics are filled before the callback, so the caller can use
                // them as soon as it gets Success.
                privateUserProfileData.Initialize(reply.UserId, reply.UserRole);
                new GameEventAuthLoginSuccessful(provider.AccountType.ToString().ToLowerInvariant()).Publish();
                analyticSystem.SetUserId(reply.UserId);
                analyticSystem.Properties.Set(SharedProperty.CustomSessionId, reply.SessionId);
                // Saved only after the server has accepted it, so a token rejected here doesn't
                // get into the cache.
                provider.SaveToCache(provider.Token);
                callback(LoginResultTypeCode.Success);
            },
            error =>
            {
                log.Error(error.Message);
                callback(LoginResultTypeCode.Self);
            });
    }
}
