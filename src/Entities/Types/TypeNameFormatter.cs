namespace Game.Common.Entities;

/// <summary>Formats type names for logs and messages, with type arguments, and with dots between nested types.</summary>
public static class TypeNameFormatter
{
    public static string GetTypeShortName(Type type) => Format(type, static type => type.Name, GetTypeShortName);

    public static string GetTypeFullName(Type type) => Format(type, static type => type.FullName!, GetTypeFullName);

    /// <summary>Returns the names of the type and its arguments without separators.</summary>
    public static string GetShortFlatTypeName(Type type) =>
        type.IsGenericType
            ? WithoutArity(type.Name) + string.Concat(type.GenericTypeArguments.Select(GetShortFlatTypeName))
            : type.Name;

    internal static string WithoutArity(string name)
    {
        var mark = name.IndexOf('`');
        return mark < 0 ? name : name[..mark];
    }

    private static string Format(Type type, Func<Type, string> name, Func<Type, string> argumentName)
    {
        var text = type switch
        {
            { IsGenericTypeDefinition: true } =>
                $"{WithoutArity(name(type))}<{new string(',', type.GetGenericArguments().Length - 1)}>",
            { IsGenericType: true } =>
                $"{WithoutArity(name(type.GetGenericTypeDefinition()))}<{string.Join(", ", type.GenericTypeArguments.Select(argumentName))}>",
            _ => name(type),
        };
        return text.Replace('+', '.');
    }
}
