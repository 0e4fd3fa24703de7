/*
 * Turns methods, stack frames and whole object graphs into one-line text. PrettyPrint picks a
 * format by runtime type and recurses through Entries and Members, so nested values come out
 * inside their parents. Its case order matters: strings and dictionaries are enumerable too, so
 * they must be tested before the general sequence case. GetStackTrace sends its frame descriptions
 * through the same method and therefore returns a bracketed list of quoted strings.
 */
using System.Collections;
using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Game.Common.Helpers;

/// <summary>Formats methods, stack traces and values for diagnostics.</summary>
public static class TraceHelper
{
    private const BindingFlags PublicMembers = BindingFlags.Public | BindingFlags.Instance;

    /// <summary>
    /// Methods without a declaring type get the bare prefix and no colons, as in "T_NULLRun" for a
    /// method named Run.
    /// </summary>
    public static string ToString(MethodBase target) =>
        target.DeclaringType is { } type ? $"{type.Name}::{target.Name}" : "T_NULL" + target.Name;

    /// <summary>Returns the name of a method on the call stack: 0 is the caller, 1 its caller.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetMethodName(int frameOffset) =>
        new StackFrame(frameOffset + 1).GetMethod() is { } method ? ToString(method) : "<null>";

    /// <summary>
    /// The trace skips one frame, which is this method's own. If it were inlined, that frame would
    /// vanish and the caller would be skipped instead.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetStackTrace() =>
        new StackTrace(1, fNeedFileInfo: true).GetFrames() is { Length: > 0 } frames
            ? PrettyPrint(frames.Select(Describe))
            : "GetFrames return NULL.";

    /// <summary>Formats a value and all its public members on one line. Circular references are not supported.</summary>
    public static string PrettyPrint(object? data) => data switch
    {
        null => "<null>",
        string text => $"\"{text}\"",
        ValueType value => value.ToString()!,
        IDictionary map => $"{{ {Join(Entries(map), ", ")} }}",
        IEnumerable items => $"[{Join(items.Cast<object?>().Select(PrettyPrint), ", ")}]",
        _ => $"{data.GetType().Name} {{ {Join(Members(data), ", ")} }}",
    };

    public static string Join(IEnumerable<string> strings, string s) => string.Join(s, strings);

    /// <summary>
    /// Without debug symbols the file name is null and the line number 0, so a frame reads like
    /// "Polygon::Inflate 0".
    /// </summary>
    private static string Describe(StackFrame frame) =>
        $"{(frame.GetMethod() is { } method ? ToString(method) : "<null>")} {frame.GetFileName()}{frame.GetFileLineNumber()}";

    private static IEnumerable<string> Entries(IDictionary map)
    {
        // The explicit type makes the loop cast each element; the non-generic enumerator yields
        // plain objects.
        foreach (DictionaryEntry entry in map)
            yield return $"{PrettyPrint(entry.Key)}: {PrettyPrint(entry.Value)}";
    }

    private static IEnumerable<string> Members(object data)
    {
        var type = data.GetType();
        // Indexers are left out because reading them needs arguments, and properties without a
        // public getter are skipped.
        var properties = type.GetProperties(PublicMembers)
            .Where(static property => property.GetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0)
            .Select(property => (property.Name, Value: property.GetValue(data)));
        var fields = type.GetFields(PublicMembers).Select(field => (field.Name, Value: field.GetValue(data)));
        return properties.Concat(fields).Select(static member => $"{member.Name}: {PrettyPrint(member.Value)}");
    }
}
