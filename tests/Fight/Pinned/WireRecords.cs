/*
 * Turns the record types of three assemblies into lines of text, so that a change of format shows
 * up as a changed line. Describe finds the records, lists each with its members, and collects the
 * enums it meets on the way, which follow at the end. Reflection supplies everything, and ordinal
 * sorting by name keeps the lines independent of the order in which types are found.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Game.Common.Definitions;
using Game.Common.Fight;
using Game.Common.Protocol;

namespace Fight.Tests.Pinned;

/// <summary>
/// Describes the formats on which peers and stored files rely: all records with their members in order, type codes and replies, and the values of
/// all enums.
/// </summary>
internal static class WireRecords
{
    /// <summary>
    /// Limited to declared members because Members visits the base classes itself and would
    /// otherwise list inherited ones twice.
    /// </summary>
    private const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static IEnumerable<string> Describe()
    {
        Assembly[] assemblies = [typeof(PlayerMessage).Assembly, typeof(BaseDataFacade).Assembly, typeof(EntityDtoConverter).Assembly];
        var records = assemblies.SelectMany(static assembly => assembly.GetTypes()).Where(IsRecord).ToList();
        // Filled while the record lines are produced, so the enums can only be listed after the
        // last record.
        var enums = new HashSet<Type>();
        foreach (var record in records.OrderBy(NameOf, StringComparer.Ordinal))
        {
            var members = Members(record).Select(member => $"{member.Name} {Describe(member.Type, enums)}");
            yield return $"{NameOf(record)}{CodeOf(record)}{ReplyTo(record)}: {string.Join(", ", members)}";
        }
        foreach (var names in enums.OrderBy(NameOf, StringComparer.Ordinal))
        {
            var values = Enum.GetNames(names).Select(name => $"{name} {Convert.ToInt64(Enum.Parse(names, name), null)}");
            yield return $"{NameOf(names)} ({Enum.GetUnderlyingType(names).Name}): {string.Join(", ", values)}";
        }
    }

    /// <summary>
    /// The contract must name the type itself. A class that merely inherits the contract of its
    /// base does not count.
    /// </summary>
    private static bool IsRecord(Type type) => !type.IsAbstract && !type.IsGenericTypeDefinition && type.GetInterfaces().Any(
        contract => contract.IsGenericType && contract.GetGenericTypeDefinition() == typeof(IProtoRecord<>) && contract.GenericTypeArguments[0] == type);

    /// <summary>Returns the members in order, those of base classes first. A property has the position of its backing field.</summary>
    private static IEnumerable<(string Name, Type Type)> Members(Type? type)
    {
        if (type is null)
            yield break;
        foreach (var member in Members(type.BaseType))
            yield return member;
        // Sorts by metadata token, which follows the declaration order, since reflection
        // guarantees no order of its own.
        foreach (var field in type.GetFields(Declared).OrderBy(static field => field.MetadataToken))
        {
            // The field behind an automatic property has a name like "<Health>k__BackingField",
            // from which the part between the brackets gives the property.
            var isHidden = field.IsDefined(typeof(CompilerGeneratedAttribute)) && field.Name[0] == '<';
            var property = isHidden ? type.GetProperty(field.Name[1..field.Name.IndexOf('>')], Declared) : null;
            MemberInfo member = property is null ? field : property;
            // Keeps public fields and properties that have a public getter and any setter. A
            // property that can only be read is left out, as is a member marked as not sent.
            if ((property?.GetMethod?.IsPublic ?? field.IsPublic) && property?.CanWrite != false && !member.IsDefined(typeof(NotSentAttribute)))
                yield return (member.Name, field.FieldType);
        }
    }

    private static string CodeOf(Type record) =>
        record.GetCustomAttribute<ProtoSubtypeAttribute>(inherit: false) is { } subtype ? $" {Convert.ToInt64(subtype.Code, null)}" : "";

    /// <summary>
    /// Climbs the base classes until it meets the generic request type, whose argument is the
    /// reply. A record without such a base gets no arrow.
    /// </summary>
    private static string ReplyTo(Type? record) => record is null ? ""
        : record.IsGenericType && record.GetGenericTypeDefinition() == typeof(RpcRequestPlayerMessage<>) ? $" -> {record.GenericTypeArguments[0].Name}"
        : ReplyTo(record.BaseType);

    private static string NameOf(Type type) => type.IsNested ? $"{NameOf(type.DeclaringType!)}.{type.Name}" : type.Name;

    /// <summary>
    /// Works through arrays and generic arguments down to the single types, so an enum inside a
    /// list is collected too. A list of integer arrays becomes "List&lt;Int32[]&gt;".
    /// </summary>
    private static string Describe(Type type, HashSet<Type> enums)
    {
        if (type.IsArray)
            return $"{Describe(type.GetElementType()!, enums)}[]";
        if (type.IsEnum)
            enums.Add(type);
        return type.IsGenericType
            ? $"{type.Name[..type.Name.IndexOf('`')]}<{string.Join(", ", type.GenericTypeArguments.Select(argument => Describe(argument, enums)))}>"
            : NameOf(type);
    }
}
