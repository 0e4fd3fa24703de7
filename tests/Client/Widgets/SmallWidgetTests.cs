using System.Reflection;
using Client.Platform;
using Client.Rewards;
using Client.Widgets;
using Core.Client.UI;
using Core.Client.UI.Models.MessageBox;
using Core.Coroutines;
using Core.Rx;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Client.Widgets;
using KrobleView.MockComponents;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Skeletons;

namespace Client.Tests.Widgets;

public sealed class SmallWidgetTests : IModelFactory<MessageBoxButtonModel>
{
    [Fact]
    public void RewardNumbersCountFromTheirStartToTheirEnd()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var number = Add<NumberProgressAnimatableWidget>();
        var label = Add<Label>();
        number.Text = label;
        number.StartValue = Add<StuffPropertyInt>();
        number.EndValue = Add<StuffPropertyInt>();
        number.StartValue.SetValue(100);
        number.EndValue.SetValue(250);
        foreach (var (progress, text) in new[] { (0, "100"), (33, "149"), (100, "250"), (170, "250") })
        {
            number.Progress = progress;
            host.Step(0.02f);
            Assert.Equal(text, label.Text);
        }
    }

    [Fact]
    public void MatchViewsControlWidgetsThroughWrappers()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var label = Add<Label>();
        var image = Add<Image>();
        var world = Add<WorldText>();
        var text = Add<TextLabelWrapper>();
        var picture = Add<UiImageWrapper>();
        var color = Add<GraphicColorChangerWrapper>();
        text.TextField = label;
        picture.Image = image;
        color.Changer = Add<GraphicColorChanger>();
        color.Changer.TargetGraphic = image;
        color.Changer.NamedColors = "Die:#FF0000";
        ITextComponent name = world.SceneObject.AddComponent<TextLabelAdapter>();
        text.Text = "Nappo";
        text.FontSize = 20f;
        text.TextColor = Color.Black;
        picture.Sprite = Sprite.White;
        color.CurrentColorName = "Die";
        name.Text = "Base";
        name.Color = Color.Black;
        Assert.Equal(("Nappo", 20f, Color.Black), (label.Text, label.FontSize, label.Color));
        Assert.Equal((Sprite.White, new Color(1f, 0f, 0f)), (image.Sprite, image.Color));
        Assert.Equal(("Base", Color.Black), (world.Text, world.Color));
    }

    [Fact]
    public void BackButtonClosesAMessageBoxOnce()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var routines = new CoroutineManagerBase(1, 1, NullLogger.Instance);
        using var buttons = new NativeButtonsHandler(routines);
        buttons.Initialize();
        var (model, count) = (new MessageBoxModel(new ModelCollection<MessageBoxButtonModel>(this), NullLogger.Instance), 0);
        model.Initialize();
        model.WithNativeClose(buttons, () => count++);
        for (var i = 0; i < 2; i++)
        {
            InputDevices.Press(Key.Escape);
            host.Step(0.02f);
            routines.Update(0.02f);
            InputDevices.Release(Key.Escape);
            host.Step(0.02f);
            routines.Update(0.02f);
        }
        Assert.Equal((false, 1), (model.IsInitialized, count));
    }

    /// <summary>A screen may close before its stickers are loaded.</summary>
    [Fact]
    public void StickersThatAreStillLoadingAreReleasedOnce()
    {
        var figures = DispatchProxy.Create<ISkeltaSkeletonManager, LoadingFigures>();
        var sticker = new StickerBubble(figures, new CoroutineManagerBase(1, 1, NullLogger.Instance), NullLogger.Instance);
        sticker.Load(RxExtensions.CreateCompositeDisposable(), static _ => { });
        sticker.Dispose();
        sticker.Dispose();
        Assert.Equal(1, ((LoadingFigures)figures).Released);
    }

    MessageBoxButtonModel IModelFactory<MessageBoxButtonModel>.Create() => throw new NotSupportedException();

    private static T Add<T>()
        where T : Component => Canvas.Create("Interface").SceneObject.AddChild("Part").AddComponent<T>();

    /// <summary>Loads figures forever.</summary>
    public class LoadingFigures : DispatchProxy
    {
        public int Released { get; private set; }

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            if (targetMethod!.Name == nameof(ISkeltaSkeletonManager.Release))
                Released++;
            return targetMethod.ReturnType == typeof(ISkeltaNotifier) ? new SkeltaNotifier(NullLogger.Instance) : null;
        }
    }
}
