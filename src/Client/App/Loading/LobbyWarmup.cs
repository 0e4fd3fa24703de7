using System.Diagnostics;
using Autofac;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Engine.Properties;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>
/// Prepares the models and view-models of the lobby's screens, so that each opens as quickly the first time as later. Reflection takes longer
/// than opening a screen: it runs on another thread while the player looks at the lobby. Then each type is created once, a few per frame.
/// </summary>
public sealed class LobbyWarmup(
    ICoroutineManager coroutineManager, ILifetimeScope container, IEnumerable<ViewSettings> screens, IRoomController roomController, IGamePreloader preloader)
    : IAppService
{
    // Short enough not to be noticed.
    private static readonly TimeSpan FrameBudget = TimeSpan.FromMilliseconds(3);

    private volatile bool _isDisposed;

    // Errors and restarts kill all coroutines.
    public void Initialize() => coroutineManager.RunCoroutine(Warmup(), onKill: Initialize);

    public void Dispose() => _isDisposed = true;

    /// <summary>Returns the models and view-models that the classes are composed of, each after its own parts.</summary>
    internal static IEnumerable<Type> FindModelTypes(IEnumerable<Type> screens)
    {
        var visited = new HashSet<Type>();
        return screens.SelectMany(Find);

        IEnumerable<Type> Find(Type type) => !IsModelType(type) || !visited.Add(type)
            ? []
            : type.GenericTypeArguments
                .Concat(type.GetConstructors()
                    .SelectMany(static constructor => constructor.GetParameters(), static (_, parameter) => parameter.ParameterType))
                .SelectMany(Find).Append(type);
    }

    private static bool IsModelType(Type type) => !type.IsAbstract && (type.IsAssignableTo<IModel>() || type.IsAssignableTo<IViewModel>()
        || (type.IsGenericType
            && (type.GetGenericTypeDefinition() == typeof(ModelCollection<>) || type.GetGenericTypeDefinition() == typeof(ViewModelCollection<,>))));

    private IEnumerator<YieldData> Warmup()
    {
        do
            yield return 0f;
        while (!IsInLobby());
        // Matches have other screens, which are prepared behind their loading screen.
        var modelTypes = FindModelTypes(ScreenWarmup.FindFirst(screens, roomController.Room).Select(static screen => screen.ViewModel)).ToArray();
        var preparation = Task.Run(() => PrepareTypes(modelTypes));
        while (!preparation.IsCompleted)
            yield return 0f;
        var frame = Stopwatch.StartNew();
        foreach (var modelType in modelTypes)
        {
            // An instance does nothing until it is initialized, so it can be dropped.
            container.ResolveOptional(modelType);
            if (frame.Elapsed < FrameBudget)
                continue;
            do
                yield return 0f;
            while (!IsInLobby() || !SpareTime.IsNow);
            frame.Restart();
        }
    }

    /// <summary>Makes the container compile the constructor calls, as it does on the first query, and caches the bindable properties.</summary>
    private void PrepareTypes(Type[] modelTypes)
    {
        foreach (var modelType in modelTypes)
        {
            if (_isDisposed)
                return;
            container.IsRegistered(modelType);
            if (modelType.IsAssignableTo<IViewModel>())
                MemberTable.Of(modelType).FindProperties();
        }
    }

    private bool IsInLobby() => roomController.Room is { Type: RoomTypeCode.Meta } && !preloader.IsVisible;
}
