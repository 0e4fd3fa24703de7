/*
 * Grades enemy spawn zones by size; an unset value is Unknown, the zero default.
 */
namespace Game.Common.Definitions.Models.Level;

public enum EnemySpawnZoneSize
{
    Unknown = 0,
    Small = 1,
    Medium = 2,
    Large = 3,
}
