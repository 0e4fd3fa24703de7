using System.Globalization;
using Core.Reflection;

namespace Core.Client.Vellum.LevelEditorComponents;

public sealed record DataItem(string Name, string Value);

/// <summary>Values that an object of a level carries by their names. Matches don't read them: they are for those who build levels.</summary>
public class DataListComponent : TankoBase
{
    /// <summary>The first one of a name counts.</summary>
    public List<DataItem> Data { get; } = [];

    public void AddValue(string itemName, object value) => Data.Add(new DataItem(itemName, Convert(value)));

    /// <summary>Reads text, whole numbers and lists of them.</summary>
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

    /// <summary>None at all if one of them isn't a number.</summary>
    private static int[] ReadNumbers(string text)
    {
        var parts = text.Split([',', ';'], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new int[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (!int.TryParse(parts[i], NumberStyles.Integer, CultureInfo.InvariantCulture, out numbers[i]))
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

/// <summary>Marks an object of a level as one that comes and goes.</summary>
public sealed class SituationalObjectEditor : DataListComponent
{
    public SituationalObjectType SituationalObjectType { get; set; }

    /// <summary>Whatever else the tools know about it.</summary>
    public object? JToken { get; set; }
}

/// <summary>Any one value.</summary>
public sealed class DataTanko : TankoBase
{
    public object? Data { get; set; }
}
