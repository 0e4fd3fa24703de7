namespace Game.Client.DevTools;

/// <summary>Something that developers can do to a running game.</summary>
public interface IDevTool
{
    /// <summary>On its button.</summary>
    string Name { get; }

    /// <summary>Whether it would do anything here and now. What would not is left out.</summary>
    bool IsOffered => true;

    void Use();
}

/// <summary>Happens once when it is used.</summary>
public interface IDevToolAction : IDevTool;

/// <summary>Is on or off; using it flips it.</summary>
public interface IDevToolToggle : IDevTool
{
    /// <summary>The present value at once, then every new one.</summary>
    IObservable<bool> StateStream { get; }
}
