/*
 * Sends the server one message that describes this client, and ends the startup step by the
 * answer. Prerequisites stores the results of two other steps in fields, OnStart builds the
 * message from them and from the client identity, and HandleReply turns the reply's status into
 * Done or Fail. OnStart reads both fields without a check, so it may only run after Prerequisites
 * has returned true.
 */
using Client.Platform;
using Client.Server;
using Core.Rx;
using Game.Common.Protocol;

namespace Client.App;

/// <summary>Lets the server check that the client's match protocol and content are the same as its own.</summary>
[InitStepOrder(2, typeof(InitStepConnectToServer))]
public sealed class InitStepVerifyClientIdentity(IGameServerApi gameServerApi, IAnalyticSystem analyticSystem, IClientIdentity clientIdentity)
    : InitStepBase
{
    private ContentRuntimeConfig _config = null!;
    private InitStepDefinitions.Result _definitions = null!;

    protected override bool Prerequisites()
    {
        if (!ProvideStepResult<InitStepCreateContentRuntimeConfig, ContentRuntimeConfig>(out var config)
            || !ProvideStepResult<InitStepDefinitions, InitStepDefinitions.Result>(out var definitions))
        {
            // The fields are only assigned once both results are there, so they are never half
            // set.
            return false;
        }
        (_config, _definitions) = (config, definitions);
        return true;
    }

    protected override void OnStart()
    {
        var identity = new PlayerMessage.ClientIdentityC2F
        {
            Platform = clientIdentity.Platform,
            Version = clientIdentity.Version,
            UniqueId = clientIdentity.UniqueId,
            AttributionId = clientIdentity.AttributionId,
            Language = clientIdentity.Language,
            Timezone = clientIdentity.Timezone,
            BattleProtocolHash = clientIdentity.BattleProtocol,
            ResourceVersion = _config.ResourceVersion,
            LocaleVersion = _config.LocaleVersion,
            DefinitionVersion = _config.DefinitionsVersion,
            DefinitionHash = _definitions.Value,
            DeviceInfo = clientIdentity.DeviceInfo,
        };
        // A request that fails ends the step with Auth_ClientIdentity, while a reply with a bad
        // status ends it with Auth_IdentityError. The two codes tell a lost exchange from a
        // refusal.
        gameServerApi.Request(identity).Send(HandleReply, _ => Fail(AppExceptionCode.Auth_ClientIdentity))!.AddTo(CompositeDisposable);
        analyticSystem.Properties.Set(SharedProperty.ZundrelId, clientIdentity.AttributionId);
    }

    private void HandleReply(PlayerMessage.ClientIdentityF2C reply)
    {
        // NoError is the single status that passes. The text of another one is handed to Fail as
        // detail.
        if (reply.Status == IdentityStatusCode.NoError)
            Done();
        else
            Fail(AppExceptionCode.Auth_IdentityError, $"{reply.Status}");
    }
}
