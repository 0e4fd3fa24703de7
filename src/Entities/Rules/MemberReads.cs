using System.Reflection;

namespace Game.Common.Entities;

/// <summary>
/// Generated for each class whose members rules may read. Contains a line for each computed member with the members that it reads:
/// "Member: Read1 Read2". Virtual and interface members read their implementations.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class MemberReadsAttribute(string lines) : Attribute
{
    public string Lines { get; } = lines;
}

/// <summary>
/// Marks an assembly that the entity generators have processed: its entity setters report changes, and its computed members export what
/// they read. Lists the referenced assemblies with the same attribute.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class AssemblyIsWeavedAttribute(params string[] references) : Attribute
{
    public string[] References { get; } = references;
}

/// <summary>What computed members read, in all assemblies found so far. Access requires the lock of <see cref="MetatypeCache"/>.</summary>
internal static class MemberReads
{
    private static readonly HashSet<Assembly> Included = [];
    private static readonly Dictionary<string, List<string>> Reads = [];

    /// <summary>Adds an assembly with its references. Returns whether it is new and has the <see cref="AssemblyIsWeavedAttribute"/>.</summary>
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

    /// <summary>Returns the property's name in each class that declares it, since a rule may read it through any of them.</summary>
    public static IEnumerable<string> NamesOf(PropertyInfo property)
    {
        foreach (var type in property.DeclaringType!.WithBases())
        {
            if (type == property.DeclaringType || type.GetProperties(PropertyJointInfo.DeclaredOnly).Any(other => other.Name == property.Name))
                yield return $"{(type.IsGenericType ? type.GetGenericTypeDefinition() : type).FullName}.{property.Name}";
        }
    }
}
