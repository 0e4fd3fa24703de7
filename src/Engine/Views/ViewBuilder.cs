/*
 * Builds the template object of a view from its parsed lines. Build creates the root, then
 * BuildContent and BuildNode descend through the lines, and BuildUse inserts other views on the
 * way. Apply hands each attribute to the bindings, a component property, the NodeFrame or
 * SetOther. Whatever refers to other parts is queued by WhenComplete and runs once all parts
 * exist. The fields hold the state of a single build and aren't reset, so each view needs a
 * builder of its own.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine.Input;
using Engine.Properties;
using Engine.Ui;

namespace Engine.Views;

/// <summary>Creates the objects of a view and reports errors in its file.</summary>
internal sealed partial class ViewBuilder(ViewLibrary library, ViewLine view)
{
    /// <summary>
    /// Stops views that use each other in a circle with an error in the file instead of a stack
    /// overflow. Ordinary nesting counts too: the 61st level fails.
    /// </summary>
    private const int MaxDepth = 60;
    private const float WideButton = 200f;

    // References to other parts are resolved when all parts exist.
    private readonly List<(Action Resolve, SceneObject? PlaceNode)> _references = [];
    /// <summary>
    /// The innermost "place" that is being built, or null outside of one. WhenComplete stores it,
    /// so that a late error removes the same place as an early one.
    /// </summary>
    private SceneObject? _placeNode;
    private SceneObject _root = null!;
    private int _depth;

    public SceneObject Build()
    {
        _root = new SceneObject(view.Name, SceneManager.Templates);
        // The template itself stays inactive; ItemsView, for example, activates its copies after
        // connecting them.
        _root.SetActive(false);
        // Needed before the content, because Apply places each node through its RectTransform.
        _root.AddComponent<RectTransform>().Cover();
        try
        {
            BuildContent(view, _root, FindModel(view));
            // After the content, when keys and sizes of the buttons are set, and before the
            // references, because a hint is a view that may queue some.
            foreach (var button in _root.GetComponentsInChildren<Button>(includeInactive: true))
            {
                if (button.Key is { } key && library.Has(ViewLibrary.KeyHint))
                    AddKeyHint(button, key);
            }
            // These actions must not call WhenComplete: a list can't grow while it is enumerated.
            foreach (var (resolve, placeNode) in _references)
                Guard(placeNode, resolve);
        }
        catch
        {
            // Otherwise a half-built object would remain among the templates.
            _root.DestroyNow();
            throw;
        }
        return _root;
    }

    /// <summary>
    /// Adds the hint for a button's key at its lower edge: in the middle of narrow buttons, on the right of wide ones and of those whose width
    /// depends on their parent.
    /// </summary>
    private void AddKeyHint(Button button, Key key)
    {
        const string Height = "46";
        var node = button.SceneObject;
        // 23 is half of Height, so without an edge the hint is centred on the lower border of the
        // button, from -23 to 23. An edge of 10 moves it down to -33 to 13. Change both numbers
        // together.
        var depth = (node.GetComponent<Panel>()?.Edge ?? 0f) + 23f;
        // Built as if the view file contained this line, so that the hint takes the same path as
        // any "use".
        var line = new ViewLine(view.File, view.Number, 0, "use", ViewLibrary.KeyHint, []);
        // ValueParser reads this text with the invariant culture, so it must be written that way.
        line.Attributes.Add(new ViewAttribute(line, "bottom", ViewLink.Is, $"-{depth.ToString(CultureInfo.InvariantCulture)}"));
        line.Attributes.Add(new ViewAttribute(line, "height", ViewLink.Is, Height));
        // Keeps a layout on the button from arranging the hint among its content.
        line.Attributes.Add(new ViewAttribute(line, "float", ViewLink.Is, "true"));
        var rect = node.Transform.Rect!;
        // In a layout group the parent determines the width, unless the button is ignored by the
        // layout.
        var isPlaced = rect.Parent?.Group is null || node.GetComponent<LayoutElement>() is { IsIgnored: true };
        // Here the width is large or not known yet. The negative margin lets the hint stand out by
        // 15 units on the right.
        if (!isPlaced || rect.AnchorMin.X != rect.AnchorMax.X || rect.Size.X > WideButton)
            line.Attributes.Add(new ViewAttribute(line, "right", ViewLink.Is, "-15"));
        // Without a view-model: CheckModel refuses a hint template that asks for one.
        BuildUse(line, node, null);
        // The hint for Space keeps the text of its template.
        if (key != Key.Space)
            node.Transform.Find(ViewLibrary.KeyHint)!.SceneObject.GetComponentInChildren<Label>(includeInactive: true)!.Text = KeyNames.Of(key);
    }

    /// <summary>
    /// Returns null if the line has no "for"; a name that doesn't exist is an error.
    /// </summary>
    private Type? FindModel(ViewLine line)
    {
        var name = library.GetValue(line, "for", "");
        return name.Length == 0 ? null : ViewTypes.FindModel(name) ?? throw line.Error($"There is no view-model {name}.");
    }

    private void BuildContent(ViewLine line, SceneObject node, Type? model)
    {
        if (++_depth > MaxDepth)
            throw line.Error($"{line.Name} contains itself.");
        Apply(line, node, model);
        // The node's own attributes belong to model, but its children see the type of its context.
        foreach (var child in line.Children)
            BuildNode(child, node, FindContext(line, model));
        // Not reached after an exception; BuildUse restores the depth when a place has failed.
        _depth--;
    }

    private void BuildNode(ViewLine line, SceneObject parent, Type? model)
    {
        switch (line.Kind)
        {
            case "+":
                // Another component for the object above.
                AddComponent(line, parent, line.Name);
                // The component that was just added is the last one. The attributes of this line
                // apply to it alone.
                Apply(line, parent, model, parent.Components[^1]);
                return;
            case "at":
                // A part that was created by a control or a template.
                var child = parent.Transform.Find(line.Name) ?? throw line.Error($"{parent.Name} has no part {line.Name}.");
                // Handled like content, so the line can change the existing part and also add
                // children to it.
                BuildContent(line, child.SceneObject, model);
                return;
            case "use" or "place":
                BuildUse(line, parent, model);
                return;
        }

        // A node without a name is called by its kind, so "image" can be used to refer to it.
        var node = parent.AddChild(line.Name.Length > 0 ? line.Name : line.Kind);
        // The first node in the viewport of a scroll view becomes its content; later ones find
        // Content set. A row scrolls horizontally, anything else vertically.
        if (parent.GetComponentInParent<ScrollView>() is { Content: null } scroll && scroll.Viewport == parent.Transform.Rect)
        {
            (scroll.IsHorizontal, scroll.IsVertical) = (line.Kind == "row", line.Kind != "row");
            Controls.SetContent(scroll, node.Transform.Rect!);
        }
        // Differs from node only for "scroll", whose children go into an inner object.
        var inside = AddParts(line, node);
        if (inside == node)
        {
            BuildContent(line, node, model);
            return;
        }
        Apply(line, node, model);
        // "+" and "at" are about the scroll view itself, not about what it scrolls.
        foreach (var child in line.Children)
            BuildNode(child, child.Kind is "+" or "at" ? node : inside, FindContext(line, model));
    }

    /// <summary>Adds a copy of a template with the changes of this line. If the template of a "place" is broken, the view does without it.</summary>
    private void BuildUse(ViewLine line, SceneObject parent, Type? model)
    {
        // "Card:First" adds the view Card as a node named First; "Card" alone is both view and
        // name.
        var words = line.Name.Split(':');
        var node = parent.AddChild(words[^1]);
        if (line.Kind != "place")
        {
            // Errors aren't caught here: they reach the "place" around this line, or end the
            // build.
            Fill();
            return;
        }
        // Places can be nested, and a failure deep inside leaves _depth too high. If it was 3
        // before and 7 at the error, the nodes that follow must count from 3 again.
        var (outerPlaceNode, depth) = (_placeNode, _depth);
        _placeNode = node;
        Guard(node, Fill);
        (_placeNode, _depth) = (outerPlaceNode, depth);

        void Fill()
        {
            var template = library.FindView(line, words[0]);
            var shown = FindContext(line, model);
            CheckModel(line, template, shown);
            // The template comes first, so that the attributes of this line override it and "at"
            // finds its parts. A template without "for" takes over the context.
            BuildContent(template, node, FindModel(template) ?? shown);
            // A node has one ViewBindings with one source, which can't be the outer view-model and
            // the context at once. This must be tested before the next call, which adds the
            // binding of the context itself.
            if (shown != model && node.GetComponent<ViewBindings>() is not null)
                throw line.Error($"{words[0]} has bindings of its own, not only in its parts: give the context to a node around it.");
            BuildContent(line, node, model);
        }
    }

    /// <summary>An error in a "place" only removes that place, not the whole view.</summary>
    private void Guard(SceneObject? placeNode, Action build)
    {
        // An earlier error has removed this place, so its remaining references have nothing left
        // to work on.
        if (placeNode is { IsDestroyed: true })
            return;
        try
        {
            build();
        }
        catch (ViewException error) when (placeNode is not null && library.OnBroken is { } report)
        {
            // Without a place or without OnBroken, the exception passes on to Build, which
            // discards the whole view.
            report(error);
            placeNode.DestroyNow();
        }
    }

    /// <summary>Checks that a template gets the view-model for which it was written.</summary>
    private void CheckModel(ViewLine line, ViewLine template, Type? shown)
    {
        // A template without "for" accepts anything. IsAssignableFrom(null) is false, so a missing
        // view-model is reported as "nothing".
        if (FindModel(template) is { } expected && !expected.IsAssignableFrom(shown))
            throw line.Error($"{template.Name} is for {expected.Name}, not for {shown?.Name ?? "nothing"}.");
    }

    /// <summary>Adds the components for a kind of node.</summary>
    /// <returns>The object to which children of the node are added.</returns>
    private static SceneObject AddParts(ViewLine line, SceneObject node)
    {
        switch (line.Kind)
        {
            case "node":
                break;
            case "image":
                node.AddComponent<Image>().IsRaycastTarget = false;
                break;
            case "panel":
                node.AddComponent<Panel>();
                break;
            case "text":
                node.AddComponent<Label>();
                break;
            case "button":
                node.AddComponent<Panel>();
                node.AddComponent<Button>();
                break;
            case "input":
                node.AddComponent<Panel>();
                Controls.AddInputField(node);
                break;
            case "row":
                node.AddComponent<HorizontalLayout>();
                break;
            case "column":
                node.AddComponent<VerticalLayout>();
                break;
            case "grid":
                node.AddComponent<GridLayout>();
                break;
            case "scroll":
                return Controls.AddScrollView(node);
            default:
                // Any other kind is the name of a component, which becomes the node's main one.
                AddComponent(line, node, line.Kind);
                // Also true for classes derived from InputField.
                if (node.Components[^1] is InputField field)
                {
                    node.AddComponent<Panel>();
                    Controls.AddParts(field);
                }
                break;
        }
        return node;
    }

    private static void AddComponent(ViewLine line, SceneObject node, string name) =>
        node.AddComponent(ViewTypes.FindComponent(name) ?? throw line.Error($"There is no component {name}."));

    /// <summary>Returns the view-model to which the children of a node are bound.</summary>
    private static Type? FindContext(ViewLine line, Type? model)
    {
        // Without the attribute, Find returns a default whose Value is null, and the model is
        // passed on unchanged.
        var member = line.Attributes.Find(static attribute => attribute.Key == "context").Value;
        return member is null || model is null ? model : MemberTable.Of(model).FindProperty(member)?.Type;
    }

    /// <summary>
    /// If "only" is given, the line adds a component with "+", and its values and bindings apply to
    /// that component alone.
    /// </summary>
    private void Apply(ViewLine line, SceneObject node, Type? model, Component? only = null)
    {
        // A mutable struct: it must stay in this one variable, or the collected keys are lost.
        var frame = new NodeFrame(node.Transform.Rect!);
        foreach (var attribute in library.GetAttributes(line))
        {
            try
            {
                // "for" is read by FindModel. On the first line of the view, "layer" and "kept"
                // aren't about the node; on other lines "layer" goes to SetOther.
                if (attribute.Key == "for" || (line == view && attribute.Key is "layer" or "kept"))
                    continue;
                // The order matters: bindings first, then properties of components, which start
                // with a capital, then the lower-case keys for placement and the rest. On a "+"
                // line, lower-case keys count as properties too.
                if (attribute.Link != ViewLink.Is)
                    Bind(attribute, node, model, only);
                else if (only is not null || char.IsUpper(attribute.Key[0]))
                    SetProperty(attribute, node, only);
                else if (!frame.TrySet(attribute.Key, library.Resolve(attribute)))
                    SetOther(attribute, node);
            }
            catch (Exception error) when (error is not ViewException)
            {
                // Parsers and setters don't know the line, so it is added here. A ViewException
                // has one already.
                throw attribute.Line.Error($"{attribute.Key}: {error.Message}", error);
            }
        }
        frame.Apply();
    }

    /// <summary>
    /// Queues the check with the place that is current now, because _placeNode has changed by the
    /// time it runs.
    /// </summary>
    private void WhenComplete(ViewLine line, Action check) => _references.Add((() =>
    {
        try
        {
            check();
        }
        catch (Exception error) when (error is not ViewException)
        {
            throw line.Error(error.Message, error);
        }
    }, _placeNode));

    private void SetOther(in ViewAttribute attribute, SceneObject node)
    {
        var value = library.Resolve(attribute);
        switch (attribute.Key)
        {
            case "active":
                node.SetActive(bool.Parse(value));
                break;
            case "layer":
                node.Layer = int.Parse(value);
                break;
            case "tag":
                node.Tag = value;
                break;
            case "item":
                // The ItemsView may exist already if "Items" was bound first; both orders lead to
                // the same component.
                node.GetOrAddComponent<ItemsView>().Template = FindItem(attribute, value);
                break;
            case "animator":
                var animator = node.GetOrAddComponent<Animator>();
                animator.Controller = library.GetAnimator(attribute.Line, value);
                // Later, because the clips may animate parts that don't exist yet.
                WhenComplete(attribute.Line, () => library.Check(animator, isRoot: node == _root));
                break;
            case "enter":
                node.GetOrAddComponent<Entrance>().Motion = (EntranceKind)ValueParser.Parse(typeof(EntranceKind), value)!;
                break;
            case "min":
                // For "-,40" Size returns (-1, 40): each "-" is read as -1, and anything lower is
                // raised to -1.
                node.GetOrAddComponent<LayoutElement>().MinSize = Size(value);
                break;
            case "prefer":
                node.GetOrAddComponent<LayoutElement>().PreferredSize = Size(value);
                break;
            case "flex":
                node.GetOrAddComponent<LayoutElement>().FlexibleSize = Size(value);
                break;
            case "float":
                node.GetOrAddComponent<LayoutElement>().IsIgnored = bool.Parse(value);
                break;
            default:
                throw attribute.Line.Error($"{attribute.Key} is unknown.");
        }

        // "-" leaves this side to the content.
        static Vector2 Size(string value) => ValueParser.Numbers(value.Replace("-", "-1")) is [var x, var y]
            ? new Vector2(Math.Max(x, -1f), Math.Max(y, -1f))
            : throw new FormatException("Two numbers are needed; - leaves one to the content");
    }

    private SceneObject FindItem(in ViewAttribute attribute, string name)
    {
        // The result isn't needed: FindView gets the line for its errors, while GetTemplate knows
        // only the name.
        library.FindView(attribute.Line, name);
        return library.GetTemplate(name);
    }

    private (Component Component, Property Property) FindProperty(in ViewAttribute attribute, SceneObject node, Component? only)
    {
        var dot = attribute.Key.IndexOf('.');
        var (owner, name) = dot < 0 ? ("", attribute.Key) : (attribute.Key[..dot], attribute.Key[(dot + 1)..]);
        foreach (var component in node.Components)
        {
            // Without an owner, the first component with such a property wins, in the order in
            // which they were added. Properties of the RectTransform must be written with its
            // name, so that they don't hide those of the control.
            if ((only is not null && component != only) || (owner.Length > 0 ? component.GetType().Name != owner : component is RectTransform))
                continue;
            if (MemberTable.Of(component.GetType()).FindProperty(name) is { } property)
                return (component, property);
        }
        // For the message: the components that were considered for a key without an owner.
        var asked = node.Components.Where(component => only is null ? component is not RectTransform : component == only);
        var kinds = string.Join(", ", asked.Select(static component => component.GetType().Name));
        throw attribute.Line.Error($"{attribute.Key} is no property of {(kinds.Length > 0 ? kinds : node.Name)}.");
    }

    private void SetProperty(ViewAttribute attribute, SceneObject node, Component? only)
    {
        var (component, property) = FindProperty(attribute, node, only);
        var value = library.Resolve(attribute);
        // "{menu.title}" sets the key menu.title instead of the text itself.
        if (component is Label label && property.Name == nameof(Label.Text) && value is ['{', .. var key, '}'])
        {
            label.TextKey = key;
            return;
        }
        if (IsReference(property.Type))
        {
            // The value is the name of a part, which may be built after this line.
            WhenComplete(attribute.Line, () => property.SetValue(component, FindPart(attribute.Line, node, value, property.Type)));
        }
        else if (property.Type is { IsGenericType: true, GenericTypeArguments: [var item] } && IsReference(item))
        {
            WhenComplete(attribute.Line, () =>
            {
                // A property with a setter gets a new list. One without is filled in place, so the
                // parts are added to those already in it.
                var list = (IList)(property.CanWrite
                    ? Activator.CreateInstance(typeof(List<>).MakeGenericType(item))!
                    : property.GetValue(component)!);
                foreach (var name in value.Split(','))
                    list.Add(FindPart(attribute.Line, node, name, item));
                // Assigned only when complete, so the setter sees the whole list.
                if (property.CanWrite)
                    property.SetValue(component, list);
            });
        }
        else
        {
            if (!property.CanWrite)
                throw attribute.Line.Error($"{attribute.Key} can't be set.");
            property.SetValue(component, ValueParser.Parse(property.Type, value));
        }

        static bool IsReference(Type type) => type == typeof(Transform) || type.IsAssignableTo(typeof(EngineObject));
    }

    /// <summary>
    /// Finds a part of this view by its name or path. The search goes outwards from the node that refers to it, because templates that are used
    /// several times contain parts with the same names.
    /// </summary>
    private object FindPart(ViewLine line, SceneObject user, string path, Type type)
    {
        // For "Card/Title", the search looks for a part named Card and follows the rest of the
        // path from there.
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        Transform? similar = null;
        // Each step searches everything below one ancestor, starting with the node itself and
        // ending with the root of this view. If two copies of a template contain a Title, a
        // reference inside the second copy finds its own, because the parent of both is searched
        // later.
        for (var ancestor = user.Transform; ancestor is not null; ancestor = ancestor == _root.Transform ? null : ancestor.Parent)
        {
            if (Search(ancestor) is { } found)
                return found;
        }
        // A part with the right name but without the wanted component gets a message of its own.
        throw line.Error(similar is null ? $"This view has no part {path}." : $"{path} has no {type.Name}.");

        object? Search(Transform from)
        {
            if (from.SceneObject.Name == name && (slash < 0 ? from : from.Find(path.AsSpan(slash + 1))) is { } part)
            {
                similar = part;
                var found = type == typeof(Transform) ? part
                    : type == typeof(SceneObject) ? part.SceneObject
                    : (object?)part.SceneObject.Components.FirstOrDefault(type.IsInstanceOfType);
                // A part that lacks the component doesn't end the search: one with the same name
                // further on may have it.
                if (found is not null)
                    return found;
            }
            // Depth first, in the order of the children, so the first match from the top of the
            // file's structure wins.
            foreach (var child in from.Children)
            {
                if (Search(child) is { } inside)
                    return inside;
            }
            return null;
        }
    }
}
