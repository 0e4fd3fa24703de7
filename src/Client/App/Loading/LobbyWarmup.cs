using Autofac;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>
/// Finding out what a screen is made of takes longer than opening it, and is needed once. While the player looks at the lobby, one piece is
/// found out in each frame, so that the first look into the shop is as quick as the second.
/// </summary>
public sealed class LobbyWarmup(
    ICoroutineManager coroutineManager, ILifetimeScope container, IEnumerable<ViewSettings> screens, IRoomController roomController, IGamePreloader preloader)
    : IAppService
{
    public void Initialize() => coroutineManager.RunCoroutine(Warmup());

    public void Dispose()
    {
    }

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
        var lobby = roomController.Room!.GetType().Assembly;
        foreach (var part in FindParts(screens.Select(static screen => screen.ViewModel).Where(type => type.Assembly == lobby)))
        {
            while (!IsInLobby())
                yield return 0f;
            // It does nothing until somebody initializes it.
            container.ResolveOptional(part);
            yield return 0f;
        }
    }

    private bool IsInLobby() => roomController.Room is { Type: RoomTypeCode.Meta } && !preloader.IsVisible;
}
