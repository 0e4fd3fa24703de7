using Autofac;
using Client.Features;
using Client.Widgets.Paths;
using Client.Widgets.Scoring;
using Core.Client.Vellum;
using Engine.Ui;
using Engine.Views;
using Screens.Widgets.Flights;

namespace Client.Widgets;

/// <summary>Registers the sequences that show the player's gains, the displayed resources, and the paths of controls for lessons.</summary>
public sealed class WidgetsModule : Module
{
    /// <summary>The layer in which icons fly, above the bar with the counters.</summary>
    public const string Layer = "Flights";

    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(static context =>
        {
            var view = context.Resolve<ViewLibrary>().Instantiate("FlyOuts", context.Resolve<Canvas>().Transform.Find(Layer));
            context.Resolve<TankoInjector>().Inject(view);
            view.SetActive(true);
            return view.GetComponent<ScoringConfig>()!;
        }).SingleInstance().ExternallyOwned();
        // The order matters, since the second one uses the first.
        builder.RegisterType<ScoringManager>().As<IScoringManager>().As<IProfileFeature>().SingleInstance();
        builder.RegisterType<VisualUserProfile>().As<IVisualUserProfile>().As<IProfileFeature>().SingleInstance();
        builder.RegisterType<UIPathNodeSystem>().As<IUIPathNodeSystem>().SingleInstance();
        builder.RegisterType<SpawnerRandomInCircle>().ExternallyOwned();
        builder.RegisterType<ScoringSequenceFlyingPoints>().ExternallyOwned();
        builder.RegisterType<Factory>().As<ISpawnerFactory>().As<IScoringSequenceFactory>();
    }

    private sealed class Factory(ILifetimeScope container) : ISpawnerFactory, IScoringSequenceFactory
    {
        T ISpawnerFactory.Create<T>(params object?[] parameters) => Create<T>(parameters);

        T IScoringSequenceFactory.Create<T>(params object?[] parameters) => Create<T>(parameters);

        private T Create<T>(object?[] parameters)
            where T : notnull => container.Resolve<T>(parameters.Select(static (value, index) => new PositionalParameter(index, value)));
    }
}
