namespace Lobby.Purchases;

/// <summary>What is offered to the player for a time. The server fills the places, one after another.</summary>
public interface IOfferContext : IReactiveObject<IOfferContext>, ICommunicationContext
{
    /// <summary>In minutes, between two offers that open by themselves.</summary>
    int OfferPopupInterval { get; }

    /// <summary>In minutes, until the same offer opens by itself again.</summary>
    int OfferInterval { get; }

    /// <summary>Also those whose time is up and that nobody has let go yet.</summary>
    IReadOnlyList<SpecialOffer> AllActiveOffers { get; }

    /// <summary>Places that wait for their next offer.</summary>
    IReadOnlyList<SpecialOffer> AllPendingOffers { get; }

    /// <summary>Lets go what has run out.</summary>
    /// <param name="specialOfferIds">Of the goods.</param>
    void SkipSpecialOfferState(int[] specialOfferIds);

    /// <summary>Asks for what should have come by now.</summary>
    void GetUpdateSpecialOffer();
}
