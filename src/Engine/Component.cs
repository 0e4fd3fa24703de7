using Engine.Running;

namespace Engine;

/// <summary>
/// A behaviour of an object in a scene. Override the hooks you need; the others cost nothing. They run in the order in which they
/// stand here.
/// </summary>
/// <example><code>
/// public sealed class Spinner : Component
/// {
///     public float Speed { get; set; } = 90f;      // public properties are what templates copy and view files set
///
///     protected override void Update() => Transform.LocalAngle += Speed * Time.DeltaTime;
/// }
///
/// var wheel = new SceneObject("Wheel");
/// wheel.AddComponent&lt;Spinner&gt;().Speed = 180f;
/// </code></example>
public abstract class Component : EngineObject
{
    /// <summary>Its places in the lists of the frame loop.</summary>
    internal FramePlaces Places;

    private ComponentState _state;
    private bool _enabled = true;

    protected Component() => Kind = ComponentType.Of(GetType());

    /// <summary>Where it is; not yet known in the constructor.</summary>
    public SceneObject SceneObject { get; private set; } = null!;

    /// <summary>The place of its object, which can still be read in <see cref="OnDestroy"/>.</summary>
    public Transform Transform { get; private set; } = null!;

    /// <summary>Its own switch. It runs while this is set and its object is active.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (SceneObject is not null)
                Settle();
        }
    }

    /// <summary>Enabled, on an active object.</summary>
    public bool IsRunning => _enabled && SceneObject is { IsActive: true };

    internal ComponentType Kind { get; }

    /// <summary>Its place among the components of its object.</summary>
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

    /// <summary>Once, when its object is active for the first time: for most within <c>AddComponent</c>.</summary>
    protected internal virtual void Awake()
    {
    }

    /// <summary>Whenever it begins to run.</summary>
    protected internal virtual void OnEnable()
    {
    }

    /// <summary>Once, before its first update.</summary>
    protected internal virtual void Start()
    {
    }

    /// <summary>In every frame.</summary>
    protected internal virtual void Update()
    {
    }

    /// <summary>In every frame after all updates and routines: for what moves by itself, as skeletons do.</summary>
    protected internal virtual void Animate()
    {
    }

    /// <summary>In every frame after everything has moved, before it is drawn.</summary>
    protected internal virtual void LateUpdate()
    {
    }

    /// <summary>Whenever it ceases to run, also before it is destroyed.</summary>
    protected internal virtual void OnDisable()
    {
    }

    /// <summary>Whatever the cause, unless it never woke.</summary>
    protected internal virtual void OnDestroy()
    {
    }

    /// <summary>When the program goes to the background, and when it comes back.</summary>
    protected internal virtual void OnApplicationPause(bool isPaused)
    {
    }

    /// <summary>When the window gets or loses the keyboard.</summary>
    protected internal virtual void OnApplicationFocus(bool hasFocus)
    {
    }

    /// <summary>Before the program ends, while everything still exists.</summary>
    protected internal virtual void OnApplicationQuit()
    {
    }

    /// <summary>
    /// Runs a routine, its first step within the call. It ends when the object is deactivated, but not when only this component is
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

    /// <summary>It has just got its object, and may never wake.</summary>
    internal virtual void OnAttached()
    {
    }

    /// <summary>Calls the hooks that are due by what is true now, so that it does no harm to call it once too often.</summary>
    internal void Settle()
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

    /// <summary>The last hook.</summary>
    internal void Finish()
    {
        if ((_state & ComponentState.Finished) != 0)
            return;
        _state |= ComponentState.Finished;
        StopRoutines();
        if (IsAwake)
            Guard(Hook.OnDestroy);
        // Those that the hook has started.
        StopRoutines();
        IsDestroyed = true;
    }

    internal void BeginOnce()
    {
        if (!IsOn || (_state & ComponentState.Started) != 0)
            return;
        _state |= ComponentState.Started;
        Guard(Hook.Start);
    }

    /// <summary>An error that comes back in every frame is told once.</summary>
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
            // One component that fails never stops the others.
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
