using Client.Server;
using Game.Common.Protocol;

namespace Client.Profile;

/// <summary>What holds for the player now and is kept nowhere.</summary>
public interface IUserRuntimeProfile : IReactiveObject<IUserRuntimeProfile>, IDisposable
{
    /// <summary>The goods of the shop whose subscriptions run.</summary>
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
