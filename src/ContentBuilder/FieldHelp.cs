/*
 * Turns the reflected types of the content tables into lines of text that tell what can be written
 * in them. The public entry resolves a name to the list of tables, an enum or a record, and hands
 * the latter two to iterators that print a header and indented entries. The meaning of an entry
 * comes from the XML documentation beside the type's assembly, looked up by documentation id.
 * Because the iterators are lazy, an unknown name throws at the call, but a missing XML file only
 * once the result is enumerated.
 */
using System.ComponentModel.DataAnnotations;
using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Game.Common.Definitions.Models;
using Game.Common.Protocol;
using Game.Server.Definitions;

namespace ContentBuilder;

/// <summary>Describes to designers what they can write in a table. Uses the doc comments of the records.</summary>
public static partial class FieldHelp
{
    // Enums with more values are shown by name, and can be listed separately.
    private const int MaxChoices = 20;

    /// <param name="name">A table of the design, or a record or enum in one. Empty to list all tables.</param>
    public static IEnumerable<string> Describe(string name)
    {
        FieldInfo[] tables =
        [
            .. new[] { typeof(DefinitionsDto), typeof(HostTable) }
                .SelectMany(static all => all.GetFields(BindingFlags.Public | BindingFlags.Instance)),
        ];
        if (name.Length == 0)
            return tables.Where(static table => GetRow(table.FieldType) is not null).Select(static table => table.Name).Order(StringComparer.Ordinal);
        // Enums are tried first, so an enum hides a table or record of the same name. Case is
        // ignored.
        if (typeof(DefinitionsDto).Assembly.GetTypes().Concat(typeof(Game.Common.Protocol.PlayerMessage).Assembly.GetTypes())
            .FirstOrDefault(type => type.IsEnum && type.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } choice)
        {
            return DescribeValues(choice);
        }
        // A table name leads to its row type, and any other name is tried as a type name, which
        // also reaches records that are only nested in rows. A field without rows gives null and
        // ends in the exception below.
        var record = tables.FirstOrDefault(table => table.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } matchingTable
            ? GetRow(matchingTable.FieldType)
            : typeof(DefinitionsDto).Assembly.GetTypes().FirstOrDefault(type => type.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
        return record is null
            ? throw new ContentException($"Unknown table or record {name}. Run \"fields\" without a name to list all tables.")
            : Describe(record);
    }

    private static IEnumerable<string> DescribeValues(Type choice)
    {
        var comments = LoadComments(choice);
        yield return $"{choice.Name}  {GetComment(comments, 'T', choice)}".TrimEnd();
        foreach (var name in Enum.GetNames(choice))
            yield return $"  {name}  {GetComment(comments, 'F', choice, "." + name)}".TrimEnd();
    }

    private static IEnumerable<string> Describe(Type record)
    {
        var comments = LoadComments(record);
        yield return $"{record.Name}  {GetComment(comments, 'T', record)}".TrimEnd();
        foreach (var field in DescribeFields(record, comments))
            yield return "  " + field;
        // Inheritance is ignored here, so a derived kind that is described by its own name doesn't
        // list the family of its base.
        if (!record.IsDefined(typeof(ProtoFamilyAttribute), false))
            yield break;
        foreach (var (name, kind) in RecordReader.GetFamily(record))
        {
            yield return $"  \"{RecordReader.ClassKey}\": \"{name}\"  {GetComment(comments, 'T', kind)}".TrimEnd();
            foreach (var field in DescribeFields(kind, comments))
                yield return "    " + field;
        }
    }

    private static IEnumerable<string> DescribeFields(Type record, Dictionary<string, string> comments)
    {
        foreach (var member in record.GetMembers(BindingFlags.Public | BindingFlags.Instance))
        {
            // Methods, events and properties without a setter give null and are skipped. Init-only
            // properties count as writable.
            var type = (member as FieldInfo)?.FieldType ?? (member is PropertyInfo { CanWrite: true } property ? property.PropertyType : null);
            // Content can't set what isn't sent to clients.
            if (type is null || member.IsDefined(typeof(NotSentAttribute)))
                continue;
            // A range of 1 to 5 gives ", 1 to 5". With int.MaxValue as its maximum it only marks
            // the field as needed, and the minimum isn't shown.
            var range = member.GetCustomAttribute<RangeAttribute>() is not { } limits ? ""
                : limits.Maximum is int.MaxValue ? ", needed"
                : $", {limits.Minimum} to {limits.Maximum}";
            // Inherited members are documented under the type that declares them, so the id is
            // built from that type and not from the record.
            var meaning = GetComment(comments, member is FieldInfo ? 'F' : 'P', member.DeclaringType!, "." + member.Name);
            yield return $"{member.Name} ({GetTypeName(type)}{range})  {meaning}".TrimEnd();
        }
    }

    /// <summary>Loads the comments of a type's whole project.</summary>
    private static Dictionary<string, string> LoadComments(Type type) =>
        XDocument.Load(Path.ChangeExtension(type.Assembly.Location, ".xml")).Descendants("member")
            .ToDictionary(static member => member.Attribute("name")!.Value, static member => Clean(member.Element("summary")));

    /// <summary>
    /// Reflection writes a nested type as Outer+Inner, but documentation ids use Outer.Inner.
    /// Without a comment this returns null, which prints as nothing, and callers trim the spaces
    /// left over.
    /// </summary>
    private static string? GetComment(Dictionary<string, string> comments, char kind, Type type, string member = "") =>
        comments.GetValueOrDefault($"{kind}:{type.FullName!.Replace('+', '.')}{member}");

    /// <summary>Returns the type of a table's rows, or null if it isn't a table. Some tables are a single record.</summary>
    private static Type? GetRow(Type table) =>
        (table.IsArray ? table.GetElementType() : table.IsGenericType ? table.GenericTypeArguments[0] : table) is { IsClass: true } row && row != typeof(string)
            ? row
            : null;

    /// <summary>
    /// Unwraps arrays and generics recursively: List&lt;int&gt;[] becomes "List of Int32[]". Enums
    /// with up to MaxChoices names are spelled out as "A|B|C", larger ones fall through to their
    /// name.
    /// </summary>
    private static string GetTypeName(Type type) =>
        type.IsArray ? GetTypeName(type.GetElementType()!) + "[]"
        : type.IsEnum && Enum.GetNames(type) is { Length: <= MaxChoices } choices ? string.Join('|', choices)
        : type.IsGenericType ? $"{type.Name.Split('`')[0]} of {string.Join(", ", type.GenericTypeArguments.Select(GetTypeName))}"
        : type.Name;

    /// <summary>
    /// References have no text of their own, so the last part of their cref is used:
    /// "T:Some.Space.Thing" becomes "Thing". Line breaks and indentation of the comment shrink to
    /// single spaces, which keeps each entry on one line.
    /// </summary>
    private static string Clean(XElement? summary) => summary is null
        ? ""
        : Spaces().Replace(string.Concat(summary.Nodes().Select(static node =>
            node is XElement reference ? reference.Attribute("cref")?.Value.Split('.')[^1] ?? reference.Value : node.ToString())), " ").Trim();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Spaces();
}
