namespace Game.Common.Definitions.Enums;

/// <summary>The role by which a match finds an arena object.</summary>
public enum IdentityTag
{
    None = 0,
    LotteryBox = 1,
    TargetForBotShooting = 2,
}
