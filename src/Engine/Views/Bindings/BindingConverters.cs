/*
 * Builds conversion functions as expression trees, compiles them and caches them by source type,
 * target type, adapter and option. A lookup that finds no cached entry converts the value to what
 * the adapter takes, applies the adapter, then converts its result to the target type. If a step
 * has no conversion, the answer is null, and that is cached too.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Linq.Expressions;
using System.Reflection;
using Engine.Graphics;

namespace Engine.Views;

/// <summary>Creates the functions that convert values between view-models and views.</summary>
public static class BindingConverters
{
    private static readonly Dictionary<string, MethodInfo> Adapters = [];
    private static readonly ConcurrentDictionary<(Type From, Type To, string Adapter, string Option), Delegate?> Converters = [];

    /// <summary>Adds a static method that view files can name as a converter. Its second parameter, if any, is the option written there.</summary>
    public static void AddAdapter(MethodInfo method)
    {
        // Methods with another number of parameters are ignored, and adding the same method again
        // keeps the cache. Another method with the same name replaces the earlier one.
        if (method.GetParameters().Length is not (1 or 2) || Adapters.GetValueOrDefault(method.Name) == method)
            return;
        Adapters[method.Name] = method;
        // Cached functions may call a replaced method, and a cached null may stand for a name that
        // is only known now.
        Converters.Clear();
    }

    /// <returns>A function from one type to the other, or null if there is none.</returns>
    internal static Delegate? Find(Type from, Type to, string adapter = "", string option = "") =>
        Converters.GetOrAdd((from, to, adapter, option), static key => Create(key.From, key.To, key.Adapter, key.Option));

    private static Delegate? Create(Type from, Type to, string adapter, string option)
    {
        var value = Expression.Parameter(from);
        Expression? result = value;
        if (adapter == "!")
        {
            // For types other than bool, this tests for the default value: 0 and null give true,
            // but an empty string gives false.
            result = from == typeof(bool) ? Expression.Not(value) : Expression.Equal(value, Expression.Default(from));
        }
        else if (adapter.Length > 0)
        {
            if (!Adapters.TryGetValue(adapter, out var method))
                return null;
            var parameters = method.GetParameters();
            result = Convert(value, parameters[0].ParameterType);
            if (result is null)
                return null;
            // The option is parsed once, while the function is built, and becomes a constant in
            // it. That is why the cache key includes the option.
            result = parameters is [_, { ParameterType: var type }]
                ? Expression.Call(method, result, Expression.Constant(ValueParser.Parse(type, option), type))
                : Expression.Call(method, result);
        }
        result = Convert(result, to);
        return result is null ? null : Expression.Lambda(typeof(Func<,>).MakeGenericType(from, to), result, value).Compile();
    }

    /// <summary>
    /// Returns null if there is no conversion. The order counts: identical types come first, so
    /// that strings get their null check.
    /// </summary>
    private static Expression? Convert(Expression value, Type to)
    {
        if (value.Type == to)
            // Views never have to handle null texts.
            return to == typeof(string) ? Expression.Coalesce(value, Expression.Constant("")) : value;
        if (to.IsAssignableFrom(value.Type))
            return Expression.Convert(value, to);
        if (to == typeof(string))
        {
            // Enums have no conversion to text here and need an adapter that takes them.
            return value.Type.IsAssignableTo(typeof(IFormattable)) && !value.Type.IsEnum
                ? Expression.Call(((Func<IFormattable, string>)Format).Method, Expression.Convert(value, typeof(IFormattable)))
                : null;
        }
        // View-models refer to sprites by name.
        if (value.Type == typeof(string) && to == typeof(Sprite))
            return Expression.Call(((Func<string?, Sprite?>)FindSprite).Method, value);
        // For booleans, an object is converted to whether it exists.
        if (to == typeof(bool))
            return value.Type.IsValueType ? null : Expression.NotEqual(value, Expression.Constant(null, value.Type));
        // Enums count as numbers. The conversion is unchecked: 2.7 becomes the integer 2, and 300
        // becomes the byte 44.
        return IsNumber(value.Type) && IsNumber(to) ? Expression.Convert(value, to) : null;
    }

    private static Sprite? FindSprite(string? name) => string.IsNullOrEmpty(name) ? null : SpriteLibrary.Find(name);

    /// <summary>
    /// Decimal isn't a primitive type, so it doesn't count.
    /// </summary>
    private static bool IsNumber(Type type) => type.IsEnum || (type.IsPrimitive && type != typeof(bool) && type != typeof(char));

    private static string Format(IFormattable value) => value.ToString(null, CultureInfo.InvariantCulture);
}
