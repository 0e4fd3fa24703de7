using Engine;
using Engine.Input;
using Engine.Ui;

namespace Screens.Widgets.Texts;

/// <summary>Shows the name of a key in the text on its object.</summary>
public sealed class KeyName : Component
{
    public Key Key { get; set; }

    protected override void Awake() => SceneObject.GetComponent<Label>()?.Text = KeyNames.Of(Key);
}
