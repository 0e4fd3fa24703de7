/*
 * Wires the start-up and match classes into the Autofac container. Fixed services are registered
 * one by one, whereas init steps, contexts, rooms and room views are searched for in the given
 * assemblies, so a new one needs no line here. The attributes of rooms and views supply the keys
 * by which they are resolved. InitStepsProvider receives the registered steps and hands them out
 * in a fixed order.
 */
using System.Reflection;
using Autofac;
using Client.Hud;
using Core.Reflection;
using Game.Client.DevTools;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Client.Vellum.Fight.Room;
using Game.Common.Definitions;
using Module = Autofac.Module;

namespace Client.App.Composition;

/// <summary>Registers start-up, error handling, and the contexts, rooms and room views, which are found by type and attribute.</summary>
/// <param name="assemblies">The assemblies to search.</param>
public sealed class AppModule(params Assembly[] assemblies) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<AppController>().SingleInstance();
        builder.RegisterType<AppInit>().SingleInstance();
        builder.RegisterType<InitStepsProvider>().As<IInitStepsProvider>().SingleInstance();
        builder.RegisterType<DefinitionsProtoFormatter>().As<IDefinitionsProtoFormatter>().SingleInstance();
        builder.RegisterType<ErrorHandler>().As<IErrorHandler>().SingleInstance();
        builder.RegisterType<GameReset>().As<IGameReset>().SingleInstance();
        // Both services lead to the same instance, whether the class or the interface is
        // requested.
        builder.RegisterType<GamePreloader>().AsSelf().As<IGamePreloader>().SingleInstance();
        // AppController receives the IAppService registrations as one sequence and initializes,
        // pauses and disposes them.
        builder.RegisterType<ScreenWarmup>().As<IAppService>().SingleInstance();
        builder.RegisterType<LobbyWarmup>().As<IAppService>().SingleInstance();
        builder.RegisterType<LobbyCollections>().As<IAppService>().SingleInstance();
        // The steps share the service InitStepBase, which lets InitStepsProvider receive them
        // together.
        builder.RegisterAssemblyTypes(assemblies).AssignableTo<InitStepBase>().As<InitStepBase>().SingleInstance();

        builder.RegisterType<GameController>().SingleInstance();
        builder.RegisterType<GameViewController>().As<IGameViewController>().SingleInstance();
        builder.RegisterType<RoomIdentity>().As<IRoomIdentity>().SingleInstance();
        builder.RegisterType<RoomController>().As<IRoomController>().SingleInstance();
        builder.RegisterType<RoomFactory>().As<IRoomFactory>().SingleInstance();
        builder.RegisterType<RoomViewFactory>().As<IRoomViewFactory>().SingleInstance();
        builder.RegisterType<RoomViewServices>().SingleInstance();
        // Shared by all screens and views. The view of a match disposes its mirrors.
        builder.RegisterType<RxZaridoroFacade>().As<IRxZaridoroFacade>().SingleInstance().ExternallyOwned();
        builder.RegisterType<BattleLayersInstaller>().As<IViewBattleLayerInfo>().SingleInstance();
        builder.RegisterType<DevToolSettings>().As<IDevToolSettings>().SingleInstance();
        builder.RegisterType<BattleViewServices>().ExternallyOwned();
        builder.RegisterType<ContextsManager>().As<IContextsManager>().ExternallyOwned();
        builder.Register<Func<Type, ICommunicationContext>>(static context =>
        {
            // The context passed to the lambda is only valid during this call, but the returned
            // function is used later, so it keeps the lifetime scope instead.
            var scope = context.Resolve<ILifetimeScope>();
            // The contexts are registered under their own classes, so the caller has to pass the
            // class. A type without a registration makes Resolve throw.
            return type => (ICommunicationContext)scope.Resolve(type);
        });
        // Contexts, rooms and views are disposed by their creators: the container would keep every match in memory until the program ends.
        builder.RegisterAssemblyTypes(assemblies).AssignableTo<ICommunicationContext>().ExternallyOwned();
        foreach (var type in assemblies.SelectMany(static assembly => assembly.TypesOf()).Where(static type => !type.IsAbstract))
        {
            if (type.GetCustomAttribute<RoomAttribute>() is { } room)
                builder.RegisterType(type).Keyed<BaseRoom>(room.Code).ExternallyOwned();
            if (type.GetCustomAttribute<RoomViewAttribute>() is not { } view)
                continue;
            var registration = builder.RegisterType(type).ExternallyOwned();
            // A view without game modes is registered under the room alone. With modes it gets one
            // key per pair, so a view for two modes is found under (room, first) and (room,
            // second), but not under the room alone.
            if (view.GameModes.Count == 0)
                registration.Keyed<IRoomView>(view.Room);
            foreach (var mode in view.GameModes)
                registration.Keyed<IRoomView>((view.Room, mode));
        }
    }

    /// <summary>Sorts the steps by name, which decides their order where their dependencies don't.</summary>
    private sealed class InitStepsProvider(IEnumerable<InitStepBase> steps) : IInitStepsProvider
    {
        /// <summary>
        /// Ordinal comparison gives the same order in every culture, and the OrderedDictionary
        /// keeps it. The type is the key, so the same step given twice would throw here.
        /// </summary>
        private readonly OrderedDictionary<Type, InitStepBase> _steps =
            new(steps.OrderBy(static step => step.GetType().Name, StringComparer.Ordinal).Select(static step => KeyValuePair.Create(step.GetType(), step)));

        public IReadOnlyDictionary<Type, InitStepBase> GetSteps() => _steps;
    }
}
