using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.Tutorial;
using Game.Server.Fight.Actors;
using Game.Server.Fight.RageSystem;

namespace Game.Client.Fight.Tutorial.Server;

/// <summary>Shows the controls of a tutorial match one after another, and closes paths with invisible walls.</summary>
[ServerSyncedEntity(EntityTypeCode.TutorialMatchScenarioManager)]
public sealed partial class TutorialMatchScenarioManager : Entity, IListener
{
    private readonly List<IPhysicBody> _physicsBodies = [];
    private readonly List<Vector2[]> _walls = [];
    private bool _isRageUnlimited;

    /// <summary>Raised with all walls when they change. They aren't replicated, but the client needs them to predict the player.</summary>
    public event Action<IReadOnlyList<Vector2[]>>? WallsChanged;

    [Sync] public partial Signal InitMainHUDRequest { get; private set; }

    [Sync] public partial Signal SetWeaponAvailable { get; private set; }

    /// <summary>Reports which shots are allowed: first those with automatic aim, then those that the player aims.</summary>
    [Sync] public partial Signal<TutorialBoolBoolParameters> AttackStyleMainWeaponSignal { get; private set; }

    [Sync] public partial Signal<bool> RageVisibilityChanged { get; private set; }

    [Sync] public partial Signal<TutorialBoolBoolParameters> PerksVisibilitySignal { get; private set; }

    [Sync] public partial Signal<PerksCooldownChangedParameters> PerksCooldownChangedSignal { get; private set; }

    [Sync] public partial Signal HideAllMainHudControls { get; private set; }

    [Sync] public partial Signal<bool> ShowMoveStick { get; private set; }

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<RageModel>().On(rage => rage.CurrentEnergyCount).BindToValueFrom((rage, energy) =>
        {
            if (_isRageUnlimited && energy != rage.MaxEnergyCount)
                rage.CurrentEnergyCount = rage.MaxEnergyCount;
        });
    }

    public void SetRageVisibility(bool rageVisibility) => RageVisibilityChanged.Call(rageVisibility);

    /// <summary>Sets which perks are visible, in reverse order: the second parameter is for the first perk on the screen.</summary>
    public void SetPerksVisibility(bool perk1Visibility, bool perk2Visibility) =>
        PerksVisibilitySignal.Call(new TutorialBoolBoolParameters { Item1 = perk2Visibility, Item2 = perk1Visibility });

    public void SetPerksCooldown(int value, bool resetCooldown) =>
        TutorialPerks.SetCooldown(this.GetAll<Player>().SelectMany(static player => player.Profile?.Perks ?? []), value, makeReady: resetCooldown);

    public void SetAttackStyle(bool autoAim, bool manualAim) =>
        AttackStyleMainWeaponSignal.Call(new TutorialBoolBoolParameters { Item1 = autoAim, Item2 = manualAim });

    public void AvailableWeapon() => SetWeaponAvailable.Call();

    public void CreatePhysicsBodies(Vector2[] vertices)
    {
        _physicsBodies.Add(PhysicWorldAdapter.CreatePolygonPhysicBody(this, vertices, Vector2.zero, LogicalBodyTypes.WallPart));
        _walls.Add(vertices);
        WallsChanged?.Invoke(_walls);
    }

    public void DestroyPhysicsBodies()
    {
        foreach (var body in _physicsBodies)
            body.Dispose();
        _physicsBodies.Clear();
        _walls.Clear();
        WallsChanged?.Invoke(_walls);
    }

    /// <summary>Keeps the energy of the rage weapon full, or clears it.</summary>
    public void HoldRageInternal(bool isRageCanBeUnlimited)
    {
        _isRageUnlimited = isRageCanBeUnlimited;
        if (isRageCanBeUnlimited)
            return;
        foreach (var rage in this.GetAll<RageModel>().ToArray())
            rage.CurrentEnergyCount = 0;
    }

    public void Reset() => DestroyPhysicsBodies();
}
