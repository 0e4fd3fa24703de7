using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;

namespace Core.Reflection;

public static partial class ExtensionsReflection
{
    public static string GetTypeName(this object target) => target.GetType().TypeName();

    /// <summary>Returns a readable name for logs and errors: <c>List&lt;string&gt;</c>, <c>int[]</c>, <c>Game.Client.Shop.Slot</c>.</summary>
    public static string TypeName(this Type type)
    {
        if (Nullable.GetUnderlyingType(type) is { } value)
            return value.Name + "?";
        if (type.IsArray)
            return type.GetElementType()!.TypeName() + "[]";
        if (type.IsGenericType && type.Name.IndexOf('`') is var arity and >= 0)
            return type.Name[..arity] + Arguments(type.GetGenericArguments());
        return type.Name switch
        {
            "String" => "string",
            "Int32" => "int",
            "Decimal" => "decimal",
            "Object" => "object",
            "Void" => "void",
            _ => string.IsNullOrWhiteSpace(type.FullName) ? type.Name : type.FullName.Replace('+', '.'),
        };
    }

    /// <summary>Returns the declaration of a method, or a call such as <c>TryGet&lt;int&gt;(key, out value)</c>.</summary>
    /// <param name="isCall">Whether to return a call: the name, the generic arguments and the names of the parameters.</param>
    /// <param name="forceStatic">Whether to declare an instance method as static.</param>
    /// <param name="forceExtension">Whether to declare the method as an extension.</param>
    public static string GetSignature(this MethodInfo method, bool isCall = false, bool forceStatic = false, bool forceExtension = false)
    {
        var text = new StringBuilder();
        if (!isCall)
        {
            text.Append(method.IsPublic ? "public " : method.IsPrivate ? "private " : method.IsAssembly ? "internal " : "");
            text.Append(method.IsFamily ? "protected " : "").Append(method.IsStatic || forceStatic ? "static " : "");
            text.Append(method.ReturnType.TypeName()).Append(' ');
        }

        text.Append(method.Name);
        if (method.IsGenericMethod)
            text.Append(Arguments(method.GetGenericArguments()));
        var isExtension = forceExtension || method.IsDefined(typeof(ExtensionAttribute), inherit: false);
        var parameters = method.GetParameters()
            .Select(parameter => isCall ? GetPassingKeyword(parameter) + parameter.Name : Declaration(parameter, isExtension));
        text.Append('(').AppendJoin(", ", parameters).Append(')');
        if (!isCall && method.IsGenericMethod)
            text.AppendJoin("", method.GetGenericArguments().SelectMany(Constraints));
        return text.ToString();
    }

    private static string Arguments(Type[] types) => $"<{string.Join(", ", types.Select(TypeName))}>";

    private static string GetPassingKeyword(ParameterInfo parameter) =>
        !parameter.ParameterType.IsByRef ? "" : parameter.IsOut ? "out " : "ref ";

    private static string Declaration(ParameterInfo parameter, bool isExtension)
    {
        var isTarget = isExtension && parameter.Position == 0;
        var isParams = !isTarget && parameter.IsDefined(typeof(ParamArrayAttribute));
        var type = parameter.ParameterType;
        return (isTarget ? "this " : "") + GetPassingKeyword(parameter) + (isParams ? "params " : "")
            + (type.IsByRef ? type.GetElementType()! : type).TypeName() + " " + parameter.Name;
    }

    /// <summary>Returns the constraints of a type parameter. A concrete type argument has none.</summary>
    private static IEnumerable<string> Constraints(Type argument) =>
        argument.IsGenericParameter
            ? argument.GetGenericParameterConstraints().Select(constraint => $" where {argument.TypeName()} : {constraint.TypeName()}")
            : [];
}
