using Engine;
using Engine.Input;
using Engine.Ui;

namespace Screens.Widgets.Texts;

/// <summary>Writes what is printed on a key.</summary>
public sealed class KeyName : Component
{
    public Key Key { get; set; }

    protected override void Awake() => SceneObject.GetComponent<Label>()?.Text = KeyNames.Of(Key);
}
