/*
 * Watches a group of notifiers and turns their results into one call on the main notifier.
 * Successes are collected by resource id, and a single failure ends the group at once. The owner
 * polls IsFinished, reads LoadedResources if it needs them, and then calls Dispose, which reports
 * the result and clears that list.
 */
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>The common result of several loads: if one fails, all do.</summary>
public sealed class MultiLoadNotifier : IDisposable
{
    private readonly IResourceNotifier _notifier;
    private readonly ILogger _log;
    private readonly List<IResourceNotifier> _subNotifiers = [];
    private readonly List<string> _loadedResources = [];
    /// <summary>
    /// Minus one means that nothing was added yet, so an empty group isn't taken for finished: its
    /// count of 0 differs from -1. The first notifier sets it to 1.
    /// </summary>
    private int _taskTotal = -1;

    public MultiLoadNotifier(IResourceNotifier notifier, IEnumerable<(Resource Resource, IResourceNotifier Notifier)> loads, ILogger log)
    {
        (_notifier, _log) = (notifier, log);
        if (notifier.IsDisposed)
        {
            log.Error("Main notifier for MultiLoadNotifier cannot be disposed!");
            IsFailed = true;
            return;
        }
        foreach (var (resource, subNotifier) in loads)
            AddNotifier(resource.LogicalFile.ResourceId, subNotifier);
    }

    public bool IsFailed { get; private set; }

    public bool IsFinished => IsFailed || _taskTotal == _loadedResources.Count;

    public IReadOnlyList<string> LoadedResources => _loadedResources;

    public void AddNotifier(string resourceId, IResourceNotifier notifier)
    {
        // A disposed notifier isn't counted, so the group doesn't wait for it.
        if (notifier.IsDisposed)
            return;
        _log.Trace($"Add notifier: {notifier.Id}");
        _taskTotal = Math.Max(_taskTotal, 0) + 1;
        notifier.OnSuccess(() => _loadedResources.Add(resourceId))
            .OnFail(OnTaskFailed)
            .OnDisposed(RemoveSubNotifier);
        _subNotifiers.Add(notifier);
    }

    /// <summary>Marks the whole load as failed. <see cref="Dispose"/> reports it.</summary>
    public void OnTaskFailed() => IsFailed = true;

    /// <summary>Reports the result.</summary>
    public void Dispose()
    {
        _log.Trace("Dispose is started...");
        // Runs backwards because a disposed notifier is taken out of the list by
        // RemoveSubNotifier.
        for (var i = _subNotifiers.Count - 1; i >= 0; i--)
            _subNotifiers[i].Dispose();
        _loadedResources.Clear();
        if (_notifier.IsDisposed)
        {
            _log.Error("Main notifier of MultiLoadNotifier was disposed until it finished!");
            return;
        }
        if (IsFailed)
            _notifier.Fail();
        else
            _notifier.EmptySuccess();
        _log.Trace("Dispose is completed.");
    }

    private void RemoveSubNotifier(IResourceNotifier notifier) => _subNotifiers.Remove(notifier);
}
