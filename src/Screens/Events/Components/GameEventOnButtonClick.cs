/*
 * Publishes a game event for each click on a button of the same object, either without an argument
 * or with an int or a string. Waking up looks for the button; enabling and disabling then add and
 * remove the listener, so clicks count only while the component is enabled.
 */
using Engine.Ui;

namespace Core.Client.Vellum.UI.Components;

/// <summary>Publishes an event when its button is clicked: "+ GameEventOnButtonClickNoParams EventType=GameViewEventBackButtonClick".</summary>
public sealed class GameEventOnButtonClickNoParams : GameEventComponentBase
{
    private Button? _button;

    protected override void OnAwake() => _button = SceneObject.GetComponent<Button>();

    /// <summary>
    /// Does nothing if no button was found.
    /// </summary>
    protected override void OnEnable() => _button?.Click.AddListener(FireEvent);

    protected override void OnDisable() => _button?.Click.RemoveListener(FireEvent);
}

/// <inheritdoc cref="GameEventOnButtonClickNoParams"/>
public abstract class GameEventOnButtonClickParamBase<T> : GameEventComponentWithParamBase<T>
{
    private Button? _button;

    protected override void OnAwake() => _button = SceneObject.GetComponent<Button>();

    protected override void OnEnable() => _button?.Click.AddListener(FireEvent);

    protected override void OnDisable() => _button?.Click.RemoveListener(FireEvent);
}

public sealed class GameEventOnButtonClickInt : GameEventOnButtonClickParamBase<int>;

public sealed class GameEventOnButtonClickString : GameEventOnButtonClickParamBase<string>;
