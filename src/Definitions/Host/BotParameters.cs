using Game.Common.Protocol;

namespace Game.Server.Fight.Bot;

/// <summary>How a bot plays. Ranges are in units, delays in milliseconds.</summary>
[ProtoRecord]
public sealed partial class BotParameters
{
    public int Id { get; set; }

    /// <summary>From this many krobles on it delivers.</summary>
    public int KroblesAmountToPass { get; set; } = 30;

    /// <summary>From this many krobles on it goes to a collector that has to be led.</summary>
    public int KroblesAmountToPullLama { get; set; } = 7;

    public float SearchKroblesRange { get; set; } = 5f;

    public int BotDecisionsMsDelay { get; set; } = 500;

    public int ChangingPosMsDelay { get; set; } = 1000;

    /// <summary>How often it asks itself whether it is stuck.</summary>
    public int NavigationPointMsDelay { get; set; } = 5000;

    public int ChangeShootTargetMsDelay { get; set; } = 1000;

    public float WeaponScatterChance { get; set; } = 0.5f;

    /// <summary>The pause after a salvo, in milliseconds. Below a tick there is none.</summary>
    public float WeaponShotFrequency { get; set; } = 1.5f;

    /// <summary>
    /// For each percent of the score by which it is further ahead than it wants, the pause is so many milliseconds longer, and so is the rest
    /// after each thing that it has picked up; behind, it is shorter. Where there is no user, or this is 0, it plays as well as it can.
    /// </summary>
    public float PauseForLead { get; set; }

    /// <summary>How far ahead of the best user it wants to be, in percent of the score.</summary>
    public float WantedLead { get; set; }

    /// <summary>Degrees.</summary>
    public float WeaponShotScatterMin { get; set; } = 30f;

    /// <summary>Degrees.</summary>
    public float WeaponShotScatterMax { get; set; } = 60f;

    /// <summary>How long a salvo lasts, in milliseconds.</summary>
    public float ShootingTimeMax { get; set; } = 1f;

    public float PerkUseRange { get; set; } = 2f;

    /// <summary>Seconds.</summary>
    public int PerkCooldown { get; set; } = 4;

    public float SearchCollectorRange { get; set; } = 5f;

    public float SearchGravesRange { get; set; } = 10f;

    public float PerkProbability { get; set; } = 0.5f;

    public float EnemyRunRange { get; set; } = 3.2f;

    /// <summary>Share of its full health below which it looks for some.</summary>
    public float HealthToCollect { get; set; } = 0.7f;

    public int EnemiesCountToUseRage { get; set; } = 3;

    public float EnemiesRangeToUseRage { get; set; } = 3f;

    /// <summary>Fires the rage weapon at dangerous enemies too.</summary>
    public bool ShootSkillsWithRage { get; set; } = true;

    public float SearchPriorityEnemyRange { get; set; } = 10f;

    /// <summary>It chases a leader who has more than it by this factor.</summary>
    public float BattleForKroblesDiffToChase { get; set; } = 1f;

    public float BattleForKroblesChaserPerkProbability { get; set; } = 1f;

    /// <summary>Seconds.</summary>
    public int BattleForKroblesChaserPerkCooldown { get; set; }

    /// <summary>The characters that such a bot plays.</summary>
    public int[] Characters { get; set; } = [];

    public int[] Inventories { get; set; } = [];

    /// <summary>The character that always takes part, unless somebody plays it already. 0 for none.</summary>
    public int Guest { get; set; }

    public float PerkUsageSqrRange => PerkUseRange * PerkUseRange;

    public int DecisionDelay => Delay(BotDecisionsMsDelay);

    public int ChangingPosDelay => Delay(ChangingPosMsDelay);

    public int NavigationPointDelay => Delay(NavigationPointMsDelay);

    public int ChangeShootTargetDelay => Delay(ChangeShootTargetMsDelay);

    private static int Delay(int milliseconds) => Math.Clamp(milliseconds, 300, 10000);
}
