using Client.Server;
using Game.Common.Protocol;

namespace Client.Profile;

/// <summary>The state of the player that is only valid for the current session and isn't stored.</summary>
public interface IUserRuntimeProfile : IReactiveObject<IUserRuntimeProfile>, IDisposable
{
    /// <summary>The shop goods whose subscriptions are active.</summary>
    IReadOnlyCollection<int> ActiveSubscriptionGoodIds { get; }

    void Initialize();
}

public sealed partial class UserRuntimeProfileController(IGameServerApi gameServerApi) : ReactiveObject<IUserRuntimeProfile>, IUserRuntimeProfile
{
    private IDisposable? _changes;

    [Observable] public partial IReadOnlyCollection<int> ActiveSubscriptionGoodIds { get; private set; } = [];

    public void Initialize()
    {
        Dispose();
        _changes = gameServerApi.Subscribe<PlayerMessage.ChangeProfileS2C>(message =>
        {
            if (message.RuntimeProfile is { } profile)
                ActiveSubscriptionGoodIds = (IReadOnlyCollection<int>?)profile.ActiveSubscriptionGoodIds ?? [];
        });
    }

    public void Dispose() => _changes?.Dispose();
}
