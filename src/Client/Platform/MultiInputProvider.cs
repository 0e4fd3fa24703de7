using Core.Client.Utilities;
using Engine.Input;

namespace Client.Platform;

/// <summary>Whether several fingers count at the same time. Matches are steered with two; everywhere else they only press by accident.</summary>
public interface IMultiInputProvider : IService
{
    bool IsMultiTouchEnabled { get; set; }
}

public sealed class MultiInputProvider : IMultiInputProvider
{
    public bool IsMultiTouchEnabled
    {
        get => GameInput.IsMultiTouchEnabled;
        set => GameInput.IsMultiTouchEnabled = value;
    }

    public void Reset() => IsMultiTouchEnabled = false;

    public void Dispose() => Reset();
}
