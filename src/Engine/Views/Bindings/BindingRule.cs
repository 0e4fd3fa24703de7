namespace Engine.Views;

/// <summary>A binding as a view file declares it. Copies of a template get copies of its rules, with their own targets.</summary>
[Authored]
internal sealed class BindingRule
{
    /// <summary>The component to bind. Null means the object itself, of which only "active" can be bound.</summary>
    public Component? Target { get; set; }

    /// <summary>The name of the property or event.</summary>
    public string Key { get; set; } = "";

    public ViewLink Link { get; set; }

    /// <summary>The name of the property or method in the view-model.</summary>
    public string Member { get; set; } = "";

    /// <summary>An object of this view with a component whose method is called. Null means a method of the view-model.</summary>
    public SceneObject? Receiver { get; set; }

    /// <summary>"!" or the name of a method that converts the value.</summary>
    public string Adapter { get; set; } = "";

    public string Option { get; set; } = "";
}
