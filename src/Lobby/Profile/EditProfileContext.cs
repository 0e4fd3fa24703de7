/*
 * Sends the requests to change the avatar or the name, and gives access to the avatar definitions,
 * which come from the local base data. Both setters turn the server's reply into a simple result,
 * but they treat failures differently.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Profile;

namespace Lobby.Profile;

/// <summary>Requests to change the player's avatar and name. The changes arrive with the profile.</summary>
public interface IEditProfileContext : IReactiveObject<IEditProfileContext>, ICommunicationContext
{
    AvatarsDef AvatarsDef { get; }

    IObservable<bool> SetAvatar(int avatarId);

    /// <summary>Yields a status even if the request fails.</summary>
    IObservable<PlayerMessage.ChangeNameStatus> SetName(string userName);
}

public sealed class EditProfileContext(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ContextBase<IEditProfileContext>(gameServerApi, roomController, log), IEditProfileContext
{
    public AvatarsDef AvatarsDef => BaseDataFacade.Instance.AvatarsDef;

    /// <summary>
    /// Every status but Ok becomes false. A failed request isn't caught here, so subscribers need
    /// their own error handler.
    /// </summary>
    public IObservable<bool> SetAvatar(int avatarId) =>
        Ask(new PlayerMessage.SetAvatarC2S { AvatarId = avatarId }, static reply => reply.Status == StatusCode.Ok);

    public IObservable<PlayerMessage.ChangeNameStatus> SetName(string userName)
    {
        var answer = RxExtensions.CreateSubject<PlayerMessage.ChangeNameStatus>();
        // Subscribing here sends the request even if the caller ignores the result. Only values
        // are passed on: an error becomes ServerError, and completion isn't forwarded, so callers
        // shouldn't wait for it.
        Ask(new PlayerMessage.ChangeNameC2S { Name = userName }, static reply => reply.Status).Subscribe(answer.OnNext, error =>
        {
            Log.Error($"Change name operation timed out {error.Message}");
            answer.OnNext(PlayerMessage.ChangeNameStatus.ServerError);
        });
        return answer;
    }
}
