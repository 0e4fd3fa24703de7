/*
 * Ends perk results that last for a time. TrackPerk gets a tracker for the result from
 * PerkLiveTimeTrackerProvider, and each Tick of the tracking system asks the trackers whether they
 * are finished. A finished result goes into the queue of ServerPerksReleaseSystem, whose own Tick
 * passes it through PerkReleaseProcessorFacade to the processor for its component type. Tracker
 * types and release processors must be registered before results of their type arrive, otherwise
 * an error is logged and the result is not tracked or not undone.
 */
using Game.Common.Fight.PerkSystem;

namespace Game.Server.Fight.PerkSystem;

/// <summary>The result of a component, which has to be undone when its time is over.</summary>
public interface IPerkComponentResult
{
    /// <summary>
    /// The key for both lookups: it selects the tracker type and later the release processor.
    /// </summary>
    PerkComponentTypes ComponentType { get; }
}

/// <summary>Tells when the time of a result is over. Trackers are pooled.</summary>
public interface IPerkLiveTimeTracker : IGameNode
{
    /// <summary>
    /// Must equal the type under which the tracker was registered, or the provider rejects the
    /// tracker.
    /// </summary>
    PerkComponentTypes ComponentType { get; }

    /// <summary>
    /// Nullable because the factory creates the tracker first and the provider fills in this
    /// property and ComponentResult afterwards.
    /// </summary>
    IPlayerPerkEntity? PerkEntity { get; set; }

    IPerkComponentResult? ComponentResult { get; set; }

    bool IsLiveTimeFinished();
}

/// <summary>Undoes one type of result.</summary>
public interface IPerkReleaseProcessor
{
    PerkComponentTypes ComponentType { get; }

    void ReleasePerk(int perkOwnerId, IPerkComponentResult perkComponentResult);
}

public sealed class PerkLiveTimeTrackerProvider(IGameNodeFactory gameNodeFactory)
{
    private readonly Dictionary<PerkComponentTypes, Type> _trackerTypes = [];

    private static ILogger Log => field ??= LogManager.GetLogger<PerkLiveTimeTrackerProvider>();

    public PerkLiveTimeTrackerProvider RegisterLiveTimeTrackerType<TTracker>(PerkComponentTypes componentType)
        where TTracker : class, IPerkLiveTimeTracker
    {
        // Registering the same component type again replaces the earlier tracker type.
        _trackerTypes[componentType] = typeof(TTracker);
        return this;
    }

    /// <summary>
    /// Returns null when no tracker type is registered or when the registered one declares another
    /// component type. TrackPerk then adds nothing to its list.
    /// </summary>
    public IPerkLiveTimeTracker? GetLiveTimeTrackerForComponentResult(IPlayerPerkEntity perkEntity, IPerkComponentResult perkComponentResult)
    {
        ArgumentNullException.ThrowIfNull(perkComponentResult);
        var componentType = perkComponentResult.ComponentType;
        if (!_trackerTypes.TryGetValue(componentType, out var trackerType))
        {
            Log.Error($"There no live time tracker for perk component {componentType}");
            return null;
        }
        var tracker = (IPerkLiveTimeTracker)gameNodeFactory.Create(trackerType, null)!;
        // ComponentType is an instance property, so a wrong registration can be noticed only once
        // a tracker exists. The rejected tracker goes back to the factory.
        if (tracker.ComponentType != componentType)
        {
            Log.Error($"Perk live time tracker was register for type {componentType} but in code declared as {tracker.ComponentType}");
            gameNodeFactory.Release(tracker);
            return null;
        }
        tracker.PerkEntity = perkEntity;
        tracker.ComponentResult = perkComponentResult;
        return tracker;
    }
}

public sealed class PerkReleaseProcessorFacade
{
    private readonly Dictionary<PerkComponentTypes, IPerkReleaseProcessor> _processors = [];

    private static ILogger Log => field ??= LogManager.GetLogger<PerkReleaseProcessorFacade>();

    public PerkReleaseProcessorFacade RegisterPerkProcessor(IPerkReleaseProcessor processor)
    {
        ArgumentNullException.ThrowIfNull(processor);
        // A second processor for the same component type replaces the first.
        _processors[processor.ComponentType] = processor;
        return this;
    }

    public void ReleasePerk(int perkOwnerId, IPerkComponentResult perkComponentResult)
    {
        ArgumentNullException.ThrowIfNull(perkComponentResult);
        if (_processors.TryGetValue(perkComponentResult.ComponentType, out var processor))
            processor.ReleasePerk(perkOwnerId, perkComponentResult);
        else
            Log.Error($"There no release processor for perk component {perkComponentResult.ComponentType}");
    }
}

/// <summary>Tracks results until their time is over.</summary>
public sealed class ServerPerksLiveTimeTrackingSystem(
    IGameNodeFactory gameNodeFactory, PerkLiveTimeTrackerProvider trackers, ServerPerksReleaseSystem releaseSystem) : ITickable
{
    /// <summary>
    /// The owner's id is stored beside the tracker because the tracker doesn't hold it and the
    /// release needs it.
    /// </summary>
    private readonly List<(int PerkOwnerId, IPerkLiveTimeTracker Tracker)> _tracked = [];

    public void TrackPerk(int perkOwnerId, IPlayerPerkEntity perkEntity, IPerkComponentResult perkComponentResult)
    {
        if (trackers.GetLiveTimeTrackerForComponentResult(perkEntity, perkComponentResult) is { } tracker)
            _tracked.Add((perkOwnerId, tracker));
    }

    public void Tick()
    {
        // Runs backwards so that RemoveAt doesn't shift entries still to be visited. With three
        // entries, removing index 1 moves the last one to index 1, but that one was already
        // checked.
        for (var i = _tracked.Count - 1; i >= 0; i--)
        {
            var (perkOwnerId, tracker) = _tracked[i];
            if (!tracker.IsLiveTimeFinished())
                continue;
            _tracked.RemoveAt(i);
            // The result must be read before the tracker is released, because a pooled tracker may
            // be reused for another result.
            releaseSystem.ReleasePerkComponentResult(perkOwnerId, tracker.ComponentResult!);
            gameNodeFactory.Release(tracker);
        }
    }
}

/// <summary>Undoes the results whose time is over.</summary>
public sealed class ServerPerksReleaseSystem(PerkReleaseProcessorFacade processors) : ITickable
{
    /// <summary>
    /// Separates noticing the end from undoing it: results wait here until this system's own Tick.
    /// </summary>
    private readonly Queue<(int PerkOwnerId, IPerkComponentResult Result)> _finished = [];

    public void ReleasePerkComponentResult(int perkOwnerId, IPerkComponentResult perkComponentResult) =>
        _finished.Enqueue((perkOwnerId, perkComponentResult));

    public void Tick()
    {
        // Empties the queue in order of arrival, including results that a processor adds while the
        // loop runs.
        while (_finished.TryDequeue(out var finished))
            processors.ReleasePerk(finished.PerkOwnerId, finished.Result);
    }
}
