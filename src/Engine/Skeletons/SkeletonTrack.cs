using System.Numerics;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>Plays clips one after another, and blends between them.</summary>
internal sealed class SkeletonTrack(int boneCount)
{
    private readonly Queue<TrackEntry> _next = [];
    private BonePose[] _pose = CreateRest(boneCount);
    private BonePose[] _before = CreateRest(boneCount);
    private bool _isPosed;
    private float _aim = 1f;
    private float _aimBefore = 1f;

    public TrackEntry? Current { get; private set; }

    /// <summary>Starts an entry immediately, instead of all others.</summary>
    public TrackEntry Set(TrackEntry entry)
    {
        _next.Clear();
        Begin(entry);
        return entry;
    }

    /// <summary>Starts an entry when the previous one ends, or immediately if there is none.</summary>
    public TrackEntry Add(TrackEntry entry)
    {
        if (Current is null)
            return Set(entry);
        _next.Enqueue(entry);
        return entry;
    }

    public void Clear()
    {
        _next.Clear();
        Current = null;
        _isPosed = false;
        Array.Fill(_pose, BonePose.Rest);
        Array.Fill(_before, BonePose.Rest);
        _aim = _aimBefore = 1f;
    }

    /// <summary>Continues with the clips of a changed drawing. A missing clip is replaced by the pose at rest.</summary>
    public void Renew(SkeletonModel model)
    {
        foreach (var entry in Current is null ? _next : _next.Prepend(Current))
            entry.Clip = model.HasClip(entry.Name) ? model.FindClip(entry.Name) : null;
        (_pose, _before) = (CreateRest(model.Data.Bones.Length), CreateRest(model.Data.Bones.Length));
    }

    public void Advance(float seconds)
    {
        while (Current is { } entry)
        {
            entry.NotifyStarted();
            if (Current != entry)
                return;
            var before = entry.TrackTime;
            var step = seconds * entry.TimeScale;
            entry.TrackTime += step;
            entry.MixTime += seconds;
            entry.NotifyCompleted();
            // A listener may have set another entry.
            if (Current != entry)
                return;

            if (!_next.TryPeek(out var next))
            {
                if (entry.Clip is null && entry.IsComplete)
                    Clear();
                return;
            }
            var end = EndOf(entry, before, next.Delay);
            if (entry.TrackTime < end)
                return;
            seconds = step > 0f ? seconds * Math.Min((entry.TrackTime - end) / step, 1f) : 0f;
            Begin(_next.Dequeue());
        }
    }

    /// <summary>Adds the pose of this track to that of the lower ones.</summary>
    /// <returns>How much the figure aims, from 0 to 1.</returns>
    public float Apply(Span<BonePose> pose, ReadOnlySpan<bool> areActive)
    {
        if (Current is not { } entry)
            return 1f;
        Array.Fill(_pose, BonePose.Rest);
        _aim = 1f;
        if (entry.Clip is { } clip)
        {
            _aim = clip.IsAiming ? 1f : 0f;
            var time = entry.ClipTime;
            foreach (var track in clip.Tracks)
            {
                if (areActive[track.Bone])
                    _pose[track.Bone].Set(track.Channel, Evaluate(track.Curves, time));
            }
        }
        var share = entry.MixShare;
        if (share < 1f)
        {
            for (var i = 0; i < _pose.Length; i++)
                _pose[i] = BonePose.Mix(_before[i], _pose[i], share);
            _aim = float.Lerp(_aimBefore, _aim, share);
        }
        _isPosed = true;
        for (var i = 0; i < pose.Length; i++)
            pose[i].Add(_pose[i]);
        return _aim;
    }

    private static BonePose[] CreateRest(int count)
    {
        var pose = new BonePose[count];
        Array.Fill(pose, BonePose.Rest);
        return pose;
    }

    private static Vector2 Evaluate(CurveData[] curves, float time)
    {
        var index = 0;
        while (index + 1 < curves.Length && curves[index + 1].Start <= time)
            index++;
        ref readonly var curve = ref curves[index];
        var t = Math.Max(time - curve.Start, 0f);
        return curve.A + t * (curve.B + t * (curve.C + t * curve.D));
    }

    /// <summary>Returns the track time at which the next entry starts. Loops finish their current round.</summary>
    private static float EndOf(TrackEntry entry, float before, float delay)
    {
        if (delay > 0f)
            return delay;
        return entry.IsLoop && entry.Duration > 0f ? (MathF.Floor(before / entry.Duration) + 1f) * entry.Duration : entry.Duration;
    }

    private void Begin(TrackEntry entry)
    {
        // The last visible pose is blended into the new clip, even if it was a blend itself.
        if (_isPosed)
        {
            (_pose, _before) = (_before, _pose);
            _aimBefore = _aim;
            _isPosed = false;
        }
        if (entry.Clip is { HasSteps: true } clip && Current is { Clip.HasSteps: true } old)
            entry.TrackTime = old.ClipTime / old.Duration * clip.Length;
        Current = entry;
    }
}
