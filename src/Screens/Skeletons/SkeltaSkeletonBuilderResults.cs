/*
 * Holds the built figures together with the descriptor they were made from. The base class
 * disposes whatever figures its subclass passes to it, while the subclasses expose them by side
 * and by kind. Disposing doesn't touch the shared data: the descriptor has to go to the manager's
 * Release as well. PlayerSkeltaBody works on top of a player result and switches animation by
 * visibility.
 */
namespace Screens.Skeletons;

/// <summary>A result that an <see cref="ISkeltaNotifier"/> can report.</summary>
public interface ISkeltaResult;

/// <summary>Figures that belong to the caller, who has to dispose them and release their descriptor.</summary>
public interface ISkeltaSkeletonBuilderResult : ISkeltaResult, IDisposable
{
    ISkeltaSkeletonDescriptor Descriptor { get; }
}

/// <summary>
/// Entries may be null, because a player can be built with only one side.
/// </summary>
public abstract class SkeltaSkeletonBuilderResult<T>(ISkeltaSkeletonDescriptor descriptor, params T?[] objects)
    : ISkeltaSkeletonBuilderResult
    where T : class, ISkeltaObject
{
    public ISkeltaSkeletonDescriptor Descriptor { get; } = descriptor;

    /// <summary>
    /// Destroys the scene objects only; the manager goes on counting an owner until Release is
    /// called.
    /// </summary>
    public void Dispose()
    {
        foreach (var one in objects)
            one?.Dispose();
        GC.SuppressFinalize(this);
    }
}

public sealed class PlayerSkeltaSkeletonBuilderResult(
    ISkeltaSkeletonAnimation? front, ISkeltaSkeletonAnimation? back, ISkeltaSkeletonDescriptor descriptor)
    : SkeltaSkeletonBuilderResult<ISkeltaSkeletonAnimation>(descriptor, front, back)
{
    public ISkeltaSkeletonAnimation? Front { get; } = front;

    public ISkeltaSkeletonAnimation? Back { get; } = back;
}

public sealed class PlayerSkeltaSkeletonUIBuilderResult(
    ISkeltaSkeletonGraphic? front, ISkeltaSkeletonGraphic? back, ISkeltaSkeletonDescriptor descriptor)
    : SkeltaSkeletonBuilderResult<ISkeltaSkeletonGraphic>(descriptor, front, back)
{
    public ISkeltaSkeletonGraphic? Front { get; } = front;

    public ISkeltaSkeletonGraphic? Back { get; } = back;
}

public sealed class StaticSkeltaSkeletonBuilderResult(ISkeltaSkeletonAnimation? animation, ISkeltaSkeletonDescriptor descriptor)
    : SkeltaSkeletonBuilderResult<ISkeltaSkeletonAnimation>(descriptor, animation)
{
    public ISkeltaSkeletonAnimation? Animation { get; } = animation;
}

public sealed class StaticSkeltaSkeletonUIBuilderResult(ISkeltaSkeletonGraphic? animation, ISkeltaSkeletonDescriptor descriptor)
    : SkeltaSkeletonBuilderResult<ISkeltaSkeletonGraphic>(descriptor, animation)
{
    public ISkeltaSkeletonGraphic? Animation { get; } = animation;
}

/// <summary>The front and the back of a player's figure in a match.</summary>
public sealed class PlayerSkeltaBody(PlayerSkeltaSkeletonBuilderResult result)
{
    /// <summary>
    /// Needs both sides: a result that was requested with Front or Back alone throws here.
    /// </summary>
    private readonly ISkeltaSkeletonAnimation _front = result.Front ?? throw new ArgumentException("Invalid Skelta Result");
    private readonly ISkeltaSkeletonAnimation _back = result.Back ?? throw new ArgumentException("Invalid Skelta Result");

    /// <summary>
    /// One visible side is enough.
    /// </summary>
    public bool IsVisible() => _front.IsVisible || _back.IsVisible;

    /// <summary>Stops the animation of a side that no camera sees.</summary>
    public void CheckVisibility()
    {
        // Has to be called repeatedly, since nothing here watches visibility. A side that comes
        // into view moves again at the next call.
        _front.IsEnabled = _front.IsVisible;
        _back.IsEnabled = _back.IsVisible;
    }
}
