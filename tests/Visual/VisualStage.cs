using Autofac;
using Client.App;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Engine.Graphics;
using Engine.Ui;
using Engine.Views;
using Lobby.App;

namespace Visual;

/// <summary>An empty interface with everything that screens need.</summary>
public sealed class VisualStage : IDisposable
{
    private readonly ScreenStage _stage;

    /// <param name="register">Registers the dependencies of the screens.</param>
    /// <param name="views">The views; by default those next to the program.</param>
    /// <param name="texts">The localized texts for view-models. Without them, keys are shown.</param>
    public VisualStage(Action<ContainerBuilder>? register = null, ViewLibrary? views = null, ILocalizer? texts = null)
    {
        var rxFacade = new RxFacade();
        RxExtensions.Initialize(rxFacade);
        ViewTypes.Add(typeof(GameClient).Assembly);
        ViewTypes.Add(typeof(MetaRoom).Assembly);
        ViewTypes.Add(typeof(VisualStage).Assembly);
        if (SpriteLibrary.IsEmpty && Sources.Find() is { } sources)
            SpriteLibrary.Add(sources.Names);
        Views = views ?? ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views"));
        _stage = new ScreenStage(
            "Interface",
            new ScreenResources(Views, texts ?? new SameText(), rxFacade),
            [.. GameClient.Layers, .. Views.Layers.Except(GameClient.Layers.Select(static layer => layer.TrimEnd('!'))).Order(StringComparer.Ordinal)],
            register);
        // Texts in view files are always localized.
        Label.Translate = (texts ?? new WrittenTexts()).Localize;
    }

    public ViewLibrary Views { get; }

    public Canvas Canvas => _stage.Canvas;

    public IUIManager Manager => _stage.Manager;

    public void Dispose() => _stage.Dispose();

    /// <summary>Returns keys unchanged, because scenes contain their texts directly.</summary>
    private sealed class SameText : ILocalizer
    {
        public string Localize(string? key) => key ?? "";
    }
}
