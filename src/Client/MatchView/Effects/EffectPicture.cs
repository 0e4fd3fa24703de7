using System.Numerics;
using System.Runtime.CompilerServices;
using Core.Logging;
using Engine;
using Engine.Effects;
using Engine.Rendering;
using Engine.Skeletons;
using Formats.Skeletons;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace KrobleView.MatchView.Effects;

/// <summary>An instance of an effect, attached to a view.</summary>
internal sealed class EffectPicture
{
    // Effects that are wider than a figure are drawn below all figures, so that they hide neither enemies nor dangers.
    private const float FigureWidth = 1.1f;
    private const int AboveFloors = 10;
    private const float MeasureStep = 0.05f;

    private static readonly HashSet<string> Missing = [];

    // Cached, since measuring takes longer than the rest of the constructor.
    private static readonly ConditionalWeakTable<SkeletonData, StrongBox<(float Widest, Vector2 AtRest)>> Sizes = [];

    private readonly Effect? _effect;
    private readonly Renderer? _renderer;
    private readonly float _width;
    private readonly Vector2 _restSize;

    /// <summary>Creates the effect. A missing one is logged and shows nothing, so that the match can go on.</summary>
    public EffectPicture(IResourcesLocator resources, string resourceId, Transform parent)
    {
        Transform = Copy(resources, resourceId);
        Transform.SetParent(parent, keepWorld: false);
        _effect = Transform.SceneObject.GetComponentInChildren<Effect>(includeInactive: true);
        _renderer = Transform.SceneObject.GetComponentInChildren<SkeletonAnimation>(includeInactive: true);
        if (_effect?.Model is { } model)
            (_width, _restSize) = Sizes.GetValue(model.Data, _ => new(Measure(model, _effect.Duration))).Value;
    }

    private static ILogger Log => field ??= LogManager.GetLogger<EffectPicture>();

    public Transform Transform { get; }

    /// <summary>The duration in seconds. For lasting effects, that of their beginning.</summary>
    public float Duration => _effect?.Duration ?? 0f;

    /// <summary>Whether the rims have the colour for opponents or other players, instead of one's own.</summary>
    public bool IsOthers
    {
        set
        {
            if (_effect is not null && _effect.IsOthers != value)
                _effect.IsOthers = value;
        }
    }

    public Engine.Graphics.Color Color
    {
        set
        {
            if (_effect is not null)
                _effect.Color = value;
        }
    }

    /// <summary>Plays the effect from its beginning.</summary>
    public void Play(float scale, SortingLayer layer)
    {
        Transform.LocalScale = new Vector3(scale);
        if (_renderer is not null)
        {
            var isWide = _width * scale > FigureWidth;
            _renderer.SortingLayerName = LayerNames.Get(isWide ? SortingLayer.Traps : layer);
            _renderer.SortingOrder = isWide ? AboveFloors : 0;
        }
        _effect?.Play();
    }

    /// <summary>Plays the effect scaled to a diameter, since areas can be larger than the effect was drawn for.</summary>
    public void PlayAcross(float diameter) => Play(_restSize.X > 0f ? diameter / _restSize.X : 1f, SortingLayer.Traps);

    /// <summary>Plays the effect in a size of one by one unit, for a parent that scales it.</summary>
    public void PlayInUnit(SortingLayer layer)
    {
        Play(1f, layer);
        if (_restSize is { X: > 0f, Y: > 0f })
            Transform.LocalScale = new Vector3(Vector2.One / _restSize, 1f);
    }

    /// <summary>Turns the effect, which is drawn pointing right. When it points left, it is mirrored so that it isn't upside down.</summary>
    public void PointTo(Vector2 direction)
    {
        var scale = Transform.LocalScale;
        Transform.LocalRotation = direction.DirectionToRotation();
        Transform.LocalScale = scale with { Y = MathF.CopySign(scale.Y, direction.X) };
    }

    /// <summary>Fades out a lasting effect.</summary>
    public void Stop() => _effect?.Stop();

    public void Clear() => _effect?.Clear();

    private static Transform Copy(IResourcesLocator resources, string resourceId)
    {
        try
        {
            return GraphicManager.CreateFxById(resources, resourceId);
        }
        catch (InvalidOperationException error)
        {
            if (Missing.Add(resourceId))
                Log.Error($"Unable to show {resourceId}", error);
            return new SceneObject(resourceId).Transform;
        }
    }

    /// <summary>Returns the maximum width of an effect, and its size at the end.</summary>
    private static (float Widest, Vector2 AtRest) Measure(SkeletonModel model, float duration)
    {
        var skeleton = new Skeleton(model);
        skeleton.Set(0, Effect.PlayClip, isLoop: false);
        var width = 0f;
        for (var time = 0f; time < Math.Max(duration, MeasureStep); time += MeasureStep)
        {
            width = Math.Max(width, skeleton.Bounds.Width);
            skeleton.Advance(MeasureStep);
        }
        return (width, skeleton.Bounds.Size);
    }
}

/// <summary>The names of the sorting layers, cached because each shot needs one.</summary>
internal static class LayerNames
{
    private static readonly string[] Names = Enum.GetNames<SortingLayer>();

    public static string Get(SortingLayer layer) => Names[(int)layer];
}
