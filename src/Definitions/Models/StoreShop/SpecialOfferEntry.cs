using System.ComponentModel.DataAnnotations;
using Game.Common.Definitions.Models.Stuff.Conditions;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

[ProtoRecord]
public partial class SpecialOfferEntry
{
    [Range(1, int.MaxValue)] public int GoodId;

    /// <summary>Offers of one group take turns.</summary>
    public int GroupId;

    public TimeSpan Expire;
    public ContentTypeCode ContentType;

    /// <summary>The highest of a group is offered first.</summary>
    public int BasePriority;

    /// <summary>Where several offers are seen, the highest stands first, as far as settings.json orders them ByPriority.</summary>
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
