using Client.Features;

namespace Visual.Lobby;

/// <summary>The first one that the server has sent is seen first.</summary>
public sealed class OffersAsTheyCome : IOfferOrderingSettings
{
    public IEnumerable<SpecialOffer>? OrderOffersDueToSettings(IEnumerable<SpecialOffer>? notSortedOffers) => notSortedOffers;
}
