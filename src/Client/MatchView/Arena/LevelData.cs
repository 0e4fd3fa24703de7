using System.Globalization;
using Core.Reflection;

namespace Core.Client.Vellum.LevelEditorComponents;

public sealed record DataItem(string Name, string Value);

/// <summary>Named values of an object in a level. They are for level design; matches don't read them.</summary>
public class DataListComponent : TankoBase
{
    /// <summary>The values. If a name occurs twice, the first one counts.</summary>
    public List<DataItem> Data { get; } = [];

    public void AddValue(string itemName, object value) => Data.Add(new DataItem(itemName, Convert(value)));

    /// <summary>Returns a value as a string, an int, a byte or an array of ints. Other types throw.</summary>
    public T? GetValue<T>(string itemName, T? defaultValue = default)
    {
        if (Data.Find(item => item.Name == itemName) is not { } item)
            return defaultValue;
        if (typeof(T) == typeof(int[]))
            return (T)(object)ReadNumbers(item.Value);
        if (typeof(T) == typeof(int))
            return int.TryParse(item.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? (T)(object)number : defaultValue;
        if (typeof(T) == typeof(byte))
            return byte.TryParse(item.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? (T)(object)number : defaultValue;
        if (typeof(T) == typeof(string))
            return string.IsNullOrEmpty(item.Value) ? defaultValue : (T)(object)item.Value;
        throw new InvalidOperationException($"Type {typeof(T).TypeName()} is not supported!");
    }

    private static string Convert(object value) => value is int[] numbers
        ? string.Join(',', numbers)
        : System.Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    /// <summary>Returns an empty array if any part isn't a number.</summary>
    private static int[] ReadNumbers(string text)
    {
        var fields = text.Split([',', ';'], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new int[fields.Length];
        for (var i = 0; i < fields.Length; i++)
        {
            if (!int.TryParse(fields[i], NumberStyles.Integer, CultureInfo.InvariantCulture, out numbers[i]))
                return [];
        }
        return numbers;
    }
}

public enum SituationalObjectType
{
    None,
    Activatable,
    PulledCollector,
    PulledCollectorGoalZone,
}

/// <summary>Marks an object of a level that isn't there all the time.</summary>
public sealed class SituationalObjectEditor : DataListComponent
{
    public SituationalObjectType SituationalObjectType { get; set; }

    /// <summary>Additional data of the level tools.</summary>
    public object? JToken { get; set; }
}

/// <summary>A component that holds any value.</summary>
public sealed class DataTanko : TankoBase
{
    public object? Data { get; set; }
}
