namespace Game.Client.DevTools;

/// <summary>A tool that developers can use in a running game.</summary>
public interface IDevTool
{
    /// <summary>The text of the tool's button.</summary>
    string Name { get; }

    /// <summary>Whether the tool has any effect in the current situation. If not, its button is hidden.</summary>
    bool IsOffered => true;

    void Use();
}

/// <summary>A tool that performs an action each time it is used.</summary>
public interface IDevToolAction : IDevTool;

/// <summary>A tool that is on or off. Using it toggles its state.</summary>
public interface IDevToolToggle : IDevTool
{
    /// <summary>Emits the current value on subscription, and then every change.</summary>
    IObservable<bool> StateStream { get; }
}
