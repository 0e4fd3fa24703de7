namespace Engine.Ui;

/// <summary>A component that is notified of changes to its rectangle, even if its object has never been active.</summary>
public interface IRectListener
{
    /// <summary>Called when the size or the pivot has changed.</summary>
    void OnRectChanged()
    {
    }

    /// <summary>Called when children were added, removed or reordered.</summary>
    void OnChildrenChanged()
    {
    }
}
