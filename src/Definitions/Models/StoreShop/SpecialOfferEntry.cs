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

    /// <summary>How long the offer lasts, without the LastChance in the table Shop.</summary>
    public TimeSpan Expire;

    /// <summary>Determines the headline of an offer without a character. settings.json can also sort offers by it.</summary>
    public ContentTypeCode ContentType;

    /// <summary>The offer with the highest priority in a group is made first.</summary>
    public int BasePriority;

    /// <summary>Among visible offers of the same size, the highest value comes first, as long as settings.json orders them ByPriority.</summary>
    public byte OrderId;

    /// <summary>Only affects colours.</summary>
    public RarenessCode Rareness;

    /// <summary>The offer is only made to players who meet all of these.</summary>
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
