namespace Game.Common.Entities;

/// <summary>Spells types for logs and messages: arguments written out, nesting shown with a point.</summary>
public static class TypeNameFormatter
{
    public static string GetTypeShortName(Type type) => Format(type, static type => type.Name, GetTypeShortName);

    public static string GetTypeFullName(Type type) => Format(type, static type => type.FullName!, GetTypeFullName);

    /// <summary>Names and arguments without any sign between them.</summary>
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
