using Core.Client.Utilities;
using Core.Logging;
using Core.Rx.IoC;
using Engine.Hosting;
using Engine.Skeletons;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Screens.Skeletons;

/// <summary>The data that all figures with the same key share.</summary>
public interface ISkeltaSkeletonPackResult : ISkeltaResult
{
    /// <summary>The resource ids of the assets that it was made from.</summary>
    IReadOnlyCollection<string> Resources { get; }
}

public sealed record PlayerSkeltaSkeletonPackResult(
    IReadOnlyCollection<string> Resources, SkeletonModel FrontAsset, SkeletonModel BackAsset) : ISkeltaSkeletonPackResult;

/// <param name="FrontSkeletonDataAsset">The front, or the only side.</param>
/// <param name="BackSkeletonDataAsset">The back, if there is one.</param>
public sealed record StaticSkeltaSkeletonPackResult(
    IReadOnlyCollection<string> Resources, SkeletonModel FrontSkeletonDataAsset, SkeletonModel? BackSkeletonDataAsset = null) : ISkeltaSkeletonPackResult;

/// <summary>Unpacks the data of figures, which is the expensive part of showing them.</summary>
public interface ISkeltaSkeletonPacker : IService
{
    /// <summary>Loads the asset of a figure and unpacks it. The asset stays referenced.</summary>
    void PackAsync(ISkeltaSkeletonDescriptor descriptor, ISkeltaNotifier notifier);

    /// <summary>Unpacks a figure whose asset is already loaded; throws if it isn't.</summary>
    bool TryPack(ISkeltaSkeletonDescriptor? descriptor, out ISkeltaSkeletonPackResult? result);
}

/// <inheritdoc cref="ISkeltaSkeletonPacker"/>
public sealed class SkeltaSkeletonPacker(IResourcesLocator resources, IRxFacade rxFacade, ILogger log) : ISkeltaSkeletonPacker
{
    /// <summary>The scale of players: 303 units of the drawing are one unit in the world.</summary>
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
        // Resolved now, because a room may change how ids are mapped before the asset is loaded.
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
                        else
                            resources.Free(assetId);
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
                // A notifier that never completes would occupy one of the manager's three parallel tasks forever.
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
