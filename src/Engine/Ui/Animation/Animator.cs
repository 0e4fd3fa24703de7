/*
 * Writes the values of curves into objects and components as time passes, and changes clips when a
 * transition's condition is met. Animate first advances the time, which calls the clip's events
 * and may raise Ended, and then uses the first transition that applies. Enabling, Play and
 * transitions all end in Start, which resets the time and shows the clip at once. Show turns the
 * tracks into setters when it first meets a clip and reuses them afterwards. Event methods and
 * listeners may call Play, so the current clip can change during Advance.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Properties;

namespace Engine.Ui;

/// <summary>Plays the clips of a controller, driven by switches and triggers.</summary>
public sealed class Animator : Component
{
    private readonly Dictionary<string, bool> _switches = [];
    private readonly HashSet<string> _triggers = [];
    /// <summary>
    /// The setters of a clip have the same order as its tracks. An entry is null if its track can't
    /// be animated.
    /// </summary>
    private readonly Dictionary<AnimationClip, Action<float>?[]> _setters = [];
    private AnimationClip? _clip;
    private float _time;
    private bool _hasEnded;

    public AnimatorController? Controller { get; set; }

    /// <summary>Whether clips run in real time instead of game time.</summary>
    public bool IsUnscaled { get; set; }

    /// <summary>The name of the current clip, which stays after its end.</summary>
    public string State => _clip?.Name ?? "";

    /// <summary>Raised when a clip that doesn't loop has ended.</summary>
    public UiEvent Ended { get; } = new();

    public void SetBool(string name, bool value) => _switches[name] = value;

    /// <summary>Sets a trigger, which is reset when a transition checks it.</summary>
    public void SetTrigger(string name) => _triggers.Add(name);

    /// <summary>Plays a clip from its start. An unknown name is logged and has no effect.</summary>
    public void Play(string state)
    {
        if (Controller?.Clips.FirstOrDefault(clip => clip.Name == state) is not { } found)
        {
            EngineLog.Error(typeof(Animator), $"{this} has no state {state}.");
            return;
        }
        Start(found);
    }

    /// <summary>Whether the property of a track exists and has a type that can be animated.</summary>
    internal bool CanDrive(AnimationTrack track) => FindSetter(track) is not null;

    protected internal override void OnEnable()
    {
        // Only the clip starts over here. Switches and triggers keep what was set before.
        if (Controller is { Clips.Count: > 0 })
            Start(Controller.Clips[0]);
    }

    protected internal override void Animate()
    {
        if (_clip is null)
            return;
        Advance(IsUnscaled ? Time.UnscaledDeltaTime : Time.DeltaTime);
        // A listener of Ended may have removed the controller.
        var transitions = Controller?.Transitions ?? [];
        for (var i = 0; i < transitions.Count; i++)
        {
            var transition = transitions[i];
            // The state is compared first, because IsMet uses up triggers: one that belongs to
            // another state stays set until that state is reached.
            if ((transition.From.Length > 0 && transition.From != _clip.Name) || !IsMet(transition))
                continue;
            Play(transition.To);
            break;
        }
    }

    private bool IsMet(AnimatorTransition transition)
    {
        if (transition.Parameter.Length == 0)
            return _hasEnded;
        // The trigger is used up even if the transition requires false and so isn't taken.
        // Returning before the check below also lets a trigger restart the clip that is playing.
        if (_triggers.Remove(transition.Parameter))
            return transition.Value;
        // A switch that stays on doesn't restart the clip that it has started.
        return transition.To != _clip!.Name
            && _switches.TryGetValue(transition.Parameter, out var value) && value == transition.Value;
    }

    private void Start(AnimationClip clip)
    {
        _clip = clip;
        _time = 0f;
        _hasEnded = false;
        Show();
    }

    private void Advance(float time)
    {
        if (_hasEnded)
            return;
        var (clip, before) = (_clip!, _time);
        _time += time;
        // Events run before the time wraps, so those near the end aren't lost. With a duration of
        // 1, a step from 0.9 to 1.2 calls the events after 0.9 here, then wraps to 0.2 and calls
        // those up to 0.2.
        CallEvents(clip, before, _time);
        if (_time >= clip.Duration)
        {
            // A remainder by 0 would be NaN, so a looping clip without duration ends like one that
            // doesn't loop.
            if (clip.IsLooping && clip.Duration > 0f)
            {
                _time %= clip.Duration;
                // Starting from -1 includes an event at exactly 0.
                CallEvents(clip, -1f, _time);
            }
            else
            {
                (_time, _hasEnded) = (clip.Duration, true);
            }
        }
        // An event has started another clip, which Start has already shown. The end of the old one
        // must not raise Ended for it.
        if (clip != _clip)
            return;
        Show();
        if (_hasEnded)
            Ended.Invoke();
    }

    private void CallEvents(AnimationClip clip, float after, float until)
    {
        for (var i = 0; i < clip.Events.Count; i++)
        {
            var (time, method) = clip.Events[i];
            // The start is excluded and the end included, so an event on the border between two
            // frames is called once.
            if (time <= after || time > until)
                continue;
            foreach (var component in SceneObject.Components)
            {
                // Finds public methods only. The first component that has the method gets the
                // call, and the search stops there.
                if (component.GetType().GetMethod(method, []) is not { } handler)
                    continue;
                handler.Invoke(component, null);
                break;
            }
        }
    }

    private void Show()
    {
        // Missing tracks are stored as null too, so each is logged once per clip instead of in
        // every frame.
        if (!_setters.TryGetValue(_clip!, out var setters))
            _setters[_clip!] = setters = [.. _clip!.Tracks.Select(track => FindSetter(track) ?? Missing(track))];
        for (var i = 0; i < setters.Length; i++)
            setters[i]?.Invoke(_clip!.Tracks[i].Curve.Evaluate(_time));
    }

    private Action<float>? FindSetter(AnimationTrack track)
    {
        var target = track.Path.Length == 0 ? Transform : Transform.Find(track.Path);
        if (target is null)
            return null;
        if (track.Component == "Object")
            return value => target.SceneObject.SetActive(value > 0.5f);
        // Compares the exact class name, so the name of a base class finds nothing.
        object? owner = track.Component == nameof(Transform)
            ? target
            : target.SceneObject.Components.FirstOrDefault(component => component.GetType().Name == track.Component);
        if (owner is null)
            return null;
        var dot = track.Property.IndexOf('.');
        var name = dot < 0 ? track.Property : track.Property[..dot];
        // "Color.A" gives the name "Color" and channel 3. Without a dot, the whole text is checked
        // and normally gives -1, which rules out the vector and colour cases below.
        var channel = track.Property[(dot + 1)..] switch { "X" or "R" => 0, "Y" or "G" => 1, "Z" or "B" => 2, "W" or "A" => 3, _ => -1 };
        // Vectors and colours are read again at each call and written back with one element
        // changed, so separate tracks can drive "Color.R" and "Color.A" together. Conversion to
        // int cuts off decimals: 2.9 becomes 2.
        return PropertyTable.Of(owner.GetType()).Find(name) switch
        {
            Property<float> property => value => property.Set(owner, value),
            Property<int> property => value => property.Set(owner, (int)value),
            Property<bool> property => value => property.Set(owner, value > 0.5f),
            Property<Vector2> property when channel is 0 or 1 => value => property.Set(owner, With(property.Get(owner), channel, value)),
            Property<Vector3> property when channel is >= 0 and < 3 => value => property.Set(owner, With(property.Get(owner), channel, value)),
            Property<Color> property when channel >= 0 => value => property.Set(owner, With(property.Get(owner), channel, value)),
            _ => null,
        };
    }

    private static Color With(Color color, int channel, float value)
    {
        Vector4 parts = color;
        parts[channel] = value;
        return parts;
    }

    /// <summary>
    /// The vector is a copy, so the caller has to write the result back to the property.
    /// </summary>
    private static Vector2 With(Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }

    private static Vector3 With(Vector3 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }

    private Action<float>? Missing(AnimationTrack track)
    {
        EngineLog.Error(typeof(Animator), $"{this} can't animate {track.Component}.{track.Property} of \"{track.Path}\".");
        return null;
    }
}
