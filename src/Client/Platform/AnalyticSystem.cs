namespace Client.Platform;

/// <summary>Keeps what is known of the user. Nothing leaves this machine.</summary>
public sealed class AnalyticSystem : IAnalyticSystem, IAnalyticSharedProperties
{
    private readonly Dictionary<SharedProperty, object?> _properties = [];

    public IAnalyticSharedProperties Properties => this;

    public void Initialize()
    {
    }

    public void SetUserId(long userId)
    {
    }

    public void Set(SharedProperty property, object? value) => _properties[property] = value;

    public void Unset(SharedProperty property) => _properties.Remove(property);
}
