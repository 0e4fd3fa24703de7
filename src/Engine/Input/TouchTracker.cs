using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Input;

/// <summary>Converts the movements of fingers into touches with one phase per frame.</summary>
internal sealed class TouchTracker
{
    private readonly List<Finger> _fingers = [];
    private readonly List<Touch> _touches = [];

    public ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(_touches);

    /// <summary>Whether several fingers are tracked. If not, all others are ignored until the first one is lifted.</summary>
    public bool IsMultiTouchEnabled { get; set; } = true;

    /// <summary>Whether there has been a touch by a finger, not only by the mouse.</summary>
    public bool HasSeenFinger { get; private set; }

    public void Move(int id, Vector2 position)
    {
        HasSeenFinger |= id >= 0;
        var index = _fingers.FindIndex(finger => finger.Id == id && !finger.IsLifted);
        if (index >= 0)
            CollectionsMarshal.AsSpan(_fingers)[index].Position = position;
        else if (IsMultiTouchEnabled || _fingers.TrueForAll(static finger => finger.IsLifted))
            _fingers.Add(new Finger { Id = id, Position = position });
    }

    public void Lift(int id, bool isCanceled = false)
    {
        foreach (ref var finger in CollectionsMarshal.AsSpan(_fingers))
        {
            if (finger.Id == id)
                (finger.IsLifted, finger.IsCanceled) = (true, finger.IsCanceled || isCanceled);
        }
    }

    public void CancelAll()
    {
        foreach (ref var finger in CollectionsMarshal.AsSpan(_fingers))
            (finger.IsLifted, finger.IsCanceled) = (true, true);
    }

    public void Step()
    {
        _touches.Clear();
        _fingers.RemoveAll(static finger => finger.HasEnded);
        var isOneDown = false;
        foreach (ref var finger in CollectionsMarshal.AsSpan(_fingers))
        {
            if (isOneDown && !IsMultiTouchEnabled && !finger.IsLifted)
                (finger.IsLifted, finger.IsCanceled) = (true, true);
            isOneDown |= !finger.IsLifted;
            var delta = finger.HasBegun ? finger.Position - finger.Shown : Vector2.Zero;
            // A short tap may begin and end between two frames, but still gets a frame for each of both phases.
            finger.HasEnded = finger.HasBegun && finger.IsLifted;
            var phase = !finger.HasBegun ? TouchPhase.Began
                : finger.HasEnded ? finger.IsCanceled ? TouchPhase.Canceled : TouchPhase.Ended
                : delta != Vector2.Zero ? TouchPhase.Moved
                : TouchPhase.Stationary;
            finger.HasBegun = true;
            finger.Shown = finger.Position;
            _touches.Add(new Touch(finger.Id, finger.Position, delta, phase));
        }
    }

    private struct Finger
    {
        public int Id;
        public Vector2 Position;
        public Vector2 Shown;
        public bool HasBegun;
        public bool IsLifted;
        public bool IsCanceled;
        public bool HasEnded;
    }
}
