using System.Diagnostics;
using Autofac;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Engine.Properties;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>
/// Finding out what a screen is made of takes longer than opening it, and is needed once. While the player looks at the lobby, another thread
/// finds it out, and then some pieces are made in each frame, so that the first look into the shop is as quick as the second.
/// </summary>
public sealed class LobbyWarmup(
    ICoroutineManager coroutineManager, ILifetimeScope container, IEnumerable<ViewSettings> screens, IRoomController roomController, IGamePreloader preloader)
    : IAppService
{
    // Nobody notices it.
    private static readonly TimeSpan LittleOfAFrame = TimeSpan.FromMilliseconds(3);

    private volatile bool _isOver;

    public void Initialize() => coroutineManager.RunCoroutine(Warmup());

    public void Dispose() => _isOver = true;

    /// <summary>The parts of a class come before it.</summary>
    internal static IEnumerable<Type> FindParts(IEnumerable<Type> screens)
    {
        var found = new HashSet<Type>();
        return screens.SelectMany(Find);

        IEnumerable<Type> Find(Type type) => !IsPart(type) || !found.Add(type)
            ? []
            : type.GenericTypeArguments.Concat(type.GetConstructors().SelectMany(static constructor => constructor.GetParameters(), static (_, parameter) => parameter.ParameterType))
                .SelectMany(Find).Append(type);
    }

    private static bool IsPart(Type type) => !type.IsAbstract && (type.IsAssignableTo<IModel>() || type.IsAssignableTo<IViewModel>()
        || (type.IsGenericType && (type.GetGenericTypeDefinition() == typeof(ModelCollection<>) || type.GetGenericTypeDefinition() == typeof(ViewModelCollection<,>))));

    private IEnumerator<YieldData> Warmup()
    {
        while (!IsInLobby())
            yield return 0f;
        // Matches have others, and get them ready behind their loading picture.
        var parts = FindParts(ScreenWarmup.FindFirst(screens, roomController.Room).Select(static screen => screen.ViewModel)).ToArray();
        var finding = Task.Run(() => FindOut(parts));
        while (!finding.IsCompleted)
            yield return 0f;
        var frame = Stopwatch.StartNew();
        foreach (var part in parts)
        {
            // It does nothing until somebody initializes it.
            container.ResolveOptional(part);
            if (frame.Elapsed < LittleOfAFrame)
                continue;
            do
                yield return 0f;
            while (!IsInLobby() || !SpareTime.IsNow);
            frame.Restart();
        }
    }

    /// <summary>The container compiles what calls their constructors as soon as it is asked for them. Views ask for their properties by name.</summary>
    private void FindOut(Type[] parts)
    {
        foreach (var part in parts)
        {
            if (_isOver)
                return;
            container.IsRegistered(part);
            if (part.IsAssignableTo<IViewModel>())
                MemberTable.Of(part).FindProperties();
        }
    }

    private bool IsInLobby() => roomController.Room is { Type: RoomTypeCode.Meta } && !preloader.IsVisible;
}
