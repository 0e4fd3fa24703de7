/*
 * Distinguishes enemy attacks; SectorAoE (3) equals Sector | AoE.
 */
namespace Game.Common.Definitions.Enums;

public enum EnemyAttackType
{
    None = 0,
    Sector = 1,
    AoE = 2,
    SectorAoE = 3,
}
