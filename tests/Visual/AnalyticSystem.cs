using Client.Platform;

namespace Visual;

/// <summary>Hears of everything and tells nobody.</summary>
public sealed class AnalyticSystem : IAnalyticSystem, IAnalyticSharedProperties
{
    public IAnalyticSharedProperties Properties => this;

    public void Initialize()
    {
    }

    public void SetUserId(long userId)
    {
    }

    public void Set(SharedProperty property, object? value)
    {
    }

    public void Unset(SharedProperty property)
    {
    }
}
