using System.ComponentModel.DataAnnotations;
using Game.Common.Definitions.Models.Stuff.Conditions;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

[ProtoRecord]
public partial class SpecialOfferEntry
{
    [Range(1, int.MaxValue)] public int GoodId;

    /// <summary>Offers of the same group are made one after another.</summary>
    public int GroupId;

    public TimeSpan Expire;
    public ContentTypeCode ContentType;

    /// <summary>The offer with the highest priority in a group is made first.</summary>
    public int BasePriority;

    /// <summary>Among visible offers of the same size, the highest value comes first, as long as settings.json orders them ByPriority.</summary>
    public byte OrderId;

    public RarenessCode Rareness;
    public UserProfileConditionBase[]? Conditions;

    [NotSent]
    public bool IsArchived;
}

/// <summary>What an offer shows as its content.</summary>
public enum ContentTypeCode : byte
{
    None = 0,
    Character = 1,
    Skin = 2,
    Box = 3,
    Customisation = 4,
    Currency = 5,
    KrobleDoubler = 6,
    SlickChest = 7,
    BpDoubler = 8,
    EpicChest = 9,
    Stand = 10,
}
