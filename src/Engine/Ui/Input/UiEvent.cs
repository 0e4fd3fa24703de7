namespace Engine.Ui;

/// <summary>An event of a control. Listeners can be added and removed while it is raised.</summary>
public sealed class UiEvent
{
    private Action? _listeners;

    public void AddListener(Action listener) => _listeners += listener;

    public void RemoveListener(Action listener) => _listeners -= listener;

    internal bool HasListeners => _listeners is not null;

    public void Invoke() => _listeners?.Invoke();
}
