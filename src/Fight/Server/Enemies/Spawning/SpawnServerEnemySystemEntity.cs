using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.MatchLogic.Actors.TestMapOnlyActors;
using Game.Server.Fight.Providers;
using Game.Server.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.SpawnSystem;

/// <summary>Asks for enemies. Each is built in a later step, from the result that is given at once.</summary>
public interface ISpawnSystem
{
    SpawnResult CreateEnemyBySpawnWave(EnemySettingsInfo descriptor, Vector2 position);

    SpawnResult CreateEnemyBySpawnEvent(int enemyTypeId, int enemySubTypeId, Vector2 position);

    SpawnResult CreateEnemyByPerk(
        EnemyBehaviorTypes behaviorType, EnemySettingsInfo descriptor, Vector2 position, int spawnDelayMs, Action<Enemy>? onCreated);
}

/// <summary>Builds the enemies of a match from reusable parts, moves them, and takes them apart again.</summary>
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

    // Enemies may ask for others while they are being moved.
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
        _descriptor.Position = result.Position;
        _descriptor.EnemyDescriptor = result.Descriptor;
        _descriptor.PathAgent = ProviderContainerEntity.PathAgentProvider.GetPathAgent(result.Position);
        _descriptor.StatusEffectHolder = ProviderContainerEntity.StatusEffectHolderProvider.GetStatusEffectsHolder();
        _descriptor.EnemyMainWeapon = ProviderContainerEntity.EnemyWeaponProvider.GetEnemyWeapon();
        _descriptor.EnemyCounterAttackWeapon = result.BehaviorType is EnemyBehaviorTypes.Fat or EnemyBehaviorTypes.FatEnemyForTests
            ? ProviderContainerEntity.EnemyWeaponProvider.GetEnemyWeapon()
            : null;
        var enemy = result.BehaviorType switch
        {
            EnemyBehaviorTypes.Fat => Create<FatEnemy>(),
            EnemyBehaviorTypes.FatEnemyForTests => Create<FatEnemyForTests>(),
            EnemyBehaviorTypes.Black or EnemyBehaviorTypes.BlackFly => Create<BlackEnemy>(),
            EnemyBehaviorTypes.Beetle => Create<BeetleEnemy>(),
            EnemyBehaviorTypes.Icecream => Create<IcecreamEnemy>(),
            EnemyBehaviorTypes.Cop => Create<CopEnemy>(),
            EnemyBehaviorTypes.BrannikZombie => Create<BrannikZombie>(),
            EnemyBehaviorTypes.Malvor => Create<MalvorEnemy>(),
            EnemyBehaviorTypes.Creeper => Create<CreeperEnemy>(),
            EnemyBehaviorTypes.DeliveryZombie => Create<DeliveryZombieEnemy>(),
            EnemyBehaviorTypes.InstantDeathBomb => Create<InstantDeathBombEnemy>(),
            _ => Create<Enemy>(),
        };
        result.Result = enemy;
        result.State = SpawnStates.Alive;
        var onCreated = result.OnCreated;
        result.OnCreated = null;
        onCreated?.Invoke(enemy);
    }

    private Enemy Create<T>()
        where T : Enemy => GameNodeFactory.CreateWithInject<T>(_descriptor)!;

    private void Release(SpawnResult result)
    {
        var enemy = result.Result;
        result.Result = null;
        result.OnCreated = null;
        result.State = SpawnStates.None;
        _results.ReleaseInstance(result);
        if (enemy is null)
            return;

        var providers = ProviderContainerEntity;
        if (enemy.PathAgent is { } pathAgent)
            providers.PathAgentProvider.ReturnPathAgent(pathAgent);
        if (enemy.StatusEffectHolderBase is StatusEffectHolder holder)
            providers.StatusEffectHolderProvider.ReturnStatusEffectsSystem(holder);
        if (enemy.Weapon is { } weapon)
            providers.EnemyWeaponProvider.ReturnEnemyWeapon(weapon);
        enemy.PathAgent = null;
        enemy.Weapon = null;
        if (enemy is FatEnemy { CounterAttackWeapon: { } counterAttackWeapon } fatEnemy)
        {
            providers.EnemyWeaponProvider.ReturnEnemyWeapon(counterAttackWeapon);
            fatEnemy.CounterAttackWeapon = null;
        }
        GameNodeFactory.Release(enemy);
    }
}
