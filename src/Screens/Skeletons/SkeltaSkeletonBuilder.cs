/*
 * Turns unpacked figure data into scene objects wrapped in adapters. TryBuild picks the player or
 * the static path from the types of descriptor and pack, and the descriptor's IsForUI then decides
 * between an animation in the world and a graphic on a canvas. Each figure gets a Skeleton of its
 * own over the model in the pack, so one pack can serve many figures. The caller owns the result.
 */
using System.Diagnostics.CodeAnalysis;
using Core.Logging;
using Engine.Skeletons;
using Microsoft.Extensions.Logging;

namespace Screens.Skeletons;

/// <summary>Creates figures on their own scene objects.</summary>
public interface ISkeltaSkeletonBuilder
{
    bool TryBuild(
        ISkeltaSkeletonDescriptor descriptor,
        ISkeltaSkeletonPackResult packResult,
        [NotNullWhen(true)] out ISkeltaSkeletonBuilderResult? result);
}

/// <inheritdoc cref="ISkeltaSkeletonBuilder"/>
public sealed class SkeltaSkeletonBuilder(ISkeltaMaterialsConfig materials, ILogger log) : ISkeltaSkeletonBuilder
{
    public bool TryBuild(
        ISkeltaSkeletonDescriptor descriptor,
        ISkeltaSkeletonPackResult packResult,
        [NotNullWhen(true)] out ISkeltaSkeletonBuilderResult? result)
    {
        // Stays null if building throws, so the caller gets false instead of the exception.
        result = null;
        try
        {
            // Descriptor and pack must be of the same kind. A mixed pair gives null and therefore
            // false, without a log entry.
            result = (descriptor, packResult) switch
            {
                (PlayerSkeltaSkeletonDescriptor player, PlayerSkeltaSkeletonPackResult pack) => BuildPlayer(player, pack),
                (StaticSkeltaSkeletonDescriptor staticSkeleton, StaticSkeltaSkeletonPackResult pack) => BuildStatic(staticSkeleton, pack),
                _ => null,
            };
        }
        catch (Exception error)
        {
            log.Error(descriptor is PlayerSkeltaSkeletonDescriptor ? "Unable to pack player!" : "Unable to create static skelta", error);
        }
        return result is not null;
    }

    private ISkeltaSkeletonBuilderResult BuildPlayer(PlayerSkeltaSkeletonDescriptor descriptor, PlayerSkeltaSkeletonPackResult pack)
    {
        if (!descriptor.IsForUI)
        {
            // The same local functions serve both kinds of figure; only the factory method
            // differs.
            var (front, back) = BuildSides(CreateAnimation);
            return new PlayerSkeltaSkeletonBuilderResult(front, back, descriptor);
        }
        var (frontGraphic, backGraphic) = BuildSides(CreateGraphic);
        return new PlayerSkeltaSkeletonUIBuilderResult(frontGraphic, backGraphic, descriptor);

        (T? Front, T? Back) BuildSides<T>(Func<Skeleton, T> create)
            where T : class =>
            (Build(SkeltaSkeletonType.Front, pack.FrontAsset, create), Build(SkeltaSkeletonType.Back, pack.BackAsset, create));

        // Returns null for a side that wasn't requested. With Front (1), the test for Back (2)
        // finds no common bit, so Back is null in the result.
        T? Build<T>(SkeltaSkeletonType side, SkeletonModel model, Func<Skeleton, T> create)
            where T : class
        {
            if (!descriptor.SkeltaSkeletonType.HasFlag(side))
                return null;
            // Slots are excluded on this figure's skeleton, before its scene object is created.
            var skeleton = new Skeleton(model);
            foreach (var slot in descriptor.ExcludedSlotNames)
                skeleton.Exclude(slot);
            return create(skeleton);
        }
    }

    private ISkeltaSkeletonBuilderResult BuildStatic(StaticSkeltaSkeletonDescriptor descriptor, StaticSkeltaSkeletonPackResult pack)
    {
        // Only the front model is shown, even if the pack also has a back.
        var skeleton = new Skeleton(pack.FrontSkeletonDataAsset);
        if (!descriptor.IsForUI)
            return new StaticSkeltaSkeletonBuilderResult(CreateAnimation(skeleton), descriptor);
        var graphic = CreateGraphic(skeleton);
        // FitInRect has an effect only on a canvas; in the world it is ignored above.
        if (descriptor.FitInRect)
            graphic.SceneObject.AddComponent<SkeletonGraphicFitter>();
        return new StaticSkeltaSkeletonUIBuilderResult(graphic, descriptor);
    }

    private static SkeltaSkeletonAnimationAdapter CreateAnimation(Skeleton skeleton) => new(SkeletonAnimation.Create(skeleton));

    /// <summary>
    /// Graphics take their materials from the configuration, one per blend mode; figures in the
    /// world don't use it.
    /// </summary>
    private SkeltaSkeletonGraphicAdapter CreateGraphic(Skeleton skeleton)
    {
        var graphic = SkeletonGraphic.Create(skeleton);
        graphic.Material = materials.GraphicDefault;
        graphic.AdditiveMaterial = materials.GraphicAdditive;
        graphic.MultiplyMaterial = materials.GraphicMultiply;
        graphic.ScreenMaterial = materials.GraphicScreen;
        return new SkeltaSkeletonGraphicAdapter(graphic);
    }
}
