/*
 * Turns an attribute that binds into a BindingRule in the ViewBindings of its node. Bind splits
 * the text, finds the target and lets Check compare it with the type of the view-model, so that
 * wrong names are reported when the view is built and not when it is connected. What depends on
 * other parts or on a template waits in WhenComplete until the whole view exists.
 */
using Engine.Properties;
using Engine.Ui;

namespace Engine.Views;

/// <summary>Creates the rules for bindings and checks whether they fit the view-model.</summary>
internal sealed partial class ViewBuilder
{
    /// <summary>
    /// If "only" is given, the property is searched in that component alone. The model may be null
    /// only for bindings to a part.
    /// </summary>
    private void Bind(in ViewAttribute attribute, SceneObject node, Type? model, Component? only)
    {
        var line = attribute.Line;
        // Written as "Member|Adapter|Option". With an adapter but no option, the option is an
        // empty string.
        var parts = attribute.Value.Split('|');
        var rule = new BindingRule { Link = attribute.Link, Key = attribute.Key, Member = parts[0] };
        if (parts.Length > 1)
            (rule.Adapter, rule.Option) = (parts[1], parts.Length > 2 ? parts[2] : "");
        // "!IsOpen" becomes the member IsOpen with the adapter "!", which replaces an adapter
        // written after a bar.
        if (rule.Member.StartsWith('!'))
            (rule.Adapter, rule.Member) = ("!", rule.Member[1..]);

        // Stays null for "context" and "active"; Check then takes the type from the rule.
        Property? target = null;
        if (attribute.Key == "context")
        {
            (rule.Target, rule.Key) = (node.GetOrAddComponent<ViewContext>(), nameof(ViewContext.Value));
            // Hidden until the context has a value.
            node.SetActive(false);
        }
        else if (attribute.Key != "active")
        {
            if (attribute.Key == nameof(ItemsView.Items))
                BindList(line, node.GetOrAddComponent<ItemsView>(), model, rule.Member);
            (rule.Target, target) = FindProperty(attribute, node, only);
        }
        // "Label.Text" becomes "Text". Without a dot, IndexOf returns -1 and the whole key is
        // kept. Check and ViewBindings look up the short name.
        rule.Key = rule.Key[(rule.Key.IndexOf('.') + 1)..];

        if (rule.Member.StartsWith('@'))
        {
            BindToPart(line, node, rule);
        }
        else
        {
            if (model is null)
                throw line.Error("A view with bindings needs a view-model: for=NAME.");
            Check(line, rule, target, model);
        }
        // Reached only if nothing above has thrown. For a binding to a part, the receiver is
        // filled in later on this same rule.
        node.GetOrAddComponent<ViewBindings>().Rules.Add(rule);
    }

    /// <summary>Checks that the template of a list is made for the type of its items.</summary>
    private void BindList(ViewLine line, ItemsView list, Type? model, string member) => WhenComplete(line, () =>
    {
        // Checked late, because "item" may be written after "Items" on the same line.
        if (list.Template is null)
            throw line.Error("A list needs a template for its items: item=NAME.");
        // GetInterfaces doesn't include the type itself, which matters for a property declared as
        // IEnumerable<T>.
        var type = MemberTable.Of(model!).FindProperty(member)!.Type;
        var item = type.GetInterfaces().Append(type)
            .FirstOrDefault(static type => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(IEnumerable<>));
        // A list without a generic element type can't be checked and is accepted.
        if (item is not null)
            CheckModel(line, library.FindView(line, list.Template.Name), item.GenericTypeArguments[0]);
    });

    /// <summary>Binds an event to a method of a component in this view, written as "@Part.Method".</summary>
    private void BindToPart(ViewLine line, SceneObject node, BindingRule rule)
    {
        var dot = rule.Member.IndexOf('.');
        if (rule.Link != ViewLink.Calls || dot < 0)
            throw line.Error($"{rule.Member} isn't written as @Part.Method.");
        var name = rule.Member[1..dot];
        rule.Member = rule.Member[(dot + 1)..];
        WhenComplete(line, () =>
        {
            // The part may be created after this line. ViewBindings calls the method on this
            // receiver instead of the source.
            rule.Receiver = (SceneObject)FindPart(line, node, name, typeof(SceneObject));
            if (ViewTypes.FindReceiver(rule.Receiver, rule.Member) is null)
                throw line.Error($"No component of {name} has a method {rule.Member}.");
        });
    }

    private static void Check(ViewLine line, BindingRule rule, Property? target, Type model)
    {
        if (rule.Link == ViewLink.Calls)
        {
            // "context" and "active" have no target property, so they are refused here as well.
            if (target?.Type != typeof(UiEvent))
                throw line.Error($"{rule.Key} is no event.");
            if (MemberTable.Of(model).FindMethod(rule.Member) is null)
                throw line.Error($"{model.Name} has no method {rule.Member}.");
            return;
        }

        if (MemberTable.Of(model).FindProperty(rule.Member) is not { } source)
            throw line.Error($"{model.Name} has no property {rule.Member}.");
        // "active" takes a bool, and "context" takes any object.
        var type = target?.Type ?? (rule.Target is null ? typeof(bool) : typeof(object));
        if (target is { CanWrite: false })
            throw line.Error($"{rule.Key} can't be set.");
        if (BindingConverters.Find(source.Type, type, rule.Adapter, rule.Option) is null)
            throw line.Error($"{rule.Member} of {model.Name} is a {source.Type.Name}, which can't be converted to the {type.Name} {rule.Key}.");
        if (rule.Link != ViewLink.Shares)
            return;
        // The way back needs a member that can be set and an event that tells when the control has
        // changed.
        if (!source.CanWrite || rule.Target?.GetType().GetProperty(rule.Key)?.IsDefined(typeof(ChangeEventAttribute), inherit: true) != true)
            throw line.Error($"{rule.Key} and {rule.Member} can't be bound both ways: one of them can't be set or has no event for its changes.");
        // Without adapter or option, as ViewBindings.Follow does it for the way back.
        if (BindingConverters.Find(type, source.Type) is null)
            throw line.Error($"{rule.Key} can't be converted to the {source.Type.Name} {rule.Member} of {model.Name}.");
    }
}
