namespace Engine.Ui;

/// <summary>What a control tells. Listeners may come and go while it is told.</summary>
public sealed class UiEvent
{
    private Action? _listeners;

    public void AddListener(Action listener) => _listeners += listener;

    public void RemoveListener(Action listener) => _listeners -= listener;

    internal bool IsHeard => _listeners is not null;

    public void Invoke() => _listeners?.Invoke();
}
