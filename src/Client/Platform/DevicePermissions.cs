/*
 * Decides when to ask the user for operating system permissions, and makes the requests one at a
 * time. For each type, a processor reads the state and sends the request, while a trigger judges
 * whether this is the moment to ask. The manager's Validate coroutine brings both together: it
 * passes over granted permissions, consults the triggers for the others and waits for each answer
 * before the next request. Its other methods also initialize the manager on demand, so callers
 * need no fixed order, and a disposed manager is set up again by the next call.
 */
using Client.Profile;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Platform;

/// <summary>Permissions that some operating systems grant only with the user's consent.</summary>
public enum DevicePermissionType
{
    None = 0,
    Notifications = 1,
    AppTrackingTransparency = 2,
}

/// <param name="IsNotDetermined">Whether the user hasn't answered yet.</param>
public readonly record struct PermissionState(DevicePermissionType Type, bool IsGranted, bool IsNotDetermined);

/// <summary>Requests one permission from the operating system. Each request gets one reply, on the main thread.</summary>
public interface IDevicePermissionProcessor
{
    DevicePermissionType Type { get; }

    void Run(IObserver<PermissionState> observer);

    PermissionState GetState();
}

/// <summary>For permissions that the operating system grants to every program.</summary>
public sealed class GrantedPermissionProcessor(DevicePermissionType type) : IDevicePermissionProcessor
{
    public DevicePermissionType Type => type;

    /// <summary>
    /// Replies before it returns, so the observer must already be listening when it is passed in.
    /// </summary>
    public void Run(IObserver<PermissionState> observer) => observer.OnNext(GetState());

    public PermissionState GetState() => new(type, IsGranted: true, IsNotDetermined: false);
}

/// <summary>Decides when to ask the user for a permission.</summary>
public interface IDevicePermissionTrigger
{
    DevicePermissionType Type { get; }

    /// <summary>Returns false if the user should be asked now.</summary>
    bool Validate(PermissionState currentPermissionState);
}

/// <summary>Asks players when they have earned some reputation, and again after considerable progress.</summary>
public sealed class DevicePermissionTriggerNotifications(IUserProfileController profile, ILocalPlayerPrefs preferences) : IDevicePermissionTrigger
{
    private const int MinReputation = 120;
    private const int Step = 150;
    private const string AgreedKey = "DevicePermissionTriggerNotificationAgreed";
    /// <summary>
    /// Holds the reputation at which the user was last asked.
    /// </summary>
    private const string ReputationKey = "DevicePermissionTriggerNotificationReputation";

    public DevicePermissionType Type => DevicePermissionType.Notifications;

    /// <summary>
    /// Returning false also stores the current reputation, so a second call with the same
    /// reputation returns true. Call it only when a request will follow.
    /// </summary>
    public bool Validate(PermissionState currentPermissionState)
    {
        if (preferences.GetBool(AgreedKey)
            || !profile.Resources.TryGetValue(ResourceType.TotalReputation, out var reputation)
            || reputation < MinReputation)
        {
            return true;
        }
        // A stored value below the minimum counts as never asked. After a request at 120, a
        // reputation of 269 is still too low (149 more), and 270 asks again.
        var last = preferences.GetInt(ReputationKey);
        if (last >= MinReputation && reputation - last < Step)
            return true;
        preferences.SetInt(ReputationKey, reputation);
        return false;
    }
}

public sealed class DevicePermissionTriggerAppTrackingTransparency : IDevicePermissionTrigger
{
    public DevicePermissionType Type => DevicePermissionType.AppTrackingTransparency;

    /// <summary>
    /// Asks only while there is no answer yet, so a refusal is never questioned again.
    /// </summary>
    public bool Validate(PermissionState currentPermissionState) => !currentPermissionState.IsNotDetermined;
}

public interface IDevicePermissionsManager : IDisposable
{
    void Initialize();

    void RequestPermission(DevicePermissionType type, IObserver<PermissionState> observer);

    bool HasPermission(DevicePermissionType type, out PermissionState state);

    bool HasPermission(DevicePermissionType type);

    /// <summary>Requests the permissions that should be asked for now, one after another. Without arguments, all types are checked.</summary>
    IEnumerator<YieldData> Validate(params DevicePermissionType[] types);
}

public sealed class DevicePermissionsManager(
    IEnumerable<IDevicePermissionProcessor> processors, Func<IEnumerable<IDevicePermissionTrigger>> createTriggers, ILogger log)
    : IDevicePermissionsManager
{
    /// <summary>
    /// Two processors of the same type make the constructor throw, because the types are the keys.
    /// </summary>
    private readonly Dictionary<DevicePermissionType, IDevicePermissionProcessor> _processors =
        processors.ToDictionary(static processor => processor.Type);

    /// <summary>
    /// Null means not initialized. Otherwise it owns the subjects that Validate creates.
    /// </summary>
    private ICompositeDisposable? _compositeDisposable;
    private IDevicePermissionTrigger[] _triggers = [];

    public void Initialize()
    {
        if (_compositeDisposable is not null)
            return;
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        // Sorting by enum value fixes the order of the requests: notifications come before
        // tracking.
        _triggers = [.. createTriggers().OrderBy(static trigger => trigger.Type)];
    }

    public void RequestPermission(DevicePermissionType type, IObserver<PermissionState> observer)
    {
        Initialize();
        if (_processors.TryGetValue(type, out var processor))
        {
            processor.Run(observer);
            return;
        }
        log.Error($"Device permission processor of type \"{type}\" was not found!");
        // The observer still gets a reply, since Validate would otherwise wait forever for a type
        // without a processor.
        observer.OnNext(new PermissionState(type, IsGranted: false, IsNotDetermined: true));
    }

    public bool HasPermission(DevicePermissionType type, out PermissionState state)
    {
        Initialize();
        state = _processors.TryGetValue(type, out var processor)
            ? processor.GetState()
            : new PermissionState(type, IsGranted: false, IsNotDetermined: true);
        return state.IsGranted;
    }

    public bool HasPermission(DevicePermissionType type) => HasPermission(type, out _);

    /// <summary>
    /// As an iterator, it does nothing until the coroutine takes its first step.
    /// </summary>
    public IEnumerator<YieldData> Validate(params DevicePermissionType[] types)
    {
        Initialize();
        var wanted = _triggers.Where(trigger => types.Length == 0 || types.Contains(trigger.Type));
        // The array makes all triggers decide before the first request, so what they store is kept
        // even if an earlier request fails. HasPermission comes first, which spares the triggers
        // of granted permissions.
        foreach (var trigger in wanted.Where(trigger => !HasPermission(trigger.Type, out var state) && !trigger.Validate(state)).ToArray())
        {
            var (isAnswered, hasFailed) = (false, false);
            var answer = RxExtensions.CreateSubject<PermissionState>().AddTo(_compositeDisposable!);
            // Subscribes before the request, because a processor may reply immediately and that
            // answer would be missed.
            answer.Subscribe(
                state =>
                {
                    log.Info($"Permission: {state.Type} Granted: {state.IsGranted}");
                    isAnswered = true;
                },
                error =>
                {
                    log.Error("Permission validation is failed!", error);
                    isAnswered = hasFailed = true;
                });
            RequestPermission(trigger.Type, answer);
            while (!isAnswered)
                yield return 0f;
            // An error ends the whole run without the remaining requests. A refusal is an ordinary
            // answer, and the loop goes on.
            if (hasFailed)
                yield break;
        }
        log.Info("Permission validation is succeed!");
    }

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        // Resetting the field lets Initialize run again and create new triggers.
        _compositeDisposable = null;
        _triggers = [];
    }
}
