/*
 * Registers one shared coroutine manager and one shared tween manager, then shows the toy theatre
 * view; VisualScene.All finds and creates the scene by reflection.
 */
using System.Globalization;
using Autofac;
using Client.Platform;
using Core.Coroutines;
using Core.Logging;
using Engine.Coroutines;
using Screens.Widgets.Tweens;

namespace Visual.Theatre;

/// <summary>The toy theatre, which replaces videos. The detail is the time of the picture, in seconds.</summary>
public sealed class ToyTheatreScene : VisualScene
{
    /// <summary>
    /// Without a detail the wait is 2 seconds; "0.5" means half a second whatever the machine's
    /// culture, and text that is not a number throws.
    /// </summary>
    public override float PictureTime => Detail is null ? 2f : float.Parse(Detail, CultureInfo.InvariantCulture);

    public override void Register(ContainerBuilder builder)
    {
        builder.Register<ICoroutineManager>(static _ => new VellumCoroutineManager(null, 4, 1000, LogManager.GetLogger<ICoroutineManager>())).SingleInstance();
        builder.RegisterType<TweenManager>().As<ITweenManager>().SingleInstance();
    }

    public override void Open(VisualStage stage) => stage.Manager.ShowView<ToyTheatreViewModel, ToyTheatreModel>();
}
