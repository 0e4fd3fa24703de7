using System.Reflection;

namespace Game.Common.Entities;

/// <summary>
/// Generated for each class whose members rules may read: one line per computed member, "Member: what it reads". A member that
/// others override or implement reads its implementations.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class MemberReadsAttribute(string lines) : Attribute
{
    public string Lines { get; } = lines;
}

/// <summary>
/// Marks an assembly whose entity setters report to the node and whose computed members export what they read, and names the
/// assemblies of this kind that it uses.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class AssemblyIsWeavedAttribute(params string[] references) : Attribute
{
    public string[] References { get; } = references;
}

/// <summary>What computed members read, over all assemblies met so far. Used under the lock of the metatypes.</summary>
internal static class MemberReads
{
    private static readonly HashSet<Assembly> Included = [];
    private static readonly Dictionary<string, List<string>> Reads = [];

    /// <summary>True when the assembly was new and told something.</summary>
    public static bool Include(Assembly assembly)
    {
        if (!Included.Add(assembly) || assembly.GetCustomAttribute<AssemblyIsWeavedAttribute>() is not { } marker)
            return false;
        foreach (var attribute in assembly.GetCustomAttributes<MemberReadsAttribute>())
        {
            foreach (var line in attribute.Lines.Split('\n'))
            {
                var colon = line.IndexOf(':');
                var member = line[..colon];
                if (!Reads.TryGetValue(member, out var reads))
                    Reads[member] = reads = [];
                reads.AddRange(line[(colon + 1)..].Split(' ', StringSplitOptions.RemoveEmptyEntries));
            }
        }
        foreach (var reference in marker.References)
            Include(Assembly.Load(reference));
        return true;
    }

    public static HashSet<string> Closure(IEnumerable<string> members)
    {
        var all = new HashSet<string>();
        var waiting = new Stack<string>(members);
        while (waiting.TryPop(out var member))
        {
            if (!all.Add(member) || !Reads.TryGetValue(member, out var reads))
                continue;
            foreach (var read in reads)
                waiting.Push(read);
        }
        return all;
    }

    /// <summary>The property under the name of each class that declares it: a rule may read it as any of them.</summary>
    public static IEnumerable<string> NamesOf(PropertyInfo property)
    {
        foreach (var type in property.DeclaringType!.WithBases())
        {
            if (type == property.DeclaringType || type.GetProperties(PropertyJointInfo.DeclaredOnly).Any(other => other.Name == property.Name))
                yield return $"{(type.IsGenericType ? type.GetGenericTypeDefinition() : type).FullName}.{property.Name}";
        }
    }
}
