/*
 * Turns the JSON tables of the design into game objects by reflection. ReadTables matches tables
 * to the members of a target and sends their content through Read and ReadNode, which pick a
 * reader by the kind of node and the wanted type; records, lists and maps come back to Read
 * through ReadMember. A mistake is added to the faults and yields null, which callers take as
 * "already reported", so one run can find many mistakes. The path, the range and the current node
 * are fields that follow the recursion and have to be restored on the way out, so an instance
 * can't read two things at once.
 */
using System.Collections;
using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Reflection;
using System.Text.Json.Nodes;
using ContentBuilder.Checks;
using Game.Common.Base;
using Game.Common.Protocol;

namespace ContentBuilder;

/// <summary>
/// Reads the game's records from the design. Unlike a general deserializer, it accepts names instead of ids, and its messages contain the row and the
/// field.
/// </summary>
internal sealed class RecordReader(ContentSource source, Faults faults)
{
    /// <summary>
    /// The field in which a record of a family names its class. In other records it is treated like
    /// any other field name.
    /// </summary>
    public const string ClassKey = "Is";

    // The ranges of fields that don't define one. They are larger than any number in the design, but small enough for calculations.
    private static readonly RangeAttribute AnyNumber = new(-1e6, 1e6);
    /// <summary>
    /// Applies to points, rectangles and polygons whose member has no range of its own.
    /// </summary>
    private static readonly RangeAttribute AnyCoordinate = new(-1000, 1000);

    // The default parser reads 24:00:00 as 24 days, swaps days and months, and converts times with a zone to local time.
    private static readonly string[] TimeFormats = [@"hh\:mm\:ss", @"d\.hh\:mm\:ss"];
    private static readonly string[] DateFormats = ["yyyy-MM-dd", "yyyy-MM-ddTHH:mm"];

    // The type of fields that don't exist.
    private static readonly Type Unknown = typeof(void);

    // Not static, because several contents may be compiled in parallel.
    private readonly NullabilityInfoContext _nullability = new();
    private readonly Dictionary<Type, Member[]> _members = [];
    /// <summary>
    /// The classes by family type, then by the name that authors write.
    /// </summary>
    private readonly Dictionary<Type, Dictionary<string, Type>> _families = [];
    /// <summary>
    /// Compared by reference, because two rows with equal values must still keep their own places.
    /// </summary>
    private readonly Dictionary<object, string> _sources = new(ReferenceEqualityComparer.Instance);
    /// <summary>
    /// The member names, list positions and map keys from the row down to the current value. The
    /// innermost is on top, so messages reverse it.
    /// </summary>
    private readonly Stack<string> _path = [];
    private string _entity = "";
    /// <summary>
    /// The range of the member that is being read, or null if it defines none. The items of a list
    /// use the range of their list.
    /// </summary>
    private RangeAttribute? _range;
    /// <summary>
    /// The innermost node that has a parent, and the length of the path when its reading began.
    /// Names beyond that depth lie below the node.
    /// </summary>
    private (JsonNode? Node, int Depth) _read;

    /// <summary>The ids in all fields whose names end with "Id" or "Ids". References are checked when all tables are read.</summary>
    public List<Mention> Mentions { get; } = [];

    /// <summary>Returns where a row is written, for messages.</summary>
    public string DescribeSource(object row) => _sources.GetValueOrDefault(row, "design");

    /// <summary>Returns the classes of a record family, by the names that authors use.</summary>
    public static Dictionary<string, Type> GetFamily(Type type)
    {
        // Each class needs a constructor without parameters, because its name is read from a new
        // instance. Two classes with the same name would throw here.
        var children = (IReadOnlyList<Type>)type.GetProperty("Children", BindingFlags.Public | BindingFlags.Static)!.GetValue(null)!;
        return children.ToDictionary(static child => child.GetProperty("ClassType")!.GetValue(Activator.CreateInstance(child))!.ToString()!);
    }

    /// <summary>Reads the tables for which the target has members, and removes them from the source.</summary>
    public T ReadTables<T>(T target)
        where T : class
    {
        // Removing a table marks it as read: what remains in the source afterwards had no matching
        // member.
        foreach (var member in GetMembers(typeof(T)))
        {
            if (!source.Tables.Remove(member.Name, out var content))
            {
                // There is no row to blame for an absent table. Complete decides whether it is a
                // mistake, as for an absent field of a record.
                _entity = "design";
                Complete(target, member);
            }
            else if (content is JsonArray rows && FindItemType(member.Type) is { } itemType)
            {
                var items = new List<object?>(rows.Count);
                foreach (var row in rows)
                {
                    _entity = source.Describe(member.Name, row);
                    // A faulty row is left out and reading goes on, so the position of an item can
                    // differ from that of its row.
                    if (Read(row, itemType) is not { } item)
                        continue;
                    _sources[item] = _entity;
                    items.Add(item);
                }
                member.Set(target, ToCollection(items, member.Type, itemType));
            }
            else
            {
                // Handles tables that consist of a single record. A list table that isn't written
                // as an array also gets here, and Read reports that a list is expected. After a
                // mistake the target keeps its default.
                _entity = source.Describe(member.Name, content);
                if (Read(content, member.Type) is not { } record)
                    continue;
                _sources[record] = _entity;
                member.Set(target, record);
            }
        }
        return target;
    }

    private Member[] GetMembers(Type type)
    {
        if (_members.TryGetValue(type, out var members))
            return members;
        // Read-only fields are skipped, but init-only properties are included, since reflection
        // can call their setters. The order, fields before properties, is also the order in which
        // tables are read and missing members are reported.
        members =
        [
            .. type.GetFields(BindingFlags.Public | BindingFlags.Instance)
                .Where(static field => !field.IsInitOnly && !field.IsDefined(typeof(NotSentAttribute)))
                .Select(field => new Member(
                    field.Name, field.FieldType, IsNullable(_nullability.Create(field)), field.GetCustomAttribute<RangeAttribute>(),
                    field.GetValue, field.SetValue)),
            .. type.GetProperties(BindingFlags.Public | BindingFlags.Instance)
                .Where(static property => property.SetMethod?.IsPublic == true && !property.IsDefined(typeof(NotSentAttribute)))
                .Select(property => new Member(
                    property.Name, property.PropertyType, IsNullable(_nullability.Create(property)),
                    property.GetCustomAttribute<RangeAttribute>(), property.GetValue, property.SetValue)),
        ];
        return _members[type] = members;
    }

    /// <summary>
    /// Unknown counts as nullable, so a member without nullability information isn't reported as
    /// missing.
    /// </summary>
    private static bool IsNullable(NullabilityInfo info) => info.ReadState != NullabilityState.NotNull;

    /// <summary>
    /// Only arrays and List itself count as lists. Null means "not a list", and several callers
    /// test for just that.
    /// </summary>
    private static Type? FindItemType(Type type) => type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    private static bool IsMap(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>);

    private static object ToCollection(List<object?> items, Type type, Type itemType)
    {
        // An item that failed arrives as null, which SetValue stores as the default of a value
        // type. The later items thus keep their positions.
        var array = Array.CreateInstance(itemType, items.Count);
        for (var i = 0; i < items.Count; i++)
            array.SetValue(items[i], i);
        // The variable's static type must stay Array: an object[] would be spread over the
        // constructor's parameters instead of being passed as one argument.
        return type.IsArray ? array : Activator.CreateInstance(type, array)!;
    }

    /// <summary>
    /// The null result lets readers return the call directly.
    /// </summary>
    private object? Fail(string fault)
    {
        faults.Add(GetFieldPath(), fault);
        return null;
    }

    /// <summary>
    /// For a value from a template, the template's description replaces the row and the outer path.
    /// If the node was entered at depth 2 and the path is now Attack, Area, Min, only Min is
    /// appended. Otherwise the result is the row, followed by the path if there is one.
    /// </summary>
    private string GetFieldPath()
    {
        if (source.DescribeInTemplate(_read.Node) is { } template)
            return string.Join('.', _path.Reverse().Skip(_read.Depth).Prepend(template));
        var path = string.Join('.', _path.Reverse());
        return path.Length == 0 ? _entity : $"{_entity}, {path}";
    }

    /// <summary>
    /// Leaves the range alone, so that list items and map values are checked against the range of
    /// the surrounding member.
    /// </summary>
    private object? ReadMember(string name, JsonNode? node, Type type)
    {
        _path.Push(name);
        var value = Read(node, type);
        _path.Pop();
        return value;
    }

    private object? ReadMember(Member member, JsonNode? node)
    {
        // The range is replaced even by null, or the members of a nested record would inherit the
        // range of the outer member.
        var outer = _range;
        _range = member.Range;
        var value = ReadMember(member.Name, node, member.Type);
        _range = outer;
        return value;
    }

    private object? Read(JsonNode? node, Type type)
    {
        var outer = _read;
        // Keys of maps have no parent. Mistakes in them are reported for the surrounding node.
        if (node?.Parent is not null)
            _read = (node, _path.Count);
        // An optional value type is read like its plain type; an int? becomes a boxed int.
        var value = ReadNode(node, Nullable.GetUnderlyingType(type) ?? type);
        _read = outer;
        return value;
    }

    /// <summary>
    /// The order of the cases matters. Unknown fields come first, so that an empty one is reported
    /// as unknown rather than as empty. Real lists come before number lists, which take the arrays
    /// that are left. Strings are classes too, and have to be excluded from the records.
    /// </summary>
    private object? ReadNode(JsonNode? node, Type type) =>
        node switch
        {
            _ when type == Unknown => Fail("there is no such field"),
            null => Fail("is empty"),
            JsonObject fields when IsMap(type) => ReadMap(fields, type),
            JsonObject fields when type.IsClass && type != typeof(string) && FindItemType(type) is null => ReadRecord(fields, type),
            JsonArray items when FindItemType(type) is { } itemType => ToCollection(ReadItems(items, itemType), type, itemType),
            JsonArray items => ReadNumberList(items, type),
            JsonValue value => ReadValue(value, type),
            _ => Fail($"{DescribeType(type)} is expected"),
        };

    private static string DescribeType(Type type) => FindItemType(type) is not null ? "a list"
        : IsMap(type) ? "an object"
        : type == typeof(int) ? "whole number"
        : type.Name;

    /// <summary>
    /// Positions in messages start at 1.
    /// </summary>
    private List<object?> ReadItems(JsonArray items, Type itemType) =>
        [.. items.Select((item, index) => ReadMember($"{index + 1}", item, itemType))];

    private object ReadMap(JsonObject fields, Type type)
    {
        var map = (IDictionary)Activator.CreateInstance(type)!;
        var (keyType, valueType) = (type.GetGenericArguments()[0], type.GetGenericArguments()[1]);
        foreach (var (name, node) in fields)
        {
            // The key is read like any text, so a name can stand for a numeric id. If it fails,
            // its value isn't read; if either fails, the entry is left out. When two names give
            // the same key, the later entry wins.
            if (ReadMember(name, JsonValue.Create(name), keyType) is { } key && ReadMember(name, node, valueType) is { } value)
                map[key] = value;
        }
        return map;
    }

    private object? ReadRecord(JsonObject fields, Type type)
    {
        var isFamily = type.IsDefined(typeof(ProtoFamilyAttribute), false);
        // On success, FindClass has replaced the type by the named class, so the lines below
        // create and fill that class.
        if (isFamily && FindClass(fields, ref type) is { } classNames)
            return Fail($"\"{ClassKey}\" must be one of {classNames}");
        // The constructor sets the defaults, which members that aren't written can keep.
        var record = Activator.CreateInstance(type)!;
        var members = GetMembers(type);
        foreach (var (name, node) in fields)
        {
            if (name == ContentSource.NameKey || (isFamily && name == ClassKey))
                continue;
            if (Array.Find(members, member => member.Name == name) is { } member)
            {
                // Null resets a value of a template.
                if (node is null && member.IsNullable)
                    member.Set(record, null);
                else if (ReadMember(member, node) is { } value)
                    Take(member, node, value);
            }
            else
            {
                // Reading with the unknown type only serves to report the fault with the field's
                // name in the path.
                ReadMember(name, node, Unknown);
            }
        }
        foreach (var member in members)
        {
            // Tests for the written name, not for success, so a field with a faulty value isn't
            // reported as missing as well.
            if (!fields.ContainsKey(member.Name))
                Complete(record, member);
        }
        return record;

        void Take(Member member, JsonNode? node, object value)
        {
            // Runs after ReadMember has taken the member's name off the path, which is why the
            // place below appends it again.
            member.Set(record, value);
            if (!member.Name.TrimEnd('s').EndsWith("Id", StringComparison.Ordinal))
                return;
            // A row can override single values of a template, so the place of the record would be wrong.
            var place = source.DescribeInTemplate(node) ?? $"{_entity}, {string.Join('.', _path.Reverse().Append(member.Name))}";
            // Covers single ids and lists of ids; values of other types add nothing. The last
            // argument tells whether the id comes from a list.
            foreach (var id in value is int single ? [single] : value as IEnumerable<int> ?? [])
                Mentions.Add(new Mention(place, member.Name, id, value is not int));
        }
    }

    /// <summary>Finds the class that a record names. Returns the names of all classes if it doesn't exist.</summary>
    private string? FindClass(JsonObject fields, ref Type type)
    {
        if (!_families.TryGetValue(type, out var classes))
        {
            classes = GetFamily(type);
            _families.Add(type, classes);
        }
        // An absent class name is handled like a wrong one: the caller gets the list of valid
        // names for its message.
        if (fields[ClassKey]?.ToString() is not { } name || !classes.TryGetValue(name, out var namedClass))
            return string.Join(", ", classes.Keys);
        type = namedClass;
        return null;
    }

    /// <summary>Completes a member that isn't written: it keeps its default, becomes an empty collection, or is reported as missing.</summary>
    private void Complete(object record, Member member)
    {
        var usual = member.Get(record);
        // A whole number is required if its default is below its range.
        var isMissing = usual is int number && member.Range is { } range && number < Convert.ToDouble(range.Minimum, null);
        // With a range from 1 to 10, an int that defaults to 0 is missing; with a range from 0 to
        // 10, it stays 0. Other numeric types keep their default without this test.
        if (!isMissing && (member.IsNullable || usual is not null))
            return;
        if (FindItemType(member.Type) is { } itemType)
        {
            member.Set(record, ToCollection([], member.Type, itemType));
        }
        else if (IsMap(member.Type))
        {
            member.Set(record, Activator.CreateInstance(member.Type));
        }
        else
        {
            // There is no node to read, so the name is pushed by hand to appear in the message.
            _path.Push(member.Name);
            Fail("is missing");
            _path.Pop();
        }
    }

    /// <summary>Reads small values, which are written as lists of numbers.</summary>
    private object? ReadNumberList(JsonArray items, Type type)
    {
        // A range of the member itself takes precedence. The value set here lasts until ReadMember
        // restores the outer range.
        if (type != typeof(IntegerInterval))
            _range ??= AnyCoordinate;
        // Each point is a list of two numbers and comes back to this method. Faulty points are
        // reported there and dropped here.
        if (type == typeof(Polygon))
            return new Polygon([.. ReadItems(items, typeof(Vector2)).OfType<Vector2>()]);
        // Zero marks the types that can't be written as a list of numbers.
        var count = type == typeof(Vector2) || type == typeof(IntegerInterval) ? 2 : type == typeof(Rect) ? 4 : 0;
        if (count == 0)
            return Fail($"{DescribeType(type)} is expected");
        float[] numbers = [.. ReadItems(items, typeof(float)).OfType<float>()];
        // The written items are counted first. If there are enough of them but fewer numbers, an
        // item has already been reported, so null is returned without a second fault. An interval
        // may have equal ends: [3, 3] is accepted, [5, 2] is not.
        return items.Count != count ? Fail($"{count} numbers are expected")
            : numbers.Length != count ? null
            : type == typeof(Rect) ? new Rect(numbers[0], numbers[1], numbers[2], numbers[3])
            : type == typeof(Vector2) ? new Vector2(numbers[0], numbers[1])
            : numbers[0] > numbers[1] ? Fail("the smaller number comes first")
            : new IntegerInterval { Min = (int)numbers[0], Max = (int)numbers[1] };
    }

    private object? ReadValue(JsonValue value, Type type)
    {
        // Text comes first, because a name may stand where the type wants a number.
        if (value.TryGetValue(out string? text))
            return ReadText(text, type);
        // The node must fit the exact type: 1.5 for an int is refused, not rounded.
        object? read = type == typeof(bool) && value.TryGetValue(out bool flag) ? flag
            : type == typeof(int) && value.TryGetValue(out int number) ? number
            : type == typeof(float) && value.TryGetValue(out float real) ? real
            : type == typeof(double) && value.TryGetValue(out double large) ? large
            : type == typeof(short) && value.TryGetValue(out short small) ? small
            : type == typeof(byte) && value.TryGetValue(out byte tiny) ? tiny
            : null;
        if (read is null)
            return Fail($"{value} is invalid, expected {DescribeType(type)}");
        var range = _range ?? AnyNumber;
        var (least, most) = (Convert.ToDouble(range.Minimum, null), Convert.ToDouble(range.Maximum, null));
        // Both ends of the range are allowed. Booleans have no range, and ids that are resolved
        // from names don't pass through here.
        return read is bool || (Convert.ToDouble(read, null) is var size && size >= least && size <= most)
            ? read
            : Fail($"{value} is not between {least} and {most}");
    }

    private object? ReadText(string text, Type type)
    {
        if (type == typeof(string))
            return text;
        if (type.IsEnum)
        {
            // TryParse also accepts numbers, which the test for a letter refuses. It runs after
            // TryParse, which fails for an empty text, so the first character exists. Combinations
            // such as "A, B" are accepted for flags; other enums need a defined value.
            return Enum.TryParse(type, text, out var value) && char.IsAsciiLetter(text[0])
                    && (Enum.IsDefined(type, value!) || type.IsDefined(typeof(FlagsAttribute), false))
                ? value
                : Fail($"\"{text}\" is not one of {string.Join(", ", Enum.GetNames(type))}");
        }
        if (type == typeof(TimeSpan))
        {
            // The hours end at 23, so a full day is written as 1.00:00:00.
            return TimeSpan.TryParseExact(text, TimeFormats, CultureInfo.InvariantCulture, out var time)
                ? time
                : Fail($"\"{text}\" is not a time such as 12:00:00, or 1.12:00:00 for a day and a half");
        }
        if (type == typeof(DateTime))
        {
            // Nothing is converted, and the Kind of the result is Unspecified. A date without a
            // time means midnight.
            return DateTime.TryParseExact(text, DateFormats, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date)
                ? date
                : Fail($"\"{text}\" is not a date such as 2027-01-25, or 2027-01-25T18:00 in UTC");
        }
        // Only these three types can hold the id of a named row.
        if (type != typeof(int) && type != typeof(short) && type != typeof(float))
            return Fail($"\"{text}\" is invalid, expected {DescribeType(type)}");
        if (!source.TryResolve(text, out var id))
            return Fail(text.StartsWith('@') ? $"there is no {text}" : $"\"{text}\" is neither a number nor a name such as @WeaponDefs/water_pistol");
        // An id of 40000 fits an int but is reported for a short, whose maximum is 32767.
        return type == typeof(int) ? id
            : type == typeof(float) ? (float)id
            : id <= short.MaxValue ? (short)id
            : Fail($"the id of {text} is too large");
    }

    /// <summary>
    /// Gives fields and properties the same shape, so the readers needn't distinguish them. The
    /// range is null if the member has no such attribute.
    /// </summary>
    private sealed record Member(string Name, Type Type, bool IsNullable, RangeAttribute? Range, Func<object, object?> Get, Action<object, object?> Set);
}
