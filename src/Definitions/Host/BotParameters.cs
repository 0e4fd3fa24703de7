using Game.Common.Protocol;

namespace Game.Server.Fight.Bot;

/// <summary>How a bot plays. Ranges are in units. Delays are in milliseconds; those below 300 count as 300, those above 10,000 as 10,000.</summary>
[ProtoRecord]
public sealed partial class BotParameters
{
    public int Id { get; set; }

    /// <summary>The number of krobles from which the bot delivers them.</summary>
    public int KroblesAmountToPass { get; set; } = 30;

    /// <summary>The number of krobles from which the bot goes to a collector that has to be led.</summary>
    public int KroblesAmountToPullLama { get; set; } = 7;

    /// <summary>The bot only walks to krobles within this distance.</summary>
    public float SearchKroblesRange { get; set; } = 5f;

    /// <summary>How often the bot decides where to go.</summary>
    public int BotDecisionsMsDelay { get; set; } = 500;

    /// <summary>How long the bot moves aside when it is stuck, before it decides anything else.</summary>
    public int ChangingPosMsDelay { get; set; } = 1000;

    /// <summary>How often the bot checks whether it is stuck.</summary>
    public int NavigationPointMsDelay { get; set; } = 5000;

    /// <summary>How long after a shot the bot prefers the same target to a nearer one.</summary>
    public int ChangeShootTargetMsDelay { get; set; } = 1000;

    /// <summary>The probability, from 0 to 1, that the bot aims beside its target.</summary>
    public float WeaponScatterChance { get; set; } = 0.5f;

    /// <summary>The pause after a salvo, in milliseconds. A value up to the length of a tick means no pause.</summary>
    public float WeaponShotFrequency { get; set; } = 1.5f;

    /// <summary>
    /// The additional pause in milliseconds for each percent of the score by which the bot is further ahead than <see cref="WantedLead"/>; if it is
    /// less far ahead, the pause is shorter. The same applies to the rest after getting krobles. With 0, or without users, the bot never holds back.
    /// </summary>
    public float PauseForLead { get; set; }

    /// <summary>
    /// How far the bot wants to be ahead of the best user, in percent of the score; behind if negative. A bot in the team of a user wants the
    /// opposite.
    /// </summary>
    public float WantedLead { get; set; }

    /// <summary>In degrees.</summary>
    public float WeaponShotScatterMin { get; set; } = 30f;

    /// <summary>In degrees.</summary>
    public float WeaponShotScatterMax { get; set; } = 60f;

    /// <summary>The maximum duration of a salvo, in milliseconds.</summary>
    public float ShootingTimeMax { get; set; } = 1f;

    /// <summary>The maximum distance of targets for the perk, and the distance at which a bot that chases the leader stops.</summary>
    public float PerkUseRange { get; set; } = 2f;

    /// <summary>In seconds.</summary>
    public int PerkCooldown { get; set; } = 4;

    /// <summary>A bot with enough krobles only goes to deliver them if a collector is within this distance. Not used for the llama.</summary>
    public float SearchCollectorRange { get; set; } = 5f;

    /// <summary>The bot only walks to graves within this distance.</summary>
    public float SearchGravesRange { get; set; } = 10f;

    /// <summary>From 0 to 1. The bot draws twice, so with 0.5 it uses its perk in one of four attempts.</summary>
    public float PerkProbability { get; set; } = 0.5f;

    /// <summary>The bot evades enemies within this distance, but approaches those that are more than 3.5 units away.</summary>
    public float EnemyRunRange { get; set; } = 3.2f;

    /// <summary>The share of its full health below which the bot looks for health.</summary>
    public float HealthToCollect { get; set; } = 0.7f;

    /// <summary>The bot uses its rage weapon against at least this many enemies within <see cref="EnemiesRangeToUseRage"/>.</summary>
    public int EnemiesCountToUseRage { get; set; } = 3;

    public float EnemiesRangeToUseRage { get; set; } = 3f;

    /// <summary>Whether the bot also uses the rage weapon against dangerous enemies.</summary>
    public bool ShootSkillsWithRage { get; set; } = true;

    /// <summary>The bot follows a DeliveryZombie within this distance.</summary>
    public float SearchPriorityEnemyRange { get; set; } = 10f;

    /// <summary>In the final countdown, the bot chases the leader if the leader's krobles, multiplied by this factor, exceed its own.</summary>
    public float BattleForKroblesDiffToChase { get; set; } = 1f;

    /// <summary>Replaces <see cref="PerkProbability"/> in the first of the two draws while the bot chases the leader.</summary>
    public float BattleForKroblesChaserPerkProbability { get; set; } = 1f;

    /// <summary>In seconds.</summary>
    public int BattleForKroblesChaserPerkCooldown { get; set; }

    /// <summary>The characters that the bot can play; empty for all.</summary>
    public int[] Characters { get; set; } = [];

    /// <summary>Not used.</summary>
    public int[] Inventories { get; set; } = [];

    /// <summary>A character that always takes part, unless someone else already plays it; 0 for none.</summary>
    public int Guest { get; set; }

    public float PerkUsageSqrRange => PerkUseRange * PerkUseRange;

    public int DecisionDelay => Delay(BotDecisionsMsDelay);

    public int ChangingPosDelay => Delay(ChangingPosMsDelay);

    public int NavigationPointDelay => Delay(NavigationPointMsDelay);

    public int ChangeShootTargetDelay => Delay(ChangeShootTargetMsDelay);

    private static int Delay(int milliseconds) => Math.Clamp(milliseconds, 300, 10000);
}
