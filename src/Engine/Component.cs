using Engine.Running;

namespace Engine;

/// <summary>
/// A behaviour of an object in a scene. Override the hooks that you need; the others cost nothing. Those up to <see cref="OnDestroy"/> are called in
/// the order of their declaration.
/// </summary>
/// <example><code>
/// public sealed class Spinner : Component
/// {
///     public float Speed { get; set; } = 90f;      // templates copy public properties, view files set them
///
///     protected override void Update() => Transform.LocalAngle += Speed * Time.DeltaTime;
/// }
///
/// var wheel = new SceneObject("Wheel");
/// wheel.AddComponent&lt;Spinner&gt;().Speed = 180f;
/// </code></example>
public abstract class Component : EngineObject
{
    /// <summary>The positions of the component in the lists of the frame loop.</summary>
    internal CallListPositions CallListPositions;

    private ComponentState _state;
    private bool _enabled = true;

    protected Component() => Kind = ComponentType.Of(GetType());

    /// <summary>The object of the component. It isn't set in the constructor yet.</summary>
    public SceneObject SceneObject { get; private set; } = null!;

    /// <summary>The transform of the object. It can still be read in <see cref="OnDestroy"/>.</summary>
    public Transform Transform { get; private set; } = null!;

    /// <summary>Whether the component is switched on. It only runs while its object is active as well.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (SceneObject is not null)
                CallDueHooks();
        }
    }

    /// <summary>Whether the component is enabled and its object is active.</summary>
    public bool IsRunning => _enabled && SceneObject is { IsActive: true };

    internal ComponentType Kind { get; }

    /// <summary>The index among the components of the object.</summary>
    internal int IndexInObject
    {
        get
        {
            var components = SceneObject.Components;
            var index = 0;
            while (components[index] != this)
                index++;
            return index;
        }
    }

    internal bool IsAwake => (_state & ComponentState.Awake) != 0;

    internal bool IsOn => (_state & ComponentState.On) != 0;

    /// <summary>Called once, when the object is active for the first time: usually within <c>AddComponent</c>.</summary>
    protected internal virtual void Awake()
    {
    }

    /// <summary>Called whenever the component starts running.</summary>
    protected internal virtual void OnEnable()
    {
    }

    /// <summary>Called once, before the first update.</summary>
    protected internal virtual void Start()
    {
    }

    /// <summary>Called in every frame.</summary>
    protected internal virtual void Update()
    {
    }

    /// <summary>Called in every frame after all updates and coroutines, for animations such as those of skeletons.</summary>
    protected internal virtual void Animate()
    {
    }

    /// <summary>Called in every frame after everything has moved, and before it is drawn.</summary>
    protected internal virtual void LateUpdate()
    {
    }

    /// <summary>Called whenever the component stops running, including before its destruction.</summary>
    protected internal virtual void OnDisable()
    {
    }

    /// <summary>Called before the component is destroyed, unless <see cref="Awake"/> was never called.</summary>
    protected internal virtual void OnDestroy()
    {
    }

    /// <summary>Called when the window is minimized, and when it is restored.</summary>
    protected internal virtual void OnApplicationPause(bool isPaused)
    {
    }

    /// <summary>Called when the window gets or loses the keyboard focus.</summary>
    protected internal virtual void OnApplicationFocus(bool hasFocus)
    {
    }

    /// <summary>Called before the program exits, while everything still exists.</summary>
    protected internal virtual void OnApplicationQuit()
    {
    }

    /// <summary>
    /// Starts a coroutine and runs its first step immediately. It ends when the object is deactivated, but not when only this component is
    /// disabled.
    /// </summary>
    /// <example><code>
    /// protected override void Start() => StartRoutine(Blink());
    ///
    /// private IEnumerator&lt;Wait&gt; Blink()
    /// {
    ///     while (true)
    ///     {
    ///         _light.Enabled = !_light.Enabled;
    ///         yield return Wait.Seconds(0.5f);
    ///     }
    /// }
    /// </code></example>
    public Routine StartRoutine(IEnumerator<Wait> steps)
    {
        if (IsDestroyed || !SceneObject.IsActive)
            throw new InvalidOperationException($"{this} is inactive and can't run routines.");
        _state |= ComponentState.Routines;
        return RoutineList.Start(this, steps);
    }

    public void StopRoutines()
    {
        if ((_state & ComponentState.Routines) == 0)
            return;
        _state &= ~ComponentState.Routines;
        RoutineList.StopAllOf(this);
    }

    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        TurnOff();
        Finish();
        SceneObject.Forget(this);
    }

    public override string ToString() => $"{GetType().Name} of {SceneObject}";

    internal void Attach(SceneObject sceneObject) => (SceneObject, Transform) = (sceneObject, sceneObject.Transform);

    /// <summary>Called when the component was added to its object, even if that is never active.</summary>
    internal virtual void OnAttached()
    {
    }

    /// <summary>Calls the hooks that are due in the current state. Superfluous calls do no harm.</summary>
    internal void CallDueHooks()
    {
        if ((_state & ComponentState.Finished) != 0)
            return;
        if (!IsAwake && SceneObject.IsActive)
        {
            _state |= ComponentState.Awake;
            Guard(Hook.Awake);
        }
        if (IsDestroyed)
            return;
        if (IsRunning && !IsOn)
            TurnOn();
        else if (!IsRunning)
            TurnOff();
        if (!SceneObject.IsActive)
            StopRoutines();
    }

    internal void TurnOff()
    {
        if (!IsOn)
            return;
        _state &= ~ComponentState.On;
        FrameLoop.Remove(this);
        Guard(Hook.OnDisable);
    }

    /// <summary>Calls the last hook and marks the component as destroyed.</summary>
    internal void Finish()
    {
        if ((_state & ComponentState.Finished) != 0)
            return;
        _state |= ComponentState.Finished;
        StopRoutines();
        if (IsAwake)
            Guard(Hook.OnDestroy);
        // Also stop coroutines that the hook has started.
        StopRoutines();
        IsDestroyed = true;
    }

    internal void StartOnce()
    {
        if (!IsOn || (_state & ComponentState.Started) != 0)
            return;
        _state |= ComponentState.Started;
        Guard(Hook.Start);
    }

    /// <summary>Logs an exception. Of those that may repeat in every frame, only the first of each component is logged.</summary>
    internal void Report(Exception error, string hook, bool isRepeated = false)
    {
        if (isRepeated)
        {
            if ((_state & ComponentState.Reported) != 0)
                return;
            _state |= ComponentState.Reported;
        }
        EngineLog.Error(GetType(), $"{this} failed in {hook}", error);
    }

    private void TurnOn()
    {
        _state |= ComponentState.On;
        FrameLoop.Add(this, isStarted: (_state & ComponentState.Started) != 0);
        Guard(Hook.OnEnable);
    }

    private void Guard(Hook hook)
    {
        try
        {
            switch (hook)
            {
                case Hook.Awake:
                    Awake();
                    break;
                case Hook.OnEnable:
                    OnEnable();
                    break;
                case Hook.Start:
                    Start();
                    break;
                case Hook.OnDisable:
                    OnDisable();
                    break;
                case Hook.OnDestroy:
                    OnDestroy();
                    break;
            }
        }
        catch (Exception error)
        {
            // A failing component must not stop others.
            Report(error, hook.ToString());
        }
    }

    private enum Hook
    {
        Awake,
        OnEnable,
        Start,
        OnDisable,
        OnDestroy,
    }

    [Flags]
    private enum ComponentState : byte
    {
        Awake = 1,
        On = 2,
        Started = 4,
        Finished = 8,
        Reported = 16,
        Routines = 32,
    }
}
