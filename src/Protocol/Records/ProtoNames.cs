/*
 * Builds full type names for error texts, calling itself for array elements and generic arguments.
 */
namespace Game.Common.Protocol;

/// <summary>Types as error texts name them.</summary>
internal static class ProtoNames
{
    public static string Of(Type type)
    {
        if (type.IsArray)
            return $"{Of(type.GetElementType()!)}[]";
        var name = (type.IsGenericType ? type.GetGenericTypeDefinition().FullName! : type.FullName!).Replace('+', '.');
        // Cuts the arity suffix at the backtick: a dictionary from int to string becomes
        // System.Collections.Generic.Dictionary<System.Int32, System.String>.
        return type.IsGenericType ? $"{name[..name.IndexOf('`')]}<{string.Join(", ", type.GetGenericArguments().Select(Of))}>" : name;
    }
}
