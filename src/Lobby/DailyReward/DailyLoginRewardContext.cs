using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.LoginReward;

namespace Lobby.DailyReward;

/// <summary>The presents for those who come every day.</summary>
public interface IDailyLoginRewardContext : IReactiveObject<IDailyLoginRewardContext>, ICommunicationContext
{
    /// <summary>Something waits while fewer days are rewarded than the player has come.</summary>
    DailyLoginRewardEntry? DailyLoginRewardEntry { get; }

    /// <summary>Takes what waits. Gives one answer or one error.</summary>
    IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimRewards();
}

public sealed partial class DailyLoginRewardContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, ILogger log)
    : ContextBase<IDailyLoginRewardContext>(gameServerApi, roomController, log), IDailyLoginRewardContext
{
    [Observable] public partial DailyLoginRewardEntry? DailyLoginRewardEntry { get; private set; }

    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimRewards() => Ask(
        new PlayerMessage.ClaimDailyLoginRewardC2S(),
        static reply => (reply.Status, (IReadOnlyList<StuffRewardDescription>)[.. (reply.Rewards ?? []).OfType<StuffRewardDescription>()]));

    protected override void OnInitialize() => profile.When(profile => profile.DailyLoginReward).StartWith(profile.DailyLoginReward)
        .Subscribe(entry => DailyLoginRewardEntry = entry).AddTo(CompositeDisposable!);
}
