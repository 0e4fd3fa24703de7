/*
 * Registers the event mapper, the sound loader and the sound manager as singletons. The mapper and
 * the loader also enter the static registry as services, but only on activation, that is, when
 * something first resolves them, not when the module is loaded.
 */
using Autofac;
using Core.Client.Utilities;
using Core.Client.Vellum.SoundSystem;

namespace Screens.Composition;

/// <summary>Registers the sound services. They need the resource system, preferences, coroutines and a logger.</summary>
public sealed class SoundModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        SoundAssets.AddReaders();
        builder.RegisterType<AURELSoundEventMapper>().As<ISoundEventMapper>().SingleInstance()
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance));
        builder.RegisterType<AURELSoundLoader>().As<ISoundLoader>().SingleInstance()
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance));
        builder.RegisterType<SoundManager>().As<ISoundManager>().SingleInstance();
    }
}
