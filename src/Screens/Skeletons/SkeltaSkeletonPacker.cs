using Core.Client.Utilities;
using Core.Logging;
using Core.Rx.IoC;
using Engine.Hosting;
using Engine.Skeletons;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Screens.Skeletons;

/// <summary>What all figures of one key share.</summary>
public interface ISkeltaSkeletonPackResult : ISkeltaResult
{
    /// <summary>The assets that it was made of, as the resource manager knows them.</summary>
    IReadOnlyCollection<string> Resources { get; }
}

public sealed record PlayerSkeltaSkeletonPackResult(
    IReadOnlyCollection<string> Resources, SkeletonModel FrontAsset, SkeletonModel BackAsset) : ISkeltaSkeletonPackResult;

/// <param name="Resources">The assets that it was made of.</param>
/// <param name="FrontSkeletonDataAsset">Or its only side.</param>
/// <param name="BackSkeletonDataAsset">Its other side, if it has one.</param>
public sealed record StaticSkeltaSkeletonPackResult(
    IReadOnlyCollection<string> Resources, SkeletonModel FrontSkeletonDataAsset, SkeletonModel? BackSkeletonDataAsset = null) : ISkeltaSkeletonPackResult;

/// <summary>Unpacks figures, which is the costly part of showing them.</summary>
public interface ISkeltaSkeletonPacker : IService
{
    /// <summary>Loads the figure first, and holds it.</summary>
    void PackAsync(ISkeltaSkeletonDescriptor descriptor, ISkeltaNotifier notifier);

    /// <summary>Takes a figure that somebody has loaded; it fails for others.</summary>
    bool TryPack(ISkeltaSkeletonDescriptor? descriptor, out ISkeltaSkeletonPackResult? result);
}

/// <inheritdoc cref="ISkeltaSkeletonPacker"/>
public sealed class SkeltaSkeletonPacker(IResourcesLocator resources, IRxFacade rxFacade, ILogger log) : ISkeltaSkeletonPacker
{
    /// <summary>A player of 303 units is one unit high.</summary>
    public const float SkeltaScale = 0.0033f;

    private readonly ICompositeDisposable _compositeDisposable = rxFacade.CreateCompositeDisposable();
    private int _resets;

    public void PackAsync(ISkeltaSkeletonDescriptor descriptor, ISkeltaNotifier notifier)
    {
        var isPlayer = descriptor is PlayerSkeltaSkeletonDescriptor;
        if (!isPlayer && descriptor is not StaticSkeltaSkeletonDescriptor)
        {
            log.Error($"Unknown kind of skelta: {descriptor.GetType().Name}");
            notifier.Fail();
            return;
        }
        log.Trace($"Begin {(isPlayer ? "preload player resource" : "pack static skelta")} by id: {descriptor.ResourceId}");
        // A room may lead to other assets by the time that this one is there.
        var assetId = resources.ConvertResourceId(descriptor.ResourceId);
        resources.Request<SkeltaModelInformer>(descriptor.ResourceId, _compositeDisposable)
            .OnProgressChange(notifier.ProgressChanged)
            .OnFail(notifier.Fail)
            .OnSuccess(model =>
            {
                log.Trace($"End preload {(isPlayer ? "player" : "static")} resource by id: {descriptor.ResourceId}");
                var reading = descriptor.IsForUI ? model.ReadLargeAsync() : Task.CompletedTask;
                if (reading.IsCompleted)
                {
                    Finish(model);
                    return;
                }
                var resets = _resets;
                reading.ContinueWith(
                    _ => MainThread.Post(() =>
                    {
                        if (resets == _resets)
                            Finish(model);
                    }),
                    TaskScheduler.Default);
            })
            .Start();

        void Finish(SkeltaModelInformer model)
        {
            ISkeltaSkeletonPackResult result;
            try
            {
                result = Pack(descriptor, model, assetId);
            }
            catch (Exception error)
            {
                // One that never ends would keep its place, and three stop all figures.
                log.Error($"Unable to pack skelta: {descriptor.ResourceId}", error);
                resources.Free(descriptor.ResourceId);
                notifier.Fail();
                return;
            }
            log.Trace(isPlayer ? "End pack player skelta" : $"End pack static skelta by id: {descriptor.ResourceId}");
            notifier.Success(result);
        }
    }

    public bool TryPack(ISkeltaSkeletonDescriptor? descriptor, out ISkeltaSkeletonPackResult? result)
    {
        result = descriptor is PlayerSkeltaSkeletonDescriptor or StaticSkeltaSkeletonDescriptor
            && resources.Get<SkeltaModelInformer>(descriptor.ResourceId) is { } model
                ? Pack(descriptor, model, resources.ConvertResourceId(descriptor.ResourceId))
                : null;
        return result is not null;
    }

    public void Reset()
    {
        _resets++;
        _compositeDisposable.Clear();
    }

    public void Dispose() => Reset();

    private static ISkeltaSkeletonPackResult Pack(ISkeltaSkeletonDescriptor descriptor, SkeltaModelInformer model, string assetId)
    {
        if (descriptor.IsForUI)
            model = model.Large;
        var player = descriptor as PlayerSkeltaSkeletonDescriptor;
        var scale = (descriptor as StaticSkeltaSkeletonDescriptor)?.Scale ?? SkeltaScale;
        var front = model.Unpack(isBack: false, scale);
        if (player is null)
            return new StaticSkeltaSkeletonPackResult([assetId], front, model.JsonBack is null ? null : model.Unpack(isBack: true, scale));
        if (model.JsonBack is null)
            throw new InvalidOperationException($"Cannon find skin {player.SkinName} in player back asset");
        return new PlayerSkeltaSkeletonPackResult([assetId], front, model.Unpack(isBack: true, SkeltaScale));
    }
}
