using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Formats.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>
/// One side of a figure, or a sheet of effects, split into bones and pieces. Elements with an id or a skin are bones. What they draw themselves,
/// between two of their child bones, is a piece.
/// </summary>
internal sealed partial class Drawing
{
    private const string AimingBone = "gun_bone";
    private const string AimingArm = "arm_near";
    private const string AimTarget = "IK_GUN";
    private const float ArmShare = 0.3f;
    private const int MaxSkins = 32;

    // In pixels. Parts are drawn with a margin of half the drawing on each side, and cropped afterwards.
    private const float LargestSide = 8192f;

    private static readonly XNamespace Svg = "http://www.w3.org/2000/svg";
    private static readonly string[] Inherited =
    [
        "fill", "stroke", "stroke-width", "stroke-linejoin", "stroke-linecap", "stroke-dasharray", "fill-opacity", "stroke-opacity",
    ];

    private readonly string _file;
    private readonly List<BoneData> _bones = [new("root", -1, default, Matrix3x2.Identity, 1f, BoneData.AllSkins)];
    private readonly List<string> _skins = [];
    private readonly List<DrawnPiece> _pieces = [];
    private readonly StringBuilder _definitions = new();
    private readonly HashSet<string> _open = [];

    // The resolution of this drawing relative to others. Large and soft ones need fewer pixels.
    private float _pixels;

    private Drawing(string file) => _file = file;

    public IReadOnlyList<BoneData> Bones => _bones;

    public IReadOnlyList<string> Skins => _skins;

    public IReadOnlyList<DrawnPiece> Pieces => _pieces;

    public AimData? Aim { get; private set; }

    /// <summary>Shared SVG definitions, such as gradients, which all pieces may use.</summary>
    public string Definitions => _definitions.ToString();

    /// <summary>The viewBox: left, top, width and height, y down.</summary>
    public Vector4 Box { get; private set; }

    /// <summary>Returns all files of some drawings, including those that they refer to.</summary>
    public static string[] FindFiles(IEnumerable<string> paths)
    {
        var files = paths.ToList();
        for (var i = 0; i < files.Count; i++)
        {
            if (!File.Exists(files[i]))
                continue;
            foreach (Match match in Reference().Matches(File.ReadAllText(files[i])))
            {
                var file = Resolve(files[i], match.Groups[1].Value);
                if (!files.Contains(file))
                    files.Add(file);
            }
        }
        return [.. files];
    }

    /// <summary>Returns the names of all bones and skins in some drawings, and in those that they refer to.</summary>
    public static (HashSet<string> Bones, HashSet<string> Skins) FindNames(IEnumerable<string> paths)
    {
        var (bones, skins) = (new HashSet<string>(), new HashSet<string>());
        foreach (var file in FindFiles(paths))
        {
            foreach (Match match in Name().Matches(File.ReadAllText(file)))
                (match.Groups[1].Value == "id" ? bones : skins).UnionWith(match.Groups[2].Value.Split(' '));
        }
        return (bones, skins);
    }

    /// <summary>Loads a drawing with all that it refers to, without the pictures that are hidden until the game shows them.</summary>
    public static XElement LoadWhole(string path)
    {
        var root = new Drawing(Path.GetFileName(path)).Load(path, "");
        root.Descendants()
            .Where(static element => element.Attribute("picture") is { } picture && picture.Value != (string?)element.Parent!.Attribute("id"))
            .ToList()
            .ForEach(static element => element.Remove());
        return root;
    }

    public static Drawing Read(string path)
    {
        var drawing = new Drawing(Path.GetFileName(path));
        try
        {
            drawing.Take(drawing.Load(path, ""));
        }
        catch (Exception exception) when (exception is XmlException or FormatException or IOException)
        {
            throw new ContentException($"{drawing._file}: {exception.Message}", exception);
        }
        return drawing;
    }

    /// <summary>Returns the bit of a skin, or 0 if the drawing doesn't have it.</summary>
    public uint GetSkin(string name) => _skins.IndexOf(name) is >= 0 and var index ? 1u << index : 0u;

    /// <summary>Checks the root element. Any other one would be drawn as nothing, without an error.</summary>
    public static void RequireSvg(XName root)
    {
        if (root != Svg + "svg")
            throw new FormatException($"it must begin with <svg xmlns=\"{Svg}\"");
    }

    /// <summary>Rejects texts, which can't be translated in drawings, and filters and bitmaps, which are drawn differently than in editors.</summary>
    /// <param name="path">The path of the drawing.</param>
    /// <param name="name">The name of an element.</param>
    /// <param name="filter">Its filter attribute. Filters that no element uses are accepted, because editors leave them behind.</param>
    /// <param name="style">Its style, which may contain a filter as well.</param>
    /// <param name="lineInfo">Its position in the file.</param>
    public static void RequireUsable(string path, string name, string? filter, string? style, IXmlLineInfo lineInfo)
    {
        var hasFilter = filter is not (null or "none") || style?.Contains("filter:url", StringComparison.Ordinal) == true;
        if (hasFilter || name is "text" or "image")
            throw new ContentException($"{Path.GetFileName(path)}, line {lineInfo.LineNumber}: a drawing can't have {(hasFilter ? "a filter" : $"<{name}>")}");
    }

    /// <summary>Checks the size in pixels. A mistake in the viewBox or in a scale could require more memory than there is.</summary>
    /// <param name="scale">Pixels per unit of the drawing.</param>
    public void CheckSize(float scale)
    {
        var side = 2f * Math.Max(Box.Z, Box.W) * scale * _pieces.Select(static piece => piece.Density).DefaultIfEmpty().Max();
        if (side > LargestSide)
            throw new ContentException($"{_file}: a part of it would need {side:0} pixels, more than {LargestSide}: its viewBox or a scale is too large");
    }

    [GeneratedRegex("""<use [^>]*href="([^"#]+\.svg)""")]
    private static partial Regex Reference();

    [GeneratedRegex("\\b(id|skin)=\"([^\"]*)\"")]
    private static partial Regex Name();

    private static string Resolve(string path, string reference) =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(path)!, reference));

    private static bool IsBone(XElement element) => element.Attribute("id") is not null || element.Attribute("skin") is not null;

    private static bool HasBones(XElement element) =>
        element.Descendants().Any(static inner => IsBone(inner) || inner.Attribute("picture") is not null);

    private static float[] ReadNumbers(string text) =>
        [.. text.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries).Select(ClipFile.ReadNumber)];

    /// <summary>Converts a matrix of the drawing, with y down, to one of the figure, with y up.</summary>
    private static Matrix3x2 Flip(in Matrix3x2 matrix) => new(matrix.M11, -matrix.M12, -matrix.M21, matrix.M22, matrix.M31, -matrix.M32);

    private static Matrix3x2 ReadTransform(XElement element)
    {
        var result = Matrix3x2.Identity;
        var text = (string?)element.Attribute("transform") ?? "";
        foreach (var function in text.Split(')', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var open = function.IndexOf('(');
            var numbers = ReadNumbers(function[(open + 1)..]);
            if (numbers.Length == 0)
                throw new FormatException($"\"{function})\" lacks its numbers");
            var matrix = function[..Math.Max(open, 0)].Trim(' ', ',') switch
            {
                "translate" => Matrix3x2.CreateTranslation(numbers[0], numbers.Length > 1 ? numbers[1] : 0f),
                "rotate" => Matrix3x2.CreateRotation(
                    numbers[0] * (MathF.PI / 180f), numbers.Length > 2 ? new Vector2(numbers[1], numbers[2]) : default),
                "scale" => Matrix3x2.CreateScale(numbers[0], numbers.Length > 1 ? numbers[1] : numbers[0]),
                _ => throw new FormatException($"the transform \"{function})\" can't be used around bones"),
            };
            result = matrix * result;
        }
        return result;
    }

    private static string Write(in Matrix3x2 matrix) =>
        $"matrix({matrix.M11} {matrix.M12} {matrix.M21} {matrix.M22} {matrix.M31} {matrix.M32})";

    private static string Write(XElement element) => element.ToString(SaveOptions.DisableFormatting);

    /// <summary>Loads a file with all that it refers to, and makes the names of its definitions unique.</summary>
    private XElement Load(string path, string prefix)
    {
        if (!_open.Add(path))
            throw new FormatException("it uses itself");
        var root = XDocument.Load(path, LoadOptions.SetLineInfo).Root!;
        RequireSvg(root.Name);
        foreach (var element in root.Descendants())
            RequireUsable(path, element.Name.LocalName, (string?)element.Attribute("filter"), (string?)element.Attribute("style"), element);
        var names = root.Elements(Svg + "defs").Elements().Attributes("id").Select(static id => id.Value).ToHashSet();
        if (prefix.Length > 0)
        {
            foreach (var attribute in root.Descendants().Attributes())
            {
                if (attribute.Name == "id" && names.Contains(attribute.Value))
                    attribute.Value = prefix + attribute.Value;
                else
                    attribute.Value = LocalReference().Replace(attribute.Value, match => Rename(match.Groups[1].Value));
            }
        }
        var number = 0;
        foreach (var use in root.Descendants(Svg + "use").ToArray())
        {
            var reference = (string?)use.Attribute("href") ?? "";
            if (!reference.EndsWith(".svg", StringComparison.Ordinal))
                continue;
            var file = Resolve(path, reference);
            if (!File.Exists(file))
                throw new FormatException($"there is no \"{reference}\"");
            var other = Load(file, $"{prefix}{++number}-");
            use.ReplaceWith(new XElement(Svg + "g", use.Attributes().Where(static attribute => attribute.Name != "href"), other.Nodes()));
        }
        _open.Remove(path);
        return root;

        string Rename(string name) => names.Contains(name) ? $"#{prefix}{name}" : $"#{name}";
    }

    [GeneratedRegex("#([\\w-]+)")]
    private static partial Regex LocalReference();

    private void Take(XElement root)
    {
        var box = ReadNumbers((string?)root.Attribute("viewBox") ?? throw new FormatException("the drawing has no viewBox"));
        Box = box is [_, _, > 0f, > 0f] ? new Vector4(box) : throw new FormatException("the viewBox isn't left, top, width and height");
        _pixels = ClipFile.ReadNumber((string?)root.Attribute("pixels") ?? "1");
        foreach (var definitions in root.Descendants(Svg + "defs").ToArray())
        {
            _definitions.Append(Write(definitions));
            definitions.Remove();
        }
        Walk(root, new ElementContext(0, Matrix3x2.Identity, "", [], BoneData.AllSkins, "root"));

        var aiming = _bones.FindIndex(static bone => bone.Name == AimingBone);
        if (aiming < 0)
            return;
        var target = new BoneData(AimTarget, 0, _bones[aiming].Joint, Matrix3x2.Identity, 1f, _bones[aiming].Skins);
        _bones.Add(target);
        Aim = new AimData(aiming, _bones.Count - 1, _bones.FindIndex(static bone => bone.Name == AimingArm), ArmShare);
    }

    private void Walk(XElement parent, ElementContext context)
    {
        var isOpen = false;
        foreach (var element in parent.Elements())
        {
            if (IsBone(element))
            {
                isOpen = false;
                AddBone(element, context);
            }
            else if (element.Attribute("picture") is { } picture)
            {
                isOpen = false;
                AddPiece(context with { Picture = picture.Value }, element);
            }
            else if (HasBones(element))
            {
                isOpen = false;
                if (element.Attribute("opacity") is not null)
                    throw new FormatException("a group that holds bones can't be faded: give it an id");
                Walk(element, context.Inside(element, ReadTransform(element), Inherited));
            }
            else
            {
                if (!isOpen)
                    AddPiece(context, null);
                isOpen = true;
                Append(context, element);
            }
        }
    }

    private void AddBone(XElement element, ElementContext context)
    {
        var joint = ReadNumbers((string?)element.Attribute("joint") ?? "0,0");
        if (joint.Length != 2)
            throw new FormatException($"the joint of \"{(string?)element.Attribute("id")}\" isn't a point");
        var fade = ClipFile.ReadNumber((string?)element.Attribute("opacity") ?? "1");
        var skins = context.Skins & ReadSkins(element);
        var name = (string?)element.Attribute("id") ?? "";
        _bones.Add(new BoneData(name, context.Bone, new Vector2(joint[0], -joint[1]), Flip(context.Stance), fade, skins));
        var bone = context with
        {
            Bone = _bones.Count - 1,
            Stance = Matrix3x2.Identity,
            Transform = "",
            ToRoot = context.Stance * context.ToRoot,
            Skins = skins,
            Picture = name,
            Kind = name == "shadow" ? PieceKind.Shadow : ReadBlend(element) ?? context.Kind,
        };
        if (element.Name == Svg + "g")
        {
            Walk(element, bone.Inside(element, ReadTransform(element), Inherited));
            return;
        }
        var shape = new XElement(element);
        shape.Attribute("opacity")?.Remove();
        AddPiece(bone, shape);
    }

    private static PieceKind? ReadBlend(XElement element) => (string?)element.Attribute("blend") switch
    {
        null => null,
        "add" => PieceKind.Additive,
        "multiply" => PieceKind.Multiply,
        "screen" => PieceKind.Screen,
        var other => throw new FormatException($"the blend \"{other}\" is not one of add, multiply, screen"),
    };

    private uint ReadSkins(XElement element)
    {
        if ((string?)element.Attribute("skin") is not { } names)
            return BoneData.AllSkins;
        var skins = 0u;
        foreach (var name in names.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (!_skins.Contains(name))
                _skins.Add(name);
            if (_skins.Count > MaxSkins)
                throw new FormatException($"a figure has at most {MaxSkins} skins");
            skins |= 1u << _skins.IndexOf(name);
        }
        return skins;
    }

    private void AddPiece(ElementContext context, XElement? content)
    {
        var density = _pixels * MathF.Sqrt(MathF.Abs(context.ToRoot.GetDeterminant()));
        _pieces.Add(new DrawnPiece(context.Bone, context.Picture, context.Kind, density, new StringBuilder()));
        if (content is not null)
            Append(context, content);
    }

    private void Append(ElementContext context, XElement element)
    {
        var style = string.Join(' ', context.Style.Select(static pair => $"{pair.Key}=\"{pair.Value}\""));
        var content = $"<g {style}><g transform=\"{context.Transform}\">{Write(element)}</g></g>";
        foreach (var (shape, toRoot) in context.Cuts)
        {
            // Clip paths around bones apply to each piece of these bones, in its rest position.
            Matrix3x2.Invert(toRoot, out var toShape);
            var toClip = context.ToRoot * toShape;
            Matrix3x2.Invert(toClip, out var fromClip);
            content = $"<g transform=\"{Write(fromClip)}\"><g clip-path=\"{shape}\"><g transform=\"{Write(toClip)}\">{content}</g></g></g>";
        }
        _pieces[^1].Content.Append(content);
    }

    /// <summary>What applies to the current element while a drawing is traversed.</summary>
    /// <param name="Stance">The transform of the groups since the last bone, for child bones.</param>
    /// <param name="Transform">The same transform as text, for pieces.</param>
    private readonly record struct ElementContext(
        int Bone, Matrix3x2 Stance, string Transform, Dictionary<string, string> Style, uint Skins, string Picture)
    {
        public PieceKind Kind { get; init; }

        /// <summary>The transform from the bone to the whole drawing, y down.</summary>
        public Matrix3x2 ToRoot { get; init; } = Matrix3x2.Identity;

        /// <summary>The clip paths that apply here, with their transforms.</summary>
        public (string Shape, Matrix3x2 ToRoot)[] Cuts { get; init; } = [];

        public ElementContext Inside(XElement element, in Matrix3x2 transform, string[] inherited)
        {
            var stance = transform * Stance;
            var style = new Dictionary<string, string>(Style);
            foreach (var name in inherited)
            {
                if ((string?)element.Attribute(name) is { } value)
                    style[name] = value;
            }
            return this with
            {
                Stance = stance,
                Transform = $"{Transform} {(string?)element.Attribute("transform")}",
                Style = style,
                Cuts = (string?)element.Attribute("clip-path") is { } shape ? [.. Cuts, (shape, stance * ToRoot)] : Cuts,
            };
        }
    }
}

/// <param name="Density">The resolution relative to other pieces. It is higher if groups enlarge the piece.</param>
/// <inheritdoc cref="PieceData"/>
internal sealed record DrawnPiece(int Bone, string Picture, PieceKind Kind, float Density, StringBuilder Content);
