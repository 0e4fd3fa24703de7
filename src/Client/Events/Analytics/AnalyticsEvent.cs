using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using Screens.Events;

namespace Client.Events.Analytics;

/// <summary>An event that is sent to the analytics service, under a name from the catalogue.</summary>
public interface IAnalyticsEvent : IGameEvent;

public interface IAnalyticsEventWithParams : IAnalyticsEvent
{
    IReadOnlyDictionary<string, object?> Parameters { get; }
}

/// <summary>An event that is sent with the parameters of its constructor.</summary>
public abstract record AnalyticsEventWithParams : IAnalyticsEventWithParams
{
    /// <summary>The parameters, in the order of their declaration.</summary>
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

/// <summary>Adds an event to the catalogue, which is sorted by the lines of these attributes.</summary>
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
