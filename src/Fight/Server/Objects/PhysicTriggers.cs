/*
 * Provides circular and polygonal areas that raise an event for touching objects of a chosen type.
 * The factory hands InAreaTrigger a function that creates the physics body, so one class serves
 * both shapes. A trigger begins disabled, reports touches between Start and Stop, and has to be
 * disposed to release its body.
 */
using Game.Common.Fight.PhysicSystem;

namespace Game.Server.Fight.PhysicSystem;

/// <summary>An area that reports the players in it, in every step. It is inactive until it is started.</summary>
public interface IPhysicTrigger<T> : IDisposable
{
    bool IsActive { get; }

    /// <summary>The position. Setting it moves the area immediately.</summary>
    Vector2 Position { get; set; }

    Vector2 Velocity { get; set; }

    event Action<T>? OnTriggered;

    void Start();

    void Stop();
}

public interface IPhysicTriggersFactory
{
    IPhysicTrigger<T> GetInCircleTrigger<T>(Vector2 position, float radius);

    IPhysicTrigger<T> GetInPolygonTrigger<T>(Vector2 position, Polygon polygon);
}

public sealed class PhysicTriggersFactory(IPhysicWorldAdapter physicWorldAdapter) : IPhysicTriggersFactory
{
    public IPhysicTrigger<T> GetInCircleTrigger<T>(Vector2 position, float radius) =>
        new InAreaTrigger<T>(trigger => physicWorldAdapter.CreateCirclePhysicBody(trigger, radius, position, LogicalBodyTypes.PlayerTrigger));

    public IPhysicTrigger<T> GetInPolygonTrigger<T>(Vector2 position, Polygon polygon) =>
        new InAreaTrigger<T>(trigger => physicWorldAdapter.CreatePolygonPhysicBody(trigger, polygon, position, LogicalBodyTypes.PlayerTrigger));

    private sealed class InAreaTrigger<T> : IPhysicTrigger<T>
    {
        private IPhysicBody? _body;

        public InAreaTrigger(Func<object, IPhysicBody> createBody)
        {
            // The trigger passes itself to the body, which is why the body is created in here
            // through a function instead of being passed in finished.
            _body = createBody(this);
            _body.OnTouch += OnTouch;
            // Keeps the area inactive until Start, in line with the initial false of IsActive.
            _body.IsEnabled = false;
        }

        public event Action<T>? OnTriggered;

        public bool IsActive { get; private set; }

        public Vector2 Position
        {
            get => _body!.Position;
            set => _body!.ForceSetPosition(value);
        }

        public Vector2 Velocity
        {
            get => _body!.Velocity;
            set => _body!.Velocity = value;
        }

        public void Start() => IsActive = _body!.IsEnabled = true;

        public void Stop() => IsActive = _body!.IsEnabled = false;

        public void Dispose()
        {
            // A second Dispose finds no body and does nothing harmful. Position, Velocity, Start
            // and Stop need the body, so they must not be used after the first.
            if (_body is { } body)
            {
                body.OnTouch -= OnTouch;
                body.Dispose();
            }
            _body = null;
            OnTriggered = null;
        }

        private void OnTouch(object touching)
        {
            // The body reports whatever it touches, and objects that aren't a T are ignored here.
            if (touching is T wanted)
                OnTriggered?.Invoke(wanted);
        }
    }
}
