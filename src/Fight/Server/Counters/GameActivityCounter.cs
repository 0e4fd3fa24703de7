/*
 * Keeps one set of counters per net id and offers a method for each kind of activity that adds to
 * it. The Count methods work on the active counters, which are created when they are first needed.
 * When a bot replaces a user, SetReplacedByBot stores a frozen copy, while the active counters go
 * on with the bot. GetResultCountersByNetId prefers the frozen copy, so the user's result leaves
 * out what the bot did. Kills and damage are also split by the tags of the enemy, which come from
 * the settings of the location.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.MatchResult;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.StatusEffectsSystem.StatusEffects;

namespace Game.Server.Fight.Counters;

/// <summary>Counts the activities of participants for the match results.</summary>
public interface IGameActivityCounter
{
    /// <summary>Counts a kill, unless the enemy was summoned by a perk.</summary>
    void CountZombieKilled(Player? player, Enemy enemy);

    void CountRageUsed(IPlayer player);

    void CountPerkUsed(IPerkOwner player);

    void CountKillAssist(IKillAssistance<IEntity> killAssistance, Player victim);

    void CountResourceCollected(Player player, ArenaResourceType resourceType);

    void CountKroblesIntoCollector(Player player, int count);

    void CountManualAim(byte netId);

    void CountDeath(byte netId, IEntity? reasonEntity);

    void CountShot(byte netId);

    void CountBecomeLeader(byte netId);

    /// <summary>Counts damage, unless the enemy was summoned by a perk.</summary>
    void CountDamageToZombie(Player? player, Enemy enemy, int damage);

    void SetStartFrame(int frame);

    void SetLastFrame(int frame);

    void CountKroblesFromGrave(byte netId, int count);

    void CountKroblesByPerk(byte netId, int count);

    void CountFramesAsLeader(byte netId, int frames);
}

public sealed class GameActivityCounter(int locationId) : IGameActivityCounter
{
    /// <summary>
    /// Keyed by net id. A user and the bot that replaces the user share one entry.
    /// </summary>
    private readonly Dictionary<byte, PlayerCounters> _active = [];

    // The counters of users at the time when bots replaced them.
    private readonly Dictionary<byte, PlayerCounters> _frozen = [];
    private readonly EnemySettingsDerived _enemySettings = BaseDataFacade.Instance.Location.GetEnemySettings(locationId);
    private bool _hasAnyoneLed;

    public int StartFrame { get; private set; }

    public int LastFrame { get; private set; }

    /// <summary>
    /// Returns the stored object and not a copy, so changes by the caller are counted. An unknown
    /// id gets a new entry.
    /// </summary>
    public PlayerCounters GetActiveCountersByNetId(byte netId)
    {
        if (!_active.TryGetValue(netId, out var counters))
            _active.Add(netId, counters = new PlayerCounters());
        return counters;
    }

    /// <summary>
    /// For an id without any counters, this returns a new empty object that isn't stored, so
    /// reading results adds no entries.
    /// </summary>
    public PlayerCounters GetResultCountersByNetId(byte netId) =>
        _frozen.GetValueOrDefault(netId) ?? _active.GetValueOrDefault(netId) ?? new PlayerCounters();

    /// <summary>Saves the user's counters, so that the bot that replaces the user doesn't change them.</summary>
    public void SetReplacedByBot(byte netId, int frame)
    {
        // The frame is set before cloning, so that the copy contains it too. For example, a user
        // with 5 kills is replaced in frame 900 and the bot makes 3 more: the active counters show
        // 8 kills, the result shows 5 and frame 900.
        var counters = GetActiveCountersByNetId(netId);
        counters.ReplacedByBotFrame = frame;
        _frozen[netId] = counters.DeepClone();
    }

    /// <summary>Discards the saved counters of a user who has returned and now continues with those of the bot.</summary>
    public void SetReturned(byte netId)
    {
        // Without a frozen copy nobody was replaced, and nothing changes. Otherwise the result
        // comes from the active counters again, including what the bot has added, and the frame
        // goes back to 0.
        if (_frozen.Remove(netId))
            GetActiveCountersByNetId(netId).ReplacedByBotFrame = 0;
    }

    public void CountZombieKilled(Player? player, Enemy enemy)
    {
        ArgumentNullException.ThrowIfNull(enemy);
        // A kill without a player belongs to nobody. The filter also has to come before AddByTags,
        // which looks up the enemy in the settings of the location.
        if (player is null || !IsOfLocation(enemy))
            return;
        var counters = GetActiveCountersByNetId(player.PlayerNetId);
        counters.ZombiesKilled++;
        AddByTags(counters.ZombiesKilledByTags, enemy, 1);
    }

    public void CountRageUsed(IPlayer player) => GetActiveCountersByNetId(player.PlayerNetId).RageUsages++;

    public void CountPerkUsed(IPerkOwner player) => GetActiveCountersByNetId(player.PlayerNetId).PerkUsages++;

    /// <summary>
    /// The net id comes from the source of the kill, which gets the victim's id to decide whom to
    /// credit.
    /// </summary>
    public void CountKillAssist(IKillAssistance<IEntity> killAssistance, Player victim)
    {
        var counters = GetActiveCountersByNetId(killAssistance.GetKillAssistNetId(victim.PlayerNetId));
        counters.KillAssists++;
        // One assist adds 1 to every tag of its source, so the sum over the tags can exceed
        // KillAssists. A FatEnemy, for example, raises KillAssists by 1, and both Enemy and
        // FatEnemy by 1.
        foreach (var tag in TagsOf(killAssistance))
            Add(counters.KillAssistsByTags, tag, 1);
    }

    public void CountResourceCollected(Player player, ArenaResourceType resourceType) =>
        Add(GetActiveCountersByNetId(player.PlayerNetId).CollectedResources, resourceType, 1);

    public void CountKroblesIntoCollector(Player player, int count) =>
        GetActiveCountersByNetId(player.PlayerNetId).KroblesPutIntoCollector += count;

    public void CountManualAim(byte netId) => GetActiveCountersByNetId(netId).ManualAims++;

    public void CountDeath(byte netId, IEntity? reasonEntity)
    {
        var counters = GetActiveCountersByNetId(netId);
        counters.Deaths++;
        // Both checks look only at the type of the reason. A null reason matches neither, so just
        // the total grows.
        if (reasonEntity is IBaseStatusEffect)
            counters.DeathsByPerk++;
        // A trap counts like an enemy here, as it does in TagsOf.
        if (reasonEntity is BlackEnemy or FatEnemy or Trap)
            counters.DeathsByZombieAssisted++;
    }

    public void CountShot(byte netId) => GetActiveCountersByNetId(netId).ShotsTriggered++;

    public void CountBecomeLeader(byte netId)
    {
        var counters = GetActiveCountersByNetId(netId);
        counters.TimesBecomeLeader++;
        // The flag _hasAnyoneLed is shared by all participants, so only the first call for this
        // object sets IsFirstLeader. The operator |= keeps the value when the same participant
        // leads again: after A, B, A it is true for A and false for B.
        counters.IsFirstLeader |= !_hasAnyoneLed;
        _hasAnyoneLed = true;
    }

    public void CountDamageToZombie(Player? player, Enemy enemy, int damage)
    {
        ArgumentNullException.ThrowIfNull(enemy);
        if (player is null || !IsOfLocation(enemy))
            return;
        var counters = GetActiveCountersByNetId(player.PlayerNetId);
        counters.DamageToZombies += damage;
        // The full damage goes to each tag: 30 damage to an enemy with two tags adds 30 to the
        // total and 30 to both tags.
        AddByTags(counters.DamageToZombiesByTags, enemy, damage);
    }

    public void SetStartFrame(int frame) => StartFrame = frame;

    /// <summary>
    /// Can be called repeatedly, and the last call wins.
    /// </summary>
    public void SetLastFrame(int frame) => LastFrame = frame;

    public void CountKroblesFromGrave(byte netId, int count) => GetActiveCountersByNetId(netId).KroblesFromGraves += count;

    public void CountKroblesByPerk(byte netId, int count) => GetActiveCountersByNetId(netId).KroblesByPerk += count;

    public void CountFramesAsLeader(byte netId, int frames) => GetActiveCountersByNetId(netId).FramesAsLeader += frames;

    /// <summary>
    /// Maps a source to its general tag and, where there is one, its specific tag. Traps share the
    /// tags of BlackEnemy. A source without a case is still counted, under Unknown.
    /// </summary>
    private static KillAssistTag[] TagsOf(IKillAssistance<IEntity> killAssistance) => killAssistance switch
    {
        BlackEnemy or Trap => [KillAssistTag.Enemy, KillAssistTag.BlackEnemy],
        FatEnemy => [KillAssistTag.Enemy, KillAssistTag.FatEnemy],
        CreeperEnemy or BeetleEnemy or InstantDeathBombEnemy => [KillAssistTag.Enemy],
        Actors.InteractiveObjects.Wall or WallStatusEffect => [KillAssistTag.Wall],
        BaitStatusEffect => [KillAssistTag.StatusEffect, KillAssistTag.BaitStatusEffect],
        FreezeStatusEffect => [KillAssistTag.StatusEffect, KillAssistTag.FreezeStatusEffect],
        InkStatusEffect => [KillAssistTag.StatusEffect, KillAssistTag.InkStatusEffect],
        NetTrapStatusEffect => [KillAssistTag.StatusEffect, KillAssistTag.NetTrapStatusEffect],
        SleepStatusEffect => [KillAssistTag.StatusEffect, KillAssistTag.SleepStatusEffect],
        WeaknessesStatusEffect => [KillAssistTag.StatusEffect, KillAssistTag.WeaknessesStatusEffect],
        _ => [KillAssistTag.Unknown],
    };

    /// <summary>
    /// Only enemies with settings from a wave are counted as enemies of the location.
    /// </summary>
    private static bool IsOfLocation(Enemy enemy) => enemy.EnemyDescriptor.SettingsSource == EnemySettingsSources.Wave;

    /// <summary>
    /// A missing key starts at 0, so the dictionaries contain only keys that were counted.
    /// </summary>
    private static void Add<TKey>(Dictionary<TKey, int> counts, TKey key, int count)
        where TKey : notnull => counts[key] = counts.GetValueOrDefault(key) + count;

    /// <summary>
    /// Callers must check IsOfLocation first, because the group ids of the descriptor are resolved
    /// in the settings of this location. An enemy without tags adds nothing.
    /// </summary>
    private void AddByTags(Dictionary<string, int> counts, Enemy enemy, int count)
    {
        var descriptor = enemy.EnemyDescriptor;
        var subType = _enemySettings.GetEnemySubType(descriptor.EnemySettingsGroupId, descriptor.EnemySettingsSubGroupId);
        foreach (var tag in subType.EnemyViewDef.Tags ?? [])
            Add(counts, tag, count);
    }
}
