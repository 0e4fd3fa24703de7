using Core.Client.Utilities;
using Engine.Input;

namespace Client.Platform;

/// <summary>Controls whether several touches are handled at once. Matches need two; elsewhere, additional touches are accidental.</summary>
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
