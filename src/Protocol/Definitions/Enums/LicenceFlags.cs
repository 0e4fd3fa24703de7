namespace Game.Common.Definitions.Enums;

/// <summary>Timed entitlements. The two high bits hold a subscription level from 1 to 3.</summary>
[Flags]
public enum LicenceFlags
{
    None = 0,
    RoleAdSkip = 1,
    RoleKroblePass = 2,
    RoleVipPass = 128,
    Vip = RoleVipPass | RoleAdSkip,
    ModSubscription1 = 0x10000,
    ModSubscription2 = 0x20000,
    ModSubscription3 = ModSubscription1 | ModSubscription2,
}
