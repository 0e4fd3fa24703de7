using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Stuff.Conditions;

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.IsGoodShown)]
public partial class IsGoodShownCondition : UserProfileConditionBase
{
    public int GoodId;

    public override void SubstituteParameters(object?[] parameters) => SubstituteParameter(0, parameters, ref GoodId);
}

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.OfferNotShown)]
public partial class OfferNotShownCondition : UserProfileConditionBase
{
    public int Id;

    public override void SubstituteParameters(object?[] parameters) => SubstituteParameter(0, parameters, ref Id);
}

/// <summary>The server can't check this condition, so offers can't use it.</summary>
[ProtoSubtype(UserProfileConditionType.PurchaseInCategory)]
public partial class PurchaseInCategoryCondition : EventUserProfileCondition
{
    public GoodCategory Category;
    public int TotalCount;
    public int CategoryCount;

    public override void SubstituteParameters(object?[] parameters)
    {
        SubstituteParameter(0, parameters, ref Category, name => Enum.Parse<GoodCategory>((string)name!));
        SubstituteParameter(1, parameters, ref TotalCount);
        SubstituteParameter(2, parameters, ref CategoryCount);
        SubstituteParameter(3, parameters, ref Days);
    }
}
