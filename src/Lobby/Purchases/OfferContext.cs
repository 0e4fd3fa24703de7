/*
 * Keeps the player's limited offers and the intervals for showing them up to date. Both are
 * derived from the profile: its list of offers is split by state, and its battle count sets the
 * intervals. The two requests only send messages to the server; the lists change when the
 * profile's offers do.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.SpecialOffer;

namespace Lobby.Purchases;

public sealed partial class OfferContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, ILogger log)
    : ContextBase<IOfferContext>(gameServerApi, roomController, log), IOfferContext
{
    // Intervals are in minutes. New players see fewer offers.
    private const int NewcomerBattles = 15;
    private const int NewcomerInterval = 60;
    private const int Interval = 5;

    [Observable] public partial int OfferPopupInterval { get; private set; }

    [Observable] public partial int OfferInterval { get; private set; }

    [Observable] public partial IReadOnlyList<SpecialOffer> AllActiveOffers { get; private set; } = [];

    [Observable] public partial IReadOnlyList<SpecialOffer> AllPendingOffers { get; private set; } = [];

    public void SkipSpecialOfferState(int[] specialOfferIds) =>
        GameServerApi.Message(new PlayerMessage.SkipSpecialOfferStateC2S { SpecialOfferIds = specialOfferIds });

    public void GetUpdateSpecialOffer() => GameServerApi.Message(new PlayerMessage.GetUpdateSpecialOfferC2S());

    protected override void OnInitialize()
    {
        CompositeDisposable!.Follow(profile, profile => profile.SpecialOffers, UpdateSpecialOffers);
        profile.GetResourceValueStream(ResourceType.BattleCount).Subscribe(UpdateOfferTimers).AddTo(CompositeDisposable!);
    }

    private void UpdateSpecialOffers(IReadOnlyCollection<SpecialOffer> offers)
    {
        // Offers in other states land in neither list. Only the state counts, not the time, so an
        // expired offer stays active until its state changes.
        AllPendingOffers = [.. offers.Where(static offer => offer.State == SpecialOfferState.PendingOffer)];
        AllActiveOffers = [.. offers.Where(static offer => offer.State == SpecialOfferState.Active)];
    }

    private void UpdateOfferTimers(int battleCount)
    {
        // The limit is exclusive: 14 battles give 60 minutes, 15 give 5. OfferInterval is the same
        // for both groups.
        OfferPopupInterval = battleCount < NewcomerBattles ? NewcomerInterval : Interval;
        OfferInterval = 60;
    }
}
