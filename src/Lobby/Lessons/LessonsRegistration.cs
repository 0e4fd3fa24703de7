/*
 * Registers the classes behind the lobby tutorial with Autofac. The services are shared single
 * instances behind interfaces, apart from the watchdog, while conditions and actions are found by
 * a scan of the assembly.
 */
using Autofac;
using Client.App.Composition;

namespace Lobby.Lessons;

internal static class LessonsRegistration
{
    public static void RegisterLessons(this ContainerBuilder builder)
    {
        builder.RegisterType<MetaTutorialManager>().As<IMetaTutorialManager>().SingleInstance().AsResettable();
        builder.RegisterType<MetaTutorialManagerHardCodeBuilder>().As<IMetaTutorialScenarioBuilder>().SingleInstance();
        builder.RegisterType<MetaTutorialScenarioSaver>().As<IMetaTutorialScenarioSaver>().SingleInstance();
        builder.RegisterType<MetaTutorialUIElementProvider>().As<IMetaTutorialUIElementProvider>().SingleInstance();
        builder.RegisterType<MetaTutorialUIPathProvider>().As<IMetaTutorialUIPathProvider>().SingleInstance();
        // Must stay a single instance: it remembers the event system that it has disabled, so the
        // watchdog could not enable what the manager disabled through another one.
        builder.RegisterType<MetaTutorialInputController>().As<IMetaTutorialInputController>().SingleInstance();
        builder.RegisterType<MetaTutorialScenarioFactory>().As<IMetaTutorialScenarioFactory>().SingleInstance();
        builder.RegisterType<MetaTutorialStepFactory>().As<IMetaTutorialStepFactory>().SingleInstance();
        builder.RegisterType<MetaTutorialStepConditionFactory>().As<IMetaTutorialStepConditionFactory>().SingleInstance();
        builder.RegisterType<MetaTutorialStepActionFactory>().As<IMetaTutorialStepActionFactory>().SingleInstance();
        builder.RegisterType<LessonWatchdog>().SingleInstance();
        // A new condition or action needs no line here. Each request creates a new object, and the
        // container doesn't dispose it.
        builder.RegisterAssemblyTypes(typeof(LessonsRegistration).Assembly)
            .Where(static type => type.IsAssignableTo<IMetaTutorialStepCondition>() || type.IsAssignableTo<IMetaTutorialStepAction>()).ExternallyOwned();
    }
}
