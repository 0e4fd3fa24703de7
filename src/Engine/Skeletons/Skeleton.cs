using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine.Graphics;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>
/// A figure: the clips on its tracks, and the resulting pose. Each pose is computed from the pose at rest, starting with the lowest track, so that
/// previous clips leave nothing behind.
/// </summary>
/// <example><code>
/// skeleton.Set(0, "run", isLoop: true);
/// skeleton.Set(1, "attack_side", isLoop: false);     // the legs go on running
/// skeleton.AddEmpty(1, mixDuration: 0.25f);
/// </code></example>
public sealed class Skeleton
{
    public const int TrackCount = 3;

    private readonly SkeletonTrack?[] _tracks = new SkeletonTrack?[TrackCount];
    private SkeletonData _data;
    private BonePose[] _pose;
    private Matrix3x2[] _boneTransforms;
    private float[] _fades;
    private bool[] _areActive;
    private Vector2[] _moved;
    private string?[] _pictures;
    private bool[] _areExcluded;
    private PlacedPiece[] _placed;
    private int _placedCount;
    private int _skin;
    private Vector2 _aim;
    private Rect _bounds;
    private bool _isStale = true;

    public Skeleton(SkeletonModel model)
    {
        Model = model;
        Fit();
    }

    public SkeletonModel Model { get; }

    public float TimeScale { get; set; } = 1f;

    /// <summary>Whether the figure faces left.</summary>
    public bool IsFlipped { get; set; }

    /// <summary>The bounding rectangle of all visible parts, including the shadow, in units of the skeleton.</summary>
    public Rect Bounds
    {
        get
        {
            Pose();
            return _bounds.Transform(ToSkeleton);
        }
    }

    /// <summary>The visible pieces in the current pose. Their number changes with the pose.</summary>
    internal ReadOnlySpan<PlacedPiece> Pieces
    {
        get
        {
            Pose();
            return _placed.AsSpan(0, _placedCount);
        }
    }

    /// <summary>The transformation from units of the drawing to those of the skeleton.</summary>
    internal Matrix3x2 ToSkeleton => Matrix3x2.CreateScale(IsFlipped ? -Model.Scale : Model.Scale, Model.Scale);

    /// <summary>Increases with each change of the pose.</summary>
    internal int Version { get; private set; }

    public void Advance(float seconds)
    {
        foreach (var track in _tracks)
            track?.Advance(seconds * TimeScale);
        Change();
    }

    public TrackEntry? GetCurrent(int track) => _tracks[track]?.Current;

    /// <summary>Plays a clip immediately, instead of all others on the track.</summary>
    public TrackEntry Set(int track, string clip, bool isLoop) => Track(track).Set(Entry(clip, isLoop, 0f));

    /// <summary>Plays a clip when the previous one ends. A loop finishes its current round.</summary>
    public TrackEntry Add(int track, string clip, bool isLoop, float delay = 0f) => Track(track).Add(Entry(clip, isLoop, delay));

    /// <summary>Blends a track back to the pose at rest.</summary>
    public TrackEntry SetEmpty(int track, float mixDuration) =>
        Track(track).Set(new TrackEntry(null, null, isLoop: false, mixDuration, delay: 0f));

    public TrackEntry AddEmpty(int track, float mixDuration, float delay = 0f) =>
        Track(track).Add(new TrackEntry(null, null, isLoop: false, mixDuration, delay));

    /// <summary>Returns a track to the pose at rest immediately.</summary>
    public void Clear(int track)
    {
        _tracks[track]?.Clear();
        Change();
    }

    public void ClearAll()
    {
        for (var i = 0; i < TrackCount; i++)
            Clear(i);
    }

    /// <summary>Selects a skin. Without a name, it is the first one.</summary>
    public void SetSkin(string? name)
    {
        var skin = string.IsNullOrEmpty(name) || name == SkeletonData.DefaultSkin ? 0 : Array.IndexOf(Model.Data.Skins, name);
        if (skin < 0)
            throw new ArgumentException($"The figure has no skin \"{name}\".", nameof(name));
        ApplySkin(skin);
    }

    /// <summary>Hides a bone and its children permanently, if the figure has the bone.</summary>
    public void Exclude(string bone)
    {
        for (var i = 0; i < _areExcluded.Length; i++)
            _areExcluded[i] |= Model.Data.Bones[i].Name == bone;
        ApplySkin(_skin);
    }

    /// <summary>Replaces the picture of a bone, or hides it if there is no name.</summary>
    public void SetPicture(string bone, string? picture)
    {
        var index = Model.FindBone(bone, _areActive);
        if (!string.IsNullOrEmpty(picture) && !Model.Data.Pieces.Any(piece => piece.Bone == index && piece.Name == picture))
            throw new ArgumentException($"The bone \"{bone}\" has no picture \"{picture}\".", nameof(picture));
        _pictures[index] = picture;
        Change();
    }

    /// <summary>Undoes all changes by <see cref="SetBonePosition"/>.</summary>
    public void ResetBones()
    {
        Array.Clear(_moved);
        _aim = new Vector2(1f, 0f);
        Change();
    }

    /// <summary>Undoes all changes by <see cref="SetPicture"/>.</summary>
    public void ResetPictures()
    {
        for (var i = 0; i < _pictures.Length; i++)
            _pictures[i] = Model.Data.Bones[i].Name;
        Change();
    }

    /// <summary>Returns the position of a bone's joint, in units of the skeleton.</summary>
    public Vector2 GetBonePosition(string name) => GetBonePosition(Model.FindBone(name, _areActive));

    /// <summary>
    /// Moves a bone's joint, until <see cref="ResetBones"/> is called. The position of the aim target is kept relative to the bone that points at it.
    /// </summary>
    public void SetBonePosition(string name, Vector2 position)
    {
        var index = Model.FindBone(name, _areActive);
        Matrix3x2.Invert(ToSkeleton, out var toDrawing);
        var target = Vector2.Transform(position, toDrawing);
        Pose();
        if (Model.Data.Aim is { } aim && index == aim.Target)
        {
            var direction = target - GetJointPosition(aim.Bone);
            if (direction != Vector2.Zero)
                _aim = direction;
        }
        else
        {
            Matrix3x2.Invert(GetParentTransform(Model.Data.Bones[index]), out var toParent);
            _moved[index] += Vector2.TransformNormal(target - GetJointPosition(index), toParent);
        }
        Change();
    }

    internal int FindBone(string name) => Model.FindBone(name, _areActive);

    internal Vector2 GetBonePosition(int bone)
    {
        Pose();
        return Vector2.Transform(GetJointPosition(bone), ToSkeleton);
    }

    /// <summary>Returns the direction of a bone's x axis, in units of the skeleton.</summary>
    internal Vector2 GetBoneDirection(int bone)
    {
        Pose();
        return Vector2.TransformNormal(new Vector2(_boneTransforms[bone].M11, _boneTransforms[bone].M12), ToSkeleton);
    }

    /// <summary>Adapts to a changed drawing, and keeps the current state as far as the new drawing allows it.</summary>
    internal void Renew()
    {
        if (_data == Model.Data)
            return;
        var old = _data;
        var skin = _data.Skins.ElementAtOrDefault(_skin);
        var aim = _aim;
        var pictures = _pictures;
        var areExcluded = _areExcluded;
        Fit();
        for (var i = 0; i < old.Bones.Length; i++)
        {
            var name = old.Bones[i].Name;
            if (areExcluded[i])
                Exclude(name);
            if (pictures[i] != name && Array.FindIndex(_data.Bones, bone => bone.Name == name) is >= 0 and var bone)
                _pictures[bone] = pictures[i];
        }
        ApplySkin(Math.Max(Array.IndexOf(_data.Skins, skin), 0));
        _aim = aim;
        foreach (var track in _tracks)
            track?.Renew(Model);
    }

    [MemberNotNull(nameof(_data), nameof(_pose), nameof(_boneTransforms), nameof(_fades), nameof(_areActive), nameof(_moved))]
    [MemberNotNull(nameof(_pictures), nameof(_areExcluded), nameof(_placed))]
    private void Fit()
    {
        _data = Model.Data;
        var count = _data.Bones.Length;
        _pose = new BonePose[count];
        _boneTransforms = new Matrix3x2[count];
        _fades = new float[count];
        _areActive = new bool[count];
        _moved = new Vector2[count];
        _pictures = new string?[count];
        _areExcluded = new bool[count];
        _placed = new PlacedPiece[_data.Pieces.Length];
        ResetPictures();
        ResetBones();
        ApplySkin(0);
    }

    private TrackEntry Entry(string name, bool isLoop, float delay)
    {
        var clip = Model.FindClip(name);
        return new TrackEntry(clip, name, isLoop, clip.Mix, delay);
    }

    private SkeletonTrack Track(int index)
    {
        Change();
        return _tracks[index] ??= new SkeletonTrack(_pose.Length);
    }

    private void Change()
    {
        _isStale = true;
        Version++;
    }

    private void ApplySkin(int skin)
    {
        _skin = skin;
        var bones = Model.Data.Bones;
        for (var i = 0; i < bones.Length; i++)
            _areActive[i] = !_areExcluded[i] && (bones[i].Skins >> _skin & 1) != 0 && (bones[i].Parent < 0 || _areActive[bones[i].Parent]);
        Change();
    }

    private Vector2 GetJointPosition(int bone) => Vector2.Transform(Model.Data.Bones[bone].Joint, _boneTransforms[bone]);

    private Matrix3x2 GetParentTransform(BoneData bone) => bone.Parent < 0 ? bone.Stance : bone.Stance * _boneTransforms[bone.Parent];

    private void Pose()
    {
        if (!_isStale)
            return;
        _isStale = false;
        var (bones, aiming) = (Model.Data.Bones, 1f);
        for (var i = 0; i < bones.Length; i++)
            _pose[i] = BonePose.Rest with { Fade = bones[i].Fade };
        foreach (var track in _tracks)
            aiming = Math.Min(aiming, track?.Apply(_pose, _areActive) ?? 1f);

        var aim = Model.Data.Aim;
        var angle = MathF.Atan2(_aim.Y, _aim.X);
        for (var i = 0; i < bones.Length; i++)
        {
            if (!_areActive[i])
                continue;
            var bone = bones[i];
            ref readonly var pose = ref _pose[i];
            var parent = GetParentTransform(bone);
            var turn = pose.Turn * (MathF.PI / 180f);
            if (aim is not null)
            {
                if (i == aim.Bone)
                    turn += MathF.IEEERemainder(angle - MathF.Atan2(parent.M12, parent.M11), MathF.Tau) * aiming;
                else if (i == aim.Arm && angle > 0f)
                    turn += angle * aim.ArmShare * aiming;
            }
            var (sin, cos) = MathF.SinCos(turn);
            var local = new Matrix3x2(cos * pose.Scale.X, sin * pose.Scale.X, -sin * pose.Scale.Y, cos * pose.Scale.Y, 0f, 0f);
            local.Translation = bone.Joint + pose.Move + _moved[i] - Vector2.TransformNormal(bone.Joint, local);
            _boneTransforms[i] = local * parent;
            _fades[i] = Math.Clamp(pose.Fade, 0f, 1f) * (bone.Parent < 0 ? 1f : _fades[bone.Parent]);
            if (aim is not null && i == aim.Target)
                _boneTransforms[i] = Matrix3x2.CreateTranslation(GetJointPosition(aim.Bone) + _aim - bone.Joint);
        }
        PlacePieces();
    }

    private void PlacePieces()
    {
        const float MinFade = 1f / 255f;
        var pieces = Model.Data.Pieces;
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        _placedCount = 0;
        for (var i = 0; i < pieces.Length; i++)
        {
            var piece = pieces[i];
            var bone = piece.Bone;
            if (!_areActive[bone] || _fades[bone] < MinFade || _pictures[bone] != piece.Name)
                continue;
            ref readonly var toSkeleton = ref _boneTransforms[bone];
            var right = new Vector2(toSkeleton.M11, toSkeleton.M12) * piece.Size.X;
            var up = new Vector2(toSkeleton.M21, toSkeleton.M22) * piece.Size.Y;
            var corner = Vector2.Transform(piece.Min, toSkeleton);
            _placed[_placedCount++] = new PlacedPiece(i, corner, right, up, _fades[bone]);
            var low = corner + Vector2.Min(right, Vector2.Zero) + Vector2.Min(up, Vector2.Zero);
            (min, max) = (Vector2.Min(min, low), Vector2.Max(max, low + Vector2.Abs(right) + Vector2.Abs(up)));
        }
        _bounds = _placedCount == 0 ? default : Rect.FromMinMax(min, max);
    }
}

/// <summary>A piece with its position in the drawing.</summary>
internal readonly record struct PlacedPiece(int Index, Vector2 Corner, Vector2 Right, Vector2 Up, float Fade);
