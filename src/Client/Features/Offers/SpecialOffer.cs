using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.SpecialOffer;

namespace Client.Features;

/// <summary>A slot for goods that are offered for a limited time. The server fills it.</summary>
public sealed partial class SpecialOffer : ReactiveObject<SpecialOffer>
{
    /// <summary>0 if there is no offer at the moment.</summary>
    [Observable] public partial int AssociatedGoodId { get; private set; }

    [Observable] public partial SpecialOfferState State { get; private set; }

    /// <summary>When the offer ends, or when the next one may start if there is none.</summary>
    [Observable] public partial DateTime ExpireTime { get; private set; }

    [Observable] public partial GoodDef? GoodDef { get; private set; }

    [Observable] public partial RarenessCode Rareness { get; private set; }

    [Observable] public partial ContentTypeCode ContentType { get; private set; }

    [Observable] public partial int Profitability { get; private set; }

    [Observable] public partial byte Priority { get; private set; }

    [Observable] public partial int GroupId { get; private set; }

    public void Update(UserSpecialOfferSlotEntry slot, UserSpecialOfferEntry offer)
    {
        ArgumentNullException.ThrowIfNull(slot);
        ArgumentNullException.ThrowIfNull(offer);
        State = slot.State;
        ExpireTime = slot.ExpireTime;
        if (State != SpecialOfferState.Active)
        {
            if (offer.PausedUntil > ExpireTime)
                ExpireTime = offer.PausedUntil;
            return;
        }
        var shop = BaseDataFacade.Instance.Shop;
        GoodDef = shop.GetGoodById(slot.GoodId);
        var definition = shop.GetSpecialOffer(slot.GoodId);
        AssociatedGoodId = slot.GoodId;
        Rareness = definition.Rareness;
        ContentType = definition.ContentType;
        GroupId = definition.GroupId;
        Profitability = definition.BasePriority;
        Priority = definition.OrderId;
    }
}
