using Client.App;
using Client.Profile;
using Client.Server;
using Core.Reactive;
using Core.Rx;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Treasury;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Lobby.Treasury;

/// <param name="NeedRestartTimer">It wasn't refilled yet, but will be.</param>
public readonly record struct TreasuryUpdateByTimerData(bool NeedRestartTimer, TimeSpan TimeUntilUpdate);

/// <summary>The bank that fills with time. What is in it stands in the profile.</summary>
public interface ITreasuryContext : IReactiveObject<ITreasuryContext>, ICommunicationContext
{
    TreasuryDef TreasuryDef { get; }

    TreasuryEntry? TreasuryEntry { get; }

    /// <summary>Asks whether it is time for the next filling, which then comes with the profile.</summary>
    IObservable<TreasuryUpdateByTimerData> UpdateTreasuryByTimer();
}

public sealed partial class TreasuryContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, ILogger log)
    : ContextBase<ITreasuryContext>(gameServerApi, roomController, log), ITreasuryContext
{
    [Observable] public partial TreasuryDef TreasuryDef { get; private set; } = new();

    [Observable] public partial TreasuryEntry? TreasuryEntry { get; private set; }

    public IObservable<TreasuryUpdateByTimerData> UpdateTreasuryByTimer()
    {
        var answer = RxExtensions.CreateSubject<TreasuryUpdateByTimerData>();
        GameServerApi.Request(new PlayerMessage.CheckTreasuryTimerC2S()).Send(
            reply =>
            {
                answer.OnNext(new(!reply.WasUpdated && reply.TimeUntilUpdate < TimeSpan.MaxValue, reply.TimeUntilUpdate));
                answer.OnCompleted();
            },
            answer.OnError);
        return answer;
    }

    protected override void OnInitialize()
    {
        TreasuryDef = BaseDataFacade.Instance.TreasuryDef;
        profile.When(profile => profile.Treasury).StartWith(profile.Treasury).Subscribe(entry => TreasuryEntry = entry).AddTo(CompositeDisposable!);
    }
}
