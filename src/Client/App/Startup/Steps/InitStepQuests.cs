/*
 * Requests all quests of the player and gives them to the quest manager. Errors of the request and
 * of the initialization have separate codes.
 */
using Client.Features;
using Client.Server;
using Core.Rx;
using Game.Common.Protocol;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepGetUserProfile))]
public sealed class InitStepQuests(IGameServerApi gameServerApi, IQuestManager questManager) : InitStepBase
{
    protected override void OnStart() => gameServerApi.Request(new PlayerMessage.QuestGetAllC2S())
        .Send(HandleReply, error => Fail(AppExceptionCode.GameLogic_QuestGetAll, error))!
        .AddTo(CompositeDisposable);

    private void HandleReply(PlayerMessage.QuestGetAllS2C reply)
    {
        try
        {
            // A reply without a list counts as no quests, so the manager is initialized either
            // way.
            questManager.Initialize(reply.UserQuests ?? []);
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.GameLogic_QuestInitialize, exception);
            return;
        }
        Done();
    }
}
