namespace Engine.Views;

/// <summary>What a view file says about one binding. Copies of a template get their own, with their own targets.</summary>
[Authored]
internal sealed class BindingRule
{
    /// <summary>None for the object itself, whose only property is whether it is active.</summary>
    public Component? Target { get; set; }

    /// <summary>A property, or an event.</summary>
    public string Key { get; set; } = "";

    public ViewLink Link { get; set; }

    /// <summary>The member of the view-model.</summary>
    public string Member { get; set; } = "";

    /// <summary>A component of this view whose method is called, instead of one of the view-model.</summary>
    public SceneObject? Receiver { get; set; }

    /// <summary>How the value is changed on its way: "!" or the name of an adapter.</summary>
    public string Adapter { get; set; } = "";

    public string Option { get; set; } = "";
}
