using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Licence;

/// <summary>A timed entitlement.</summary>
[ProtoRecord]
public partial class LicenceDef
{
    /// <summary>The code refers to 1 and 2. The texts must contain the names of others, with their id as the key.</summary>
    public int Id;

    /// <summary>
    /// Vip makes the player a VIP, who gets rewards for videos without watching them. RoleKroblePass includes the season passes. Without it, a VIP
    /// pass needs a ModSubscription flag, or the shop tells its owner that the season passes are included.
    /// </summary>
    public List<LicenceFlags> Flags;

    public TimeSpan Duration;
}
