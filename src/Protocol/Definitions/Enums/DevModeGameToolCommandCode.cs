/*
 * Numbers the developer commands from 0 to 20 without gaps. There is no neutral member: 0, the
 * default of the type, is SpawnDefZombie, so an unset value can't be told from that command.
 */
namespace Game.Common.Definitions.Enums;

/// <summary>The commands of developers in a match of the developer mode.</summary>
public enum DevModeGameToolCommandCode
{
    SpawnDefZombie = 0,
    KillAllEnemy = 1,
    GodEnemy = 2,
    GiveMeRage = 3,
    UnlimitedRage = 4,
    StartZombie = 5,
    StopZombie = 6,
    SpeedupEnemy = 7,
    SlowdownEnemy = 8,
    ApplyInkOnMe = 9,
    ApplySleepOnMe = 10,
    ApplyFreezeOnMe = 11,
    ApplyWallOnMe = 12,
    ApplyBaitOnMe = 13,
    ApplyNemoNetOnMe = 14,
    ApplySodaCurseOnMe = 15,
    ApplySodaBlessOnMe = 16,
    GiveKroblesToAll = 17,
    KillAllPlayers = 18,
    SetMatchTimerToMinute = 19,
    NextLeader = 20,
}
