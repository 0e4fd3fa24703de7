/*
 * Tests that the locale modifier gives the client's own font its fallbacks and passes them on to a
 * font loaded later. Shelf stands behind the resource manager's interface, notes which resources
 * are asked for and hands out the font a test has chosen. Modify starts a load, ends it by hand
 * through the notifier and returns what the subject reported, as text.
 */
using System.Reflection;
using Client.Platform;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Graphics;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;

namespace Client.Tests.Platform;

public sealed class LocaleModifierTests : IDisposable
{
    // No other texts use these fonts.
    private readonly Font _own = Font.Find("Inter-Thin");
    private readonly Font _loaded = Font.Find("Inter-ThinItalic");
    private readonly Font _first = Font.Find("Inter-ExtraLight");
    private readonly Font _second = Font.Find("Inter-ExtraLightItalic");
    /// <summary>
    /// The proxy implements the interface and derives from Shelf, so Modify can cast it back to
    /// reach the controls of the fake.
    /// </summary>
    private readonly IResourceManager _resources = DispatchProxy.Create<IResourceManager, Shelf>();
    private readonly ICompositeDisposable _owner = new RxFacade().CreateCompositeDisposable();
    private readonly LocaleModifier _modifier;

    public LocaleModifierTests()
    {
        _modifier = new LocaleModifier(new LocaleConfig([new LocaleEntry("fonts_thin", _own, [_first, _second])]), _resources);
        _modifier.ModifyInternalFonts();
    }

    [Fact]
    public void LoadedFontsGetTheFallbacksOfTheFontsTheyReplace()
    {
        // A restart of the game must not add them again.
        _modifier.ModifyInternalFonts();
        Assert.Equal([_first, _second], _own.Fallbacks);

        // The loaded font names _own as a fallback, which links it to the configured entry. The
        // fallbacks of _own are then added behind it, so _own keeps its first place.
        _loaded.Fallbacks.Add(_own);
        Assert.Equal("done", Modify(_loaded));
        Assert.Equal([_own, _first, _second], _loaded.Fallbacks);
    }

    /// <summary>
    /// Loading can fail in two ways: the notifier reports a failure, or it reports success and
    /// fetching the font throws. Both have to arrive as an error of the subject, not as an
    /// exception in the caller.
    /// </summary>
    [Theory]
    [InlineData(true, "Error during preloading font assets")]
    [InlineData(false, "not there")]
    public void FontsThatCannotBeLoadedAreReportedAsAnError(bool isRefused, string expected)
    {
        Assert.Equal(expected, Modify(null, isRefused));
        Assert.Empty(_loaded.Fallbacks);
    }

    public void Dispose()
    {
        // Keeps fallbacks from one test out of the next, which looks up the same fonts by name.
        foreach (var font in (Font[])[_own, _loaded])
            font.Fallbacks.Clear();
        _owner.Dispose();
    }

    private string Modify(Font? font, bool isRefused = false)
    {
        var result = "";
        var subject = RxExtensions.CreateSubject<bool>();
        // Results are appended, so a second notification would show up, for example as "donedone".
        subject.Subscribe(isDone => result += isDone ? "done" : "?", error => result += error.Message);
        _modifier.Modify(subject, _owner);
        var resources = (Shelf)(object)_resources;
        Assert.Equal(["fonts_thin"], resources.Asked);
        // Has to be set before the notifier succeeds, because the font is fetched in reaction to
        // that. The result is read right afterwards, so this reaction must be synchronous.
        resources.Font = font;
        if (isRefused)
            resources.Notifier.Fail();
        else
            resources.Notifier.EmptySuccess();
        return result;
    }

    /// <summary>
    /// Must not be sealed and needs a parameterless constructor, since DispatchProxy derives a
    /// class from it at run time.
    /// </summary>
    public class Shelf : DispatchProxy
    {
        public ResourceNotifier Notifier { get; } = new(NullLogger.Instance);

        public IEnumerable<string>? Asked { get; private set; }

        public Font? Font { get; set; }

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            switch (targetMethod!.Name)
            {
                case nameof(IResourceManager.GetNotifier):
                    return Notifier;
                case nameof(IResourceManager.PreloadAsync):
                    Asked = (IEnumerable<string>)args![0]!;
                    return null;
                // Any other call counts as a request for the font, so a new call made by the
                // modifier would end up here too.
                default:
                    return Font ?? throw new InvalidOperationException("not there");
            }
        }
    }
}
