namespace Lobby.Purchases;

/// <summary>Offers to the player that are limited in time. The server has several slots for them, and fills each again after a while.</summary>
public interface IOfferContext : IReactiveObject<IOfferContext>, ICommunicationContext
{
    /// <summary>The minimum time between two offers that open by themselves, in minutes.</summary>
    int OfferPopupInterval { get; }

    /// <summary>The minimum time until the same offer opens by itself again, in minutes, unless all active ones have been shown.</summary>
    int OfferInterval { get; }

    /// <summary>Includes expired offers that haven't been dismissed yet.</summary>
    IReadOnlyList<SpecialOffer> AllActiveOffers { get; }

    /// <summary>The slots that wait for their next offer.</summary>
    IReadOnlyList<SpecialOffer> AllPendingOffers { get; }

    /// <summary>Dismisses expired offers.</summary>
    /// <param name="specialOfferIds">The ids of the offered goods.</param>
    void SkipSpecialOfferState(int[] specialOfferIds);

    /// <summary>Asks the server for offers that are due.</summary>
    void GetUpdateSpecialOffer();
}
