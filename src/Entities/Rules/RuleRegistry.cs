using System.Reflection;

namespace Game.Common.Entities;

/// <summary>
/// The rules activated in this process, and the properties that each of them reads. Rules, entity classes and assemblies may be added in any
/// order: each addition updates the rules of the classes and of the joints.
/// </summary>
internal static class RuleRegistry
{
    private static readonly Dictionary<string, int> Ids = [];
    private static readonly List<Reader> Readers = [];
    private static readonly List<(Type ForType, Rule Rule)> Activated = [];
    private static readonly Dictionary<string, Member> Members = [];
    private static volatile int _version;
    private static volatile int _words;

    /// <summary>Incremented when joints get new rules. Matches then determine again which rules a change reaches.</summary>
    public static int Version => _version;

    /// <summary>The number of words that <see cref="RuleBits"/> need for all rules.</summary>
    public static int Words => _words;

    public static string NameOf(int ruleId)
    {
        lock (MetatypeCache.Gate)
            return Readers[ruleId].Name;
    }

    public static IEnumerable<string> NamesIn(JointInfo joint)
    {
        lock (MetatypeCache.Gate)
            return [.. Readers.Where((_, id) => (joint.RulesIn(id / 64) >> (id % 64) & 1) != 0).Select(static reader => reader.Name)];
    }

    public static int IdOf(string name)
    {
        lock (MetatypeCache.Gate)
        {
            if (Ids.TryGetValue(name, out var id))
                return id;
            Readers.Add(new Reader(name));
            _words = (Readers.Count + 63) / 64;
            return Ids[name] = Readers.Count - 1;
        }
    }

    public static Rule Activate(Metatype metatype, RuleDeclaration declaration, Func<Rule> create)
    {
        lock (MetatypeCache.Gate)
        {
            if (metatype.Rules.TryGetValue(declaration.Name, out var rule))
                return rule;
            Include(declaration.Assembly);
            rule = create();
            Readers[rule.Id].Reads.UnionWith(declaration.Reads);
            Extend(rule.Id);
            Activated.Add((metatype.Type, rule));
            foreach (var derived in MetatypeCache.Built)
            {
                if (derived != metatype && derived.Type.IsDerivedFrom(metatype.Type))
                    derived.SetRule(rule);
            }
            // Must be last, since other matches may use the rule without a lock as soon as the metatype contains it.
            metatype.SetRule(rule);
            return rule;
        }
    }

    /// <summary>Adds the rules that were activated earlier to a new metatype.</summary>
    public static void Join(Metatype metatype)
    {
        foreach (var type in metatype.Type.WithBases())
            Include(type.Assembly);
        foreach (var (forType, rule) in Activated)
        {
            if (metatype.Type.IsDerivedFrom(forType))
                metatype.SetRule(rule);
        }
        foreach (var joint in metatype.PropertyJoints.Union(metatype.Slots))
        {
            foreach (var name in MemberReads.NamesOf(joint.DeclaringPropertyInfo))
            {
                var member = MemberOf(name);
                member.Joints.Add(joint);
                foreach (var ruleId in member.Rules)
                    joint.AddRule(ruleId);
            }
        }
    }

    // A new assembly may implement interface members that existing rules read.
    private static void Include(Assembly assembly)
    {
        if (!MemberReads.Include(assembly))
            return;
        for (var id = 0; id < Readers.Count; id++)
            Extend(id);
    }

    private static void Extend(int ruleId)
    {
        var changed = false;
        foreach (var name in MemberReads.Closure(Readers[ruleId].Reads))
        {
            var member = MemberOf(name);
            if (!member.Rules.Add(ruleId))
                continue;
            foreach (var joint in member.Joints)
                joint.AddRule(ruleId);
            changed |= member.Joints.Count > 0;
        }
        if (changed)
            _version++;
    }

    private static Member MemberOf(string name)
    {
        if (!Members.TryGetValue(name, out var member))
            Members[name] = member = new Member();
        return member;
    }

    private sealed class Reader(string name)
    {
        public string Name { get; } = name;

        public HashSet<string> Reads { get; } = [];
    }

    private sealed class Member
    {
        /// <summary>The joints of the property with this name, one for each class that has it.</summary>
        public List<PropertyJointInfo> Joints { get; } = [];

        public HashSet<int> Rules { get; } = [];
    }
}
