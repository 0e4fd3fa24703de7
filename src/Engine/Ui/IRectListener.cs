namespace Engine.Ui;

/// <summary>What a component hears of its rectangle, even if it has never woken.</summary>
public interface IRectListener
{
    /// <summary>The size or the pivot is another one.</summary>
    void OnRectChanged()
    {
    }

    /// <summary>Children have come, gone or changed places.</summary>
    void OnChildrenChanged()
    {
    }
}
