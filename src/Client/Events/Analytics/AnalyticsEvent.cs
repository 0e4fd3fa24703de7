using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using Screens.Events;

namespace Client.Events.Analytics;

/// <summary>Reaches the analytics service under a name of its own.</summary>
public interface IAnalyticsEvent : IGameEvent;

public interface IAnalyticsEventWithParams : IAnalyticsEvent
{
    IReadOnlyDictionary<string, object?> Parameters { get; }
}

/// <summary>An event whose declared values are sent along.</summary>
public abstract record AnalyticsEventWithParams : IAnalyticsEventWithParams
{
    /// <summary>In the order of their declaration.</summary>
    public IReadOnlyDictionary<string, object?> Parameters
    {
        get
        {
            var type = GetType();
            return new OrderedDictionary<string, object?>(type.GetConstructors()[0].GetParameters().Select(parameter => KeyValuePair.Create(
                JsonNamingPolicy.SnakeCaseLower.ConvertName(parameter.Name!), type.GetProperty(parameter.Name!)!.GetValue(this))));
        }
    }
}

/// <summary>Enters an event into the catalogue, at the place of its line.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AnalyticsEventAttribute(string name, [CallerLineNumber] int line = 0) : Attribute
{
    public string Name => name;

    public int Line => line;
}

public static class AnalyticsEvent
{
    public static IEnumerable<(Type Type, string Name, bool HasParameters)> Enumerate() =>
        from type in typeof(AnalyticsEvent).Assembly.GetTypes()
        let entry = type.GetCustomAttribute<AnalyticsEventAttribute>()
        where entry is not null
        orderby entry.Line
        select (type, entry.Name, type.IsSubclassOf(typeof(AnalyticsEventWithParams)));
}
