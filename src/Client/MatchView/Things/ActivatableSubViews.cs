/*
 * Draws small world-space displays over activatable objects: the health left to shoot away, the
 * time left, or the time players must still stay in a zone. The owner calls Init first, because
 * OnStart reads the config and parent to load the view file, and the subclasses then look up their
 * component in it. Rules binds a value of the tracked Activator to a method that passes it to that
 * component. Follow swaps the activator without reloading the view file, and OnFinish destroys the
 * loaded object.
 */
using Client.Hud.World;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;
using Engine.Views;
using Game.Client.Fight.Actors.Activatables.Activator;
using Game.Client.Vellum.GameViewEvents.Activatables;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Entities;
using KrobleView;
using Screens.Events;
using Screens.Formatting;

namespace Game.Client.Vellum.Fight.Activatables;

/// <summary>Shows above an activatable object what it is waiting for.</summary>
public abstract class ActivatableObjectSubViewBase : Entity
{
    public ViewLibrary Views { get; private set; } = null!;

    /// <summary>Switches to another activator of the same type, when the object has changed its state.</summary>
    public abstract void Follow(ActivatorBase activator);

    public virtual void Enable()
    {
    }

    public virtual void Disable()
    {
    }
}

/// <inheritdoc/>
public abstract partial class ActivatableObjectSubViewBase<TActivator> : ActivatableObjectSubViewBase, IManagedLifetime, IListener
    where TActivator : ActivatorBase
{
    private SceneObject? _viewObject;

    public Transform Parent { get; private set; } = null!;

    [Tracked] public partial TActivator? Activator { get; private set; }

    /// <summary>The configuration, which names the view file.</summary>
    public ActivatableObjectSubViewConfig Config { get; private set; } = null!;

    /// <summary>
    /// Must run before OnStart, which needs Config.ResourceId and Parent to load the view file.
    /// </summary>
    public void Init(TActivator activator, Transform parent, ActivatableObjectSubViewConfig config)
    {
        Parent = parent;
        Activator = activator;
        Config = config;
    }

    /// <summary>
    /// The cast throws if the new activator is of another type than TActivator, so a change of type
    /// needs a new sub view.
    /// </summary>
    public override void Follow(ActivatorBase activator) => Activator = (TActivator)activator;

    public virtual void OnStart() => _viewObject = Views.ShowInWorld(Config.ResourceId!, Parent, SortingLayer.PvPUI);

    public virtual void OnFinish()
    {
        // The check covers an object that is already destroyed. Clearing the field afterwards
        // turns later SetVisible calls into no-ops.
        if (_viewObject.IsAlive())
            _viewObject!.Destroy();
        _viewObject = null;
    }

    public abstract void Rules(ListenerContext context);

    public override void Enable() => SetVisible(true);

    public override void Disable() => SetVisible(false);

    /// <summary>
    /// Searches the loaded view file, so it works only after the base OnStart. Inactive children
    /// are included, because parts of the file may be hidden at that moment.
    /// </summary>
    protected TComponent Find<TComponent>()
        where TComponent : class => _viewObject!.GetComponentInChildren<TComponent>(includeInactive: true)!;

    protected void SetVisible(bool isVisible) => _viewObject?.SetActive(isVisible);
}

/// <summary>Shows the health of an object that players have to shoot at.</summary>
public sealed partial class ActivatableObjectSubViewHealth : ActivatableObjectSubViewBase<ActivatorHealth>
{
    private IActivatableObjectSubViewHealthComponent _component = null!;
    /// <summary>
    /// The first health seen since the last change of activator. Zero means that none has been
    /// taken yet.
    /// </summary>
    private int _maxHealth;

    public override void OnStart()
    {
        base.OnStart();
        _component = Find<IActivatableObjectSubViewHealthComponent>();
        _component.Init();
    }

    public override void Follow(ActivatorBase activator)
    {
        // Following the same activator again must not reset the maximum: an object at 120 of 300
        // would otherwise show as full, with 120 of 120.
        if (activator == Activator)
            return;
        // Cleared before the activator changes, so that the next call of Show, from here or from
        // the binding, takes the new health as the maximum.
        _maxHealth = 0;
        base.Follow(activator);
        Show(Activator!.Health);
    }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(view => view.Activator!.Health).BindToValue(Show);
    }

    /// <summary>Shows the health. The first value counts as the maximum.</summary>
    private void Show(int health)
    {
        if (_maxHealth == 0)
            _maxHealth = health;
        // The maximum goes first, because the bar divides by it inside SetHealth.
        _component.SetMaxHealth(_maxHealth);
        _component.SetHealth(health);
    }
}

/// <summary>Shows the remaining time.</summary>
public sealed partial class ActivatableObjectSubViewTime : ActivatableObjectSubViewBase<ActivatorTime>
{
    private ActivatableObjectSubViewTimeComponent _component = null!;

    public override void OnStart()
    {
        base.OnStart();
        _component = Find<ActivatableObjectSubViewTimeComponent>();
    }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // Progress is only a share from 0 to 1. The component needs the activator's total ticks to
        // turn it into seconds.
        context.For(this).On(view => view.Activator!.Timer.Progress).BindToValue(progress => _component.SetProgress(progress, Activator!.Config.Ticks));
    }
}

/// <summary>Shows how long players still have to stay in the zone. Visible only while somebody is there.</summary>
public sealed partial class ActivatableObjectSubViewPlayerInZone : ActivatableObjectSubViewBase<ActivatorPlayerInZone>
{
    private ActivatableObjectSubViewPlayerInZoneComponent _component = null!;

    public override void OnStart()
    {
        base.OnStart();
        _component = Find<ActivatableObjectSubViewPlayerInZoneComponent>();
    }

    /// <summary>
    /// Doesn't simply switch the view on: the current progress decides, so an empty zone stays
    /// hidden after enabling.
    /// </summary>
    public override void Enable() => Show(Activator!.Timer.Progress);

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(view => view.Activator!.Timer.Progress).BindToValue(Show);
    }

    private void Show(float progress)
    {
        // At zero progress the view is hidden and its text left alone. Otherwise it is shown and
        // gets the new time.
        SetVisible(progress > 0f);
        if (progress > 0f)
            _component.SetProgress(progress, Activator!.Config.TicksToActivate);
    }
}

/// <summary>A component of view files that shows health.</summary>
public interface IActivatableObjectSubViewHealthComponent
{
    /// <summary>
    /// Called once from the sub view's OnStart, before any health is set.
    /// </summary>
    void Init();

    void SetHealth(int health);

    void SetMaxHealth(int health);
}

/// <summary>Shows health as a number.</summary>
public sealed class ActivatableObjectSubViewHealthComponent : UITankoBase, IActivatableObjectSubViewHealthComponent
{
    private int _currentHealth;

    public Label HealthText { get; set; } = null!;

    public void Init()
    {
    }

    /// <summary>
    /// The text shows only the current number, so the maximum is ignored.
    /// </summary>
    public void SetMaxHealth(int health)
    {
    }

    public void SetHealth(int health)
    {
        // Avoids building the same string again when the health hasn't changed.
        if (health == _currentHealth)
            return;
        _currentHealth = health;
        HealthText.Text = "Health: " + health.ToStringInvariant();
    }
}

/// <summary>Shows health as a bar, and plays an animation of the object when it takes damage.</summary>
public sealed class ActivatableObjectSubViewHealthProgressBarComponent : UITankoBase, IActivatableObjectSubViewHealthComponent
{
    private ActivatableObjectView? _activatableObjectView;
    private int _currentHealth;
    private int _maxHealth;

    public Panel Fill { get; set; } = null!;

    public string[] TakeDamageSkeltaAnimations { get; set; } = ["damage", "idle"];

    /// <summary>The name of the sound for damage, or empty for none.</summary>
    public string TakeDamageGameViewEvent { get; set; } = "";

    /// <summary>
    /// Searches upwards, since the view file hangs below the activatable object. Without such a
    /// view above it, damage plays no animation.
    /// </summary>
    public void Init() => _activatableObjectView = SceneObject.GetComponentInParent<ActivatableObjectView>();

    public void SetMaxHealth(int health) => _maxHealth = health;

    public void SetHealth(int health)
    {
        if (health == _currentHealth)
            return;
        // Only a drop to a value above zero counts as damage. Going from 0 to 300 at the start is
        // silent, 300 to 120 plays the effects, and 120 to 0 doesn't.
        if (health > 0 && health < _currentHealth)
        {
            _activatableObjectView?.PlaySkeltaAnimations(TakeDamageSkeltaAnimations, playOnce: false);
            if (TakeDamageGameViewEvent.Length > 0)
                new GameViewEventActivatables(TakeDamageGameViewEvent, Transform.Position).Publish();
        }
        _currentHealth = health;
        // The cast prevents integer division, and the lower bound of 1 prevents division by zero.
        // With 120 of 300 the bar is filled to 0.4.
        Fill.FillAmount = (float)health / Math.Max(1, _maxHealth);
    }
}

/// <summary>Shows the remaining seconds.</summary>
public class ActivatableObjectSubViewTimeComponent : UITankoBase
{
    private const float TickSeconds = 0.1f;

    private float _currentTimeInSeconds;

    public Label TimeText { get; set; } = null!;

    [Authored(false)]
    public float CurrentTimeInSeconds
    {
        get => _currentTimeInSeconds;
        set
        {
            // Epsilon is the smallest positive float, so only an equal value is skipped.
            if (Math.Abs(value - _currentTimeInSeconds) < float.Epsilon)
                return;
            _currentTimeInSeconds = value;
            TimeText.Text = $"Time: {value:F2}";
        }
    }

    /// <summary>
    /// Turns elapsed progress into remaining seconds. With 50 ticks and progress 0.25, this is 50 *
    /// 0.1 * 0.75, shown as 3.75. Clamping keeps the time between zero and the full duration.
    /// </summary>
    internal void SetProgress(float progress, int ticks) => CurrentTimeInSeconds = ticks * TickSeconds * (1f - Math.Clamp(progress, 0f, 1f));
}

/// <summary>
/// Adds no behaviour. Its own type is what the zone's sub view searches for in its view file.
/// </summary>
public sealed class ActivatableObjectSubViewPlayerInZoneComponent : ActivatableObjectSubViewTimeComponent;
