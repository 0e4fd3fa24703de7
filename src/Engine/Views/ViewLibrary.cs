using Engine.Graphics;
using Engine.Ui;

namespace Engine.Views;

/// <summary>A screen, as its view file declares it.</summary>
/// <param name="ViewModel">The type of the view-model that it shows.</param>
/// <param name="Layer">The layer on which it opens.</param>
/// <param name="IsKept">Whether its single instance is hidden instead of destroyed when it closes.</param>
public sealed record ScreenFile(string View, Type ViewModel, string Layer, bool IsKept);

/// <summary>
/// The content of all view files: views, shared templates, styles and constants, clips and animators. The README beside the files describes
/// their syntax.
/// </summary>
/// <example><code>
/// var views = ViewLibrary.Load("content/views");
/// var box = views.Instantiate("MessageBox", layer.Transform);    // inactive
/// Binder.Connect(box, viewModel);
/// box.SetActive(true);
/// </code></example>
public sealed class ViewLibrary
{
    /// <summary>The name of the template that shows the key of a button, and of the object created from it.</summary>
    public const string KeyHint = "KeyHint";

    private readonly Dictionary<string, ViewLine> _views = [];
    private readonly Dictionary<string, ViewLine> _styles = [];
    private readonly Dictionary<string, string> _constants = [];
    private readonly Dictionary<string, ViewLine> _clips = [];
    private readonly Dictionary<string, ViewLine> _animators = [];
    private readonly Dictionary<string, SceneObject> _templates = [];
    private readonly HashSet<string> _unfinished = [];

    /// <summary>
    /// Called for each file that can't be read, each place that stays empty, and each view that <see cref="Prepare"/> can't create. Null means that
    /// files and places throw exceptions instead.
    /// </summary>
    public Action<ViewException>? OnBroken { get; init; }

    /// <summary>The names of all views and templates.</summary>
    public IEnumerable<string> Names => _views.Keys;

    /// <summary>The names of all layers on which screens open.</summary>
    public IEnumerable<string> Layers => _views.Values.Select(GetLayer).Where(static layer => layer.Length > 0).Distinct();

    /// <summary>Returns all screens on the given layers.</summary>
    public IReadOnlyList<ScreenFile> GetScreens(IEnumerable<string> layers) =>
    [
        .. from line in _views.Values
           let layer = GetLayer(line)
           where layers.Contains(layer)
           select new ScreenFile(
               line.Name,
               ViewTypes.FindModel(GetValue(line, "for")) ?? throw line.Error($"There is no view-model {GetValue(line, "for")}."),
               layer,
               GetValue(line, "kept", "false") == "true"),
    ];

    /// <summary>Reads all view files in a folder and its subfolders.</summary>
    public static ViewLibrary Load(string folder, Action<ViewException>? onBroken = null)
    {
        var library = new ViewLibrary { OnBroken = onBroken };
        foreach (var path in Directory.EnumerateFiles(folder, "*.view", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            // Some editors keep hidden files beside the open ones.
            if (Path.GetFileName(path).StartsWith('.'))
                continue;
            try
            {
                library.Add(Path.GetRelativePath(folder, path).Replace('\\', '/'), File.ReadAllText(path));
            }
            catch (ViewException error) when (onBroken is not null)
            {
                onBroken(error);
            }
        }
        return library;
    }

    /// <param name="file">The name to show in error messages.</param>
    public void Add(string file, string text)
    {
        foreach (var line in ViewParser.Parse(file, text))
        {
            switch (line.Kind)
            {
                case "let":
                    foreach (var constant in line.Attributes)
                    {
                        if (!_constants.TryAdd(constant.Key, Resolve(constant)))
                            throw line.Error($"There are two constants {constant.Key}.");
                    }
                    break;
                case "style":
                    Add(_styles, line);
                    break;
                case "view" or "template":
                    Add(_views, line);
                    break;
                case "clip":
                    Add(_clips, line);
                    break;
                case "animator":
                    Add(_animators, line);
                    break;
                default:
                    throw line.Error($"{line.Kind} can't be used without indentation; let, style, view, template, clip and animator can.");
            }
        }
    }

    /// <summary>Creates a copy of a view, which is inactive and has no view-model.</summary>
    public SceneObject Instantiate(string name, Transform? parent = null) => GetTemplate(name).Instantiate(parent);

    /// <summary>
    /// Creates templates and glyphs in advance, and draws with their textures and all shaders once, so that screens don't stutter when they first
    /// open. It does so step by step, while something else is shown.
    /// </summary>
    /// <param name="first">The views to prepare before all others.</param>
    public IEnumerable<string> Prepare(params IEnumerable<string> first)
    {
        const int LettersAtOnce = 12;
        var fonts = new HashSet<Font>();
        foreach (var (texture, ink) in new[] { (Texture2D.White, Ink.Corner), (Texture2D.Plain, Ink.Picture) })
        {
            if (GraphicsWarmup.Draw(texture, ink))
                yield return texture.Name;
        }
        foreach (var shader in GraphicsWarmup.DrawShaders())
            yield return shader;
        foreach (var name in first.Concat(_views.Keys).Distinct().ToArray())
        {
            SceneObject template;
            try
            {
                template = GetTemplate(name);
                template.Instantiate().DestroyNow();
            }
            catch (ViewException error)
            {
                // Reported here because its author may not open this view for a long time.
                OnBroken?.Invoke(error);
                continue;
            }
            yield return name;
            foreach (var image in template.GetComponentsInChildren<Image>(includeInactive: true))
            {
                if (image.Sprite is { } sprite && GraphicsWarmup.Draw(sprite.Texture))
                    yield return sprite.Name;
            }
            foreach (var label in template.GetComponentsInChildren<Label>(includeInactive: true))
            {
                var font = label.Font ?? Font.Default;
                if (!fonts.Add(font))
                    continue;
                for (var letter = '!'; letter <= '~'; letter++)
                {
                    font.GetGlyph(letter);
                    if (letter % LettersAtOnce == 0)
                        yield return font.Name;
                }
                if (font.GetGlyph('A').Page is { } page && GraphicsWarmup.Draw(page, Ink.Text))
                    yield return page.Name;
            }
        }
    }

    /// <summary>Returns all fixed texts of labels with their places in the files.</summary>
    public IEnumerable<(string Place, string Text)> FindTexts()
    {
        var lines = new Stack<ViewLine>(_views.Values.Concat(_styles.Values));
        while (lines.TryPop(out var line))
        {
            foreach (var attribute in line.Attributes)
            {
                // In other components, this property names the label that they change.
                if (attribute is { Key: nameof(Label.Text), Link: ViewLink.Is } && line.Kind != "+")
                    yield return ($"{line.File}:{line.Number}", Resolve(attribute));
            }
            line.Children.ForEach(lines.Push);
        }
    }

    /// <summary>Finds references to missing styles, constants and templates. Unlike <see cref="Check()"/>, it needs no classes.</summary>
    /// <returns>The first error of each line.</returns>
    public IEnumerable<ViewException> CheckNames()
    {
        var lines = new Stack<ViewLine>(_views.Values.Reverse());
        while (lines.TryPop(out var line))
        {
            for (var i = line.Children.Count - 1; i >= 0; i--)
                lines.Push(line.Children[i]);
            if (FindUnknownName(line) is { } error)
                yield return error;
        }
    }

    /// <summary>Builds every view once, and returns the first error of each.</summary>
    public IReadOnlyList<ViewException> Check()
    {
        var errors = new List<ViewException>();
        foreach (var name in _views.Keys)
        {
            try
            {
                GetTemplate(name);
            }
            catch (ViewException error)
            {
                errors.Add(error);
            }
        }
        return errors;
    }

    /// <summary>Returns the object from which a view is copied.</summary>
    internal SceneObject GetTemplate(string name)
    {
        if (_templates.TryGetValue(name, out var template))
            return template;
        if (!_views.TryGetValue(name, out var line))
            throw new ArgumentException($"There is no view {name}.", nameof(name));
        // Building a list requires the template of its items, which may be this view.
        if (!_unfinished.Add(name))
            throw line.Error($"{name} contains itself.");
        try
        {
            return _templates[name] = new ViewBuilder(this, line).Build();
        }
        finally
        {
            _unfinished.Remove(name);
        }
    }

    internal bool Has(string template) => _views.ContainsKey(template);

    internal ViewLine FindView(ViewLine user, string name) =>
        _views.GetValueOrDefault(name) ?? throw user.Error($"There is no template {name}.");

    /// <summary>Returns the value of an attribute, with its constant replaced: "$accent" or "$accent@0.5".</summary>
    internal string Resolve(in ViewAttribute attribute)
    {
        var value = attribute.Value;
        if (!value.StartsWith('$'))
            return value;
        var end = 1;
        while (end < value.Length && (char.IsLetterOrDigit(value[end]) || value[end] == '_'))
            end++;
        // $KEY$ is the key of a translated text.
        if (end == 1 || (end < value.Length && value[end] == '$'))
            return value;
        return _constants.TryGetValue(value[1..end], out var constant)
            ? constant + value[end..]
            : throw attribute.Line.Error($"There is no constant {value[1..end]}.");
    }

    /// <summary>Returns the attributes of a line, after those of its styles.</summary>
    internal IEnumerable<ViewAttribute> GetAttributes(ViewLine line, int depth = 0)
    {
        if (depth > _styles.Count)
            throw line.Error($"{line.Name} contains itself.");
        foreach (var attribute in line.Attributes)
        {
            if (attribute.Key != "style")
                continue;
            foreach (var name in attribute.Value.Split(','))
            {
                if (!_styles.TryGetValue(name, out var style))
                    throw line.Error($"There is no style {name}.");
                foreach (var inherited in GetAttributes(style, depth + 1))
                    yield return inherited with { Line = line };
            }
        }
        foreach (var attribute in line.Attributes)
        {
            if (attribute.Key != "style")
                yield return attribute;
        }
    }

    internal AnimatorController GetAnimator(ViewLine user, string name)
    {
        if (!_animators.TryGetValue(name, out var line))
            throw user.Error($"There is no animator {name}.");
        var clips = new List<AnimationClip>();
        foreach (var clip in GetValue(line, "clips").Split(','))
        {
            clips.Add(ClipReader.Read(
                this, _clips.GetValueOrDefault(clip) ?? throw line.Error($"There is no clip {clip}.")));
        }
        return new AnimatorController(clips, [.. line.Children.Select(child => ClipReader.ReadTransition(this, child, clips))]);
    }

    /// <summary>Checks that everything exists that the clips of an animator refer to.</summary>
    /// <param name="animator">An animator with a controller, in a complete view.</param>
    /// <param name="isRoot">Whether it is on the root of the view, which may get more components later.</param>
    internal void Check(Animator animator, bool isRoot)
    {
        foreach (var clip in animator.Controller!.Clips)
            ClipReader.Check(_clips[clip.Name], clip, animator, isRoot);
    }

    private ViewException? FindUnknownName(ViewLine line)
    {
        try
        {
            if (line.Kind is "use" or "place")
                FindView(line, line.Name.Split(':')[0]);
            foreach (var attribute in GetAttributes(line))
            {
                if (attribute.Link != ViewLink.Is)
                    continue;
                var value = Resolve(attribute);
                if (attribute.Key == "item")
                    FindView(line, value);
            }
            return null;
        }
        catch (ViewException error)
        {
            return error;
        }
    }

    private string GetLayer(ViewLine line) => GetValue(line, "layer", "");

    internal string GetValue(ViewLine line, string key, string? otherwise = null)
    {
        foreach (var attribute in line.Attributes)
        {
            if (attribute.Key == key)
                return Resolve(attribute);
        }
        return otherwise ?? throw line.Error($"{line.Kind} {line.Name} needs {key}.");
    }

    private static void Add(Dictionary<string, ViewLine> to, ViewLine line)
    {
        if (line.Name.Length == 0)
            throw line.Error($"This {line.Kind} needs a name.");
        if (!to.TryAdd(line.Name, line))
            throw line.Error($"{line.Name} is already defined in {to[line.Name].File}:{to[line.Name].Number}.");
    }
}
