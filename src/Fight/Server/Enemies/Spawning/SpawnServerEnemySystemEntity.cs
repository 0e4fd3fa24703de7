using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.PathFinding;
using Game.Server.Fight.Providers;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;
using Game.Server.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.SpawnSystem;

/// <summary>Spawns enemies. The result is returned at once, but the enemy is created in a later step.</summary>
public interface ISpawnSystem
{
    SpawnResult CreateEnemyBySpawnWave(EnemySettingsInfo descriptor, Vector2 position);

    SpawnResult CreateEnemyBySpawnEvent(int enemyTypeId, int enemySubTypeId, Vector2 position);

    SpawnResult CreateEnemyByPerk(
        EnemyBehaviorTypes behaviorType, EnemySettingsInfo descriptor, Vector2 position, int spawnDelayMs, Action<Enemy>? onCreated);
}

/// <summary>Creates the enemies of a match from pooled parts, updates them, and returns the parts after their death.</summary>
public sealed partial class SpawnServerEnemySystemEntity : Entity, ISpawnSystem, ISingleton, IManagedLifetime, ISteppable, IScattered
{
    private readonly LogicLevelPoolWithActiveTracking<SpawnResult> _results = new();
    private readonly List<SpawnResult> _pass = [];
    private readonly ServerEnemyDescriptor _descriptor = new();
    private readonly StepGuard _steps = new();

    public IGameNodeFactory GameNodeFactory { get; set; } = null!;

    public IProviderContainerEntity ProviderContainerEntity { get; set; } = null!;

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public SpawnResult CreateEnemyBySpawnWave(EnemySettingsInfo descriptor, Vector2 position) =>
        CreateEnemy(FindBehaviorType(descriptor), descriptor, position, 0, null);

    public SpawnResult CreateEnemyBySpawnEvent(int enemyTypeId, int enemySubTypeId, Vector2 position)
    {
        var descriptor = new EnemySettingsInfo(EnemySettingsSources.Wave, 1, enemyTypeId, enemySubTypeId);
        return CreateEnemy(FindBehaviorType(descriptor), descriptor, position, 0, static enemy => enemy.IsNewSpawnSystem = true);
    }

    public SpawnResult CreateEnemyByPerk(
        EnemyBehaviorTypes behaviorType, EnemySettingsInfo descriptor, Vector2 position, int spawnDelayMs, Action<Enemy>? onCreated) =>
        CreateEnemy(behaviorType, descriptor, position, spawnDelayMs / GlobalConfiguration.Shared.TickDurationMs, onCreated);

    public void OnStart()
    {
    }

    public void OnFinish()
    {
        ReleaseAllSpawnedEnemy();
        foreach (var enemy in this.Living<Enemy>())
            enemy.DestroySelf();
    }

    public void ReleaseAllSpawnedEnemy()
    {
        foreach (var result in Active())
            Release(result);
    }

    public void Step()
    {
        foreach (var result in Active())
        {
            if (result.State == SpawnStates.Promised && ++result.TicksFromPromised >= result.PromiseDuration && !_steps.Run(result, Build))
                result.State = SpawnStates.Dead;
            if (result is { State: SpawnStates.Alive, Result: { } enemy })
            {
                _steps.Run(enemy, static enemy => enemy.Step());
                if (enemy.IsDead)
                    result.State = SpawnStates.Dead;
            }
            if (result.State == SpawnStates.Dead)
                Release(result);
        }
    }

    public void ScatteredUpdate()
    {
        foreach (var result in Active())
        {
            if (result is { State: SpawnStates.Alive, Result: { } enemy })
                _steps.Run(enemy, static enemy => enemy.ScatteredUpdate());
        }
    }

    // Copies the list, because enemies may spawn others while they are updated.
    private List<SpawnResult> Active()
    {
        _pass.Clear();
        _pass.AddRange(_results.ActiveInstances);
        return _pass;
    }

    private EnemyBehaviorTypes FindBehaviorType(EnemySettingsInfo descriptor)
    {
        var subType = MatchStaticParameters.GetEnemySettings()
            .GetEnemySubType(descriptor.EnemySettingsGroupId, descriptor.EnemySettingsSubGroupId);
        return subType.Name == nameof(EnemyBehaviorTypes.FatEnemyForTests)
            ? EnemyBehaviorTypes.FatEnemyForTests
            : Enum.TryParse<EnemyBehaviorTypes>(subType.EnemyViewDef.Name, out var behaviorType) ? behaviorType : EnemyBehaviorTypes.CommonEnemy;
    }

    private SpawnResult CreateEnemy(
        EnemyBehaviorTypes behaviorType, EnemySettingsInfo descriptor, Vector2 position, int delayTicks, Action<Enemy>? onCreated)
    {
        if (!_results.TryGetInstance(out var result))
            result = new SpawnResult();
        result.Use++;
        result.State = SpawnStates.Promised;
        result.TicksFromPromised = 0;
        result.PromiseDuration = delayTicks;
        result.Position = position;
        result.Descriptor = descriptor;
        result.BehaviorType = behaviorType;
        result.OnCreated = onCreated;
        _results.AddToActive(result);
        return result;
    }

    private void Build(SpawnResult result)
    {
        var type = EnemyKindAttribute.FindClass(result.BehaviorType);
        var providers = ProviderContainerEntity;
        _descriptor.Position = result.Position;
        _descriptor.EnemyDescriptor = result.Descriptor;
        _descriptor.PathAgent = providers.PathAgentProvider.GetPathAgent(result.Position);
        _descriptor.StatusEffectHolder = providers.StatusEffectHolderProvider.GetStatusEffectsHolder();
        _descriptor.EnemyMainWeapon = providers.EnemyWeaponProvider.GetEnemyWeapon();
        _descriptor.EnemyCounterAttackWeapon = type.IsDerivedFrom<FatEnemy>() ? providers.EnemyWeaponProvider.GetEnemyWeapon() : null;
        Enemy enemy;
        try
        {
            enemy = (Enemy)GameNodeFactory.CreateWithInject(type, _descriptor)!;
        }
        catch
        {
            // The incomplete enemy may already be in the match. It is destroyed, so that it is never reused.
            if (this.GetAll<Enemy>().Find(enemy => enemy.PathAgent == _descriptor.PathAgent) is { } broken)
                _steps.Run(broken, static enemy => enemy.DestroySelf());
            ReturnParts(_descriptor.PathAgent, _descriptor.StatusEffectHolder, _descriptor.EnemyMainWeapon, _descriptor.EnemyCounterAttackWeapon);
            throw;
        }
        result.Result = enemy;
        result.State = SpawnStates.Alive;
        var onCreated = result.OnCreated;
        result.OnCreated = null;
        onCreated?.Invoke(enemy);
    }

    private void Release(SpawnResult result)
    {
        var enemy = result.Result;
        result.Result = null;
        result.OnCreated = null;
        result.State = SpawnStates.None;
        _results.ReleaseInstance(result);
        if (enemy is null)
            return;

        var fatEnemy = enemy as FatEnemy;
        ReturnParts(enemy.PathAgent, enemy.StatusEffectHolderBase as StatusEffectHolder, enemy.Weapon, fatEnemy?.CounterAttackWeapon);
        enemy.PathAgent = null;
        enemy.Weapon = null;
        fatEnemy?.CounterAttackWeapon = null;
        GameNodeFactory.Release(enemy);
    }

    private void ReturnParts(PathAgent? pathAgent, StatusEffectHolder? holder, EnemyWeapon? weapon, EnemyWeapon? counterAttackWeapon)
    {
        var providers = ProviderContainerEntity;
        if (pathAgent is not null)
            providers.PathAgentProvider.ReturnPathAgent(pathAgent);
        if (holder is not null)
            providers.StatusEffectHolderProvider.ReturnStatusEffectsSystem(holder);
        if (weapon is not null)
            providers.EnemyWeaponProvider.ReturnEnemyWeapon(weapon);
        if (counterAttackWeapon is not null)
            providers.EnemyWeaponProvider.ReturnEnemyWeapon(counterAttackWeapon);
    }
}
