/*
 * Accepts analytics calls and does nothing, with one object serving as both the system and its
 * shared properties, so no state builds up.
 */
using Client.Platform;

namespace Visual;

/// <summary>Discards all analytics.</summary>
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
