/*
 * Publishes a game event from OnEnable, which relies on Awake having created it. FireEvent throws
 * if there is none, for instance when the string parameter is null.
 */
namespace Core.Client.Vellum.UI.Components;

/// <summary>Publishes an event whenever its object is enabled.</summary>
public sealed class GameEventOnEnableNoParams : GameEventComponentBase
{
    protected override void OnEnable() => FireEvent();
}

/// <inheritdoc cref="GameEventOnEnableNoParams"/>
public abstract class GameEventOnEnableParamBase<T> : GameEventComponentWithParamBase<T>
{
    protected override void OnEnable() => FireEvent();
}

public sealed class GameEventOnEnableInt : GameEventOnEnableParamBase<int>;

public sealed class GameEventOnEnableString : GameEventOnEnableParamBase<string>;
