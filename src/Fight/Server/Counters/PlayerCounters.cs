/*
 * Holds the totals of one participant, with dictionaries that split some of them by tag or
 * resource type. GameActivityCounter changes the values directly, and DeepClone makes an
 * independent copy when a bot takes over.
 */
using Core.Collections;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.MatchResult;

namespace Game.Server.Fight.Counters;

/// <summary>The counted activities of one participant.</summary>
public sealed class PlayerCounters : IDeepCloneable<PlayerCounters>
{
    public int ZombiesKilled { get; set; }

    /// <summary>
    /// The setter is only for DeepClone, which has to give the copy its own dictionary.
    /// </summary>
    public Dictionary<string, int> ZombiesKilledByTags { get; private set; } = [];

    public int RageUsages { get; set; }

    public int PerkUsages { get; set; }

    public int KillAssists { get; set; }

    public Dictionary<KillAssistTag, int> KillAssistsByTags { get; private set; } = [];

    public Dictionary<ArenaResourceType, int> CollectedResources { get; private set; } = [];

    public int KroblesPutIntoCollector { get; set; }

    public int ManualAims { get; set; }

    public int Deaths { get; set; }

    /// <summary>
    /// These deaths are also included in Deaths, like those in DeathsByPerk.
    /// </summary>
    public int DeathsByZombieAssisted { get; set; }

    public int DeathsByPerk { get; set; }

    public int ShotsTriggered { get; set; }

    public int TimesBecomeLeader { get; set; }

    public bool IsFirstLeader { get; set; }

    public int DamageToZombies { get; set; }

    public Dictionary<string, int> DamageToZombiesByTags { get; private set; } = [];

    public int KroblesFromGraves { get; set; }

    public int KroblesByPerk { get; set; }

    public int FramesAsLeader { get; set; }

    /// <summary>The frame in which a bot has replaced the user, or 0.</summary>
    public int ReplacedByBotFrame { get; set; }

    public PlayerCounters DeepClone()
    {
        // MemberwiseClone copies the numbers, but the dictionaries would still be shared, and
        // later counts would change the copy too. A new dictionary property therefore needs its
        // own line here.
        var clone = (PlayerCounters)MemberwiseClone();
        clone.ZombiesKilledByTags = new Dictionary<string, int>(ZombiesKilledByTags);
        clone.KillAssistsByTags = new Dictionary<KillAssistTag, int>(KillAssistsByTags);
        clone.CollectedResources = new Dictionary<ArenaResourceType, int>(CollectedResources);
        clone.DamageToZombiesByTags = new Dictionary<string, int>(DamageToZombiesByTags);
        return clone;
    }
}
