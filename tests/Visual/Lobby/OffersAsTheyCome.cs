using Client.Features;

namespace Visual.Lobby;

/// <summary>Shows offers in the order in which the server has sent them.</summary>
public sealed class OffersAsTheyCome : IOfferOrderingSettings
{
    public IEnumerable<SpecialOffer>? OrderOffersDueToSettings(IEnumerable<SpecialOffer>? notSortedOffers) => notSortedOffers;
}
