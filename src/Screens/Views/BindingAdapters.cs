using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Core.Client.Vellum.UI.Binding;

/// <summary>
/// Marks a conversion for bindings in view files: a public method of a static class that takes the value and, if needed, one option.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class BindingAdapterAttribute : Attribute
{
    public static List<MethodInfo> GetAllAdapters(Predicate<Assembly> assemblyPredicate)
    {
        var classes = AppDomain.CurrentDomain.GetAssemblies()
            .Where(assembly => assemblyPredicate(assembly))
            .SelectMany(TypesOf)
            .Where(static type => type is { IsAbstract: true, IsSealed: true });
        return [.. classes.SelectMany(static type => type.GetMethods()).Where(static method => method.IsDefined(typeof(BindingAdapterAttribute)))];
    }

    private static Type[] TypesOf(Assembly assembly)
    {
        try
        {
            return assembly.GetTypes();
        }
        catch (ReflectionTypeLoadException error) when (error.LoaderExceptions is [{ } first, ..])
        {
            throw first;
        }
    }
}

public static class BindingAdapters
{
    [BindingAdapter]
    public static string FromFloatToStringWithFormat(float valueIn, string format) =>
        valueIn.ToString(format, CultureInfo.CurrentCulture);

    [BindingAdapter]
    public static Vector2 FromVector3ToVector2(Vector3 valueIn) => new(valueIn.X, valueIn.Y);

    /// <summary>Returns the first line of a text, such as a number without the word below it.</summary>
    [BindingAdapter]
    public static string ToFirstLine(string valueIn) => valueIn?.Split("<br>")[0] ?? "";
}
