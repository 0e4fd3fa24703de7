/*
 * Generates two kinds of assembly attributes, for compilations that know the entity interface. One
 * names the weaved assemblies that the project references; the others hold, for each type
 * declaration, lines with the reads of its members. Read collects these lines from three sources:
 * member bodies, untracked fields and the implementations of virtual or interface members.
 * ExportedReads parses them in the projects that reference this one, so the format has to change
 * in both places together.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators.Sync;

/// <summary>
/// Exports what the computed members of a project read, so that rules in other projects react to their changes. For
/// <code>public bool IsFinished => IsStarted &amp;&amp; Remained &lt;= 0;</code>
/// it writes the line "Timer.IsFinished: Timer.IsStarted Timer.Remained". Virtual and interface members read their implementations.
/// </summary>
[Generator]
internal sealed class MemberReadsGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // Null means that the entity interface is unknown, and nothing is generated. An empty
        // string means that no weaved assembly is referenced, and the attribute is still written,
        // without arguments. One joined string compares by value, so an unchanged list doesn't run
        // the output again.
        var references = context.CompilationProvider.Select(static (compilation, _) =>
            compilation.GetTypeByMetadataName(EntityNames.Entity) is null ? null : WeavedReferences(compilation));
        context.RegisterSourceOutput(references, static (context, references) =>
        {
            if (references is null)
                return;
            var names = string.Join(", ", references.Split([';'], StringSplitOptions.RemoveEmptyEntries).Select(static name => $"\"{name}\""));
            context.AddSource("AssemblyIsWeaved.g.cs", new SourceWriter().Line($"[assembly: global::{EntityNames.Weaved}({names})]").ToString());
        });

        var types = context.SyntaxProvider
            .CreateSyntaxProvider(static (node, _) => node is TypeDeclarationSyntax, Read)
            .Where(static lines => lines.Count > 0)
            .Collect();
        context.RegisterSourceOutput(types, static (context, types) =>
        {
            if (types.IsEmpty)
                return;
            var writer = new SourceWriter();
            foreach (var lines in types)
            {
                // The lines of a declaration share one escaped literal, separated by the line feed
                // at which ExportedReads splits them.
                var text = SymbolDisplay.FormatLiteral(string.Join("\n", lines), true);
                writer.Line($"[assembly: global::{EntityNames.Space}.MemberReads({text})]");
            }
            context.AddSource("MemberReads.g.cs", writer.ToString());
        });
    }

    private static string WeavedReferences(Compilation compilation) =>
        string.Join(";", compilation.SourceModule.ReferencedAssemblySymbols
            .Where(static assembly => EntityNames.IsWeaved(assembly) && !ReadAnalysis.IsFramework(assembly))
            .Select(static assembly => assembly.Name));

    /// <summary>
    /// Runs once for each declaration, so a partial type gets a separate list of lines for each of
    /// its parts.
    /// </summary>
    private static EquatableArray<string> Read(GeneratorSyntaxContext context, CancellationToken cancellation)
    {
        var (syntax, model) = ((TypeDeclarationSyntax)context.Node, context.SemanticModel);
        if (model.GetDeclaredSymbol(syntax, cancellation) is not { } type
            || model.Compilation.GetTypeByMetadataName(EntityNames.Entity) is null
            || ReadAnalysis.IsFramework(type.ContainingAssembly))
        {
            return default;
        }
        var lines = new List<string>();
        var holdsEntities = HoldsEntities(type);
        foreach (var member in syntax.Members)
        {
            // A field declaration has no single symbol, as it can declare several fields, so it is
            // skipped here and handled by the loop below. In a type that holds no entities, only
            // methods with an entity parameter are exported.
            if (model.GetDeclaredSymbol(member, cancellation) is not { } symbol || !(holdsEntities || TakesEntities(symbol)))
                continue;
            var body = ReadAnalysis.BodyOf(member, model);
            Add(ReadAnalysis.NameOf(symbol), ReadAnalysis.ReadsOf(body, type.ContainingAssembly).Concat(BlindSpots(symbol, body)));
        }
        foreach (var field in type.GetMembers().OfType<IFieldSymbol>().Where(ReadAnalysis.IsUntracked))
        {
            // The type's members include those from its other parts, so a field is only written
            // for the file that declares it.
            if (field.DeclaringSyntaxReferences[0].SyntaxTree == syntax.SyntaxTree)
                Add(ReadAnalysis.NameOf(field), [ExportedReads.Untracked]);
        }
        // Implementations belong to the whole type, so only its first declaration writes them;
        // otherwise each part would repeat them.
        if (type.DeclaringSyntaxReferences[0].GetSyntax(cancellation) == syntax)
        {
            // Gives a line such as "Base.IsDone: > Derived.IsDone". The marker has to come first,
            // since ExportedReads looks only at the first entry to leave these lines out.
            foreach (var (declared, implementation) in Implementations(type))
                Add(ReadAnalysis.NameOf(declared), [ExportedReads.Implemented, ReadAnalysis.NameOf(implementation)]);
        }
        return lines.ToEquatableArray();

        // A member that reads nothing gets no line. ExportedReads takes the first entry of each
        // line and would fail on an empty one.
        void Add(string name, IEnumerable<string> reads)
        {
            var all = string.Join(" ", reads);
            if (all.Length > 0)
                lines.Add($"{name}: {all}");
        }
    }

    /// <summary>
    /// The markers are appended to the ordinary reads, as in "Timer.Left: Timer.End !". The Reads
    /// attribute suppresses the one for delegate calls, but not the one for untracked members.
    /// </summary>
    private static IEnumerable<string> BlindSpots(ISymbol member, IOperation? body)
    {
        if (ReadAnalysis.IsUntracked(member))
            yield return ExportedReads.Untracked;
        if (body is not null && ReadAnalysis.CallsDelegate(body) && !member.HasAttribute(EntityNames.Reads))
            yield return ExportedReads.Opaque;
    }

    /// <summary>
    /// A type qualifies by being an entity, or by having an instance field or property of an entity
    /// type.
    /// </summary>
    private static bool HoldsEntities(INamedTypeSymbol type) =>
        EntityNames.IsEntity(type)
        || type.GetMembers().Any(static member => !member.IsStatic
            && EntityNames.IsEntity((member as IFieldSymbol)?.Type ?? (member as IPropertySymbol)?.Type));

    private static bool TakesEntities(ISymbol member) =>
        member is IMethodSymbol method && method.Parameters.Any(static parameter => EntityNames.IsEntity(parameter.Type));

    /// <summary>
    /// Pairs each member with what it overrides, then the members of the type's interfaces with
    /// what implements them. Pairs whose declared member belongs to a foreign assembly are left
    /// out.
    /// </summary>
    private static IEnumerable<(ISymbol Declared, ISymbol Implementation)> Implementations(INamedTypeSymbol type)
    {
        foreach (var member in type.GetMembers())
        {
            var overridden = (member as IPropertySymbol)?.OverriddenProperty ?? (ISymbol?)(member as IMethodSymbol)?.OverriddenMethod;
            if (overridden is not null && HasResult(member) && ReadAnalysis.IsOurs(overridden.ContainingAssembly, type.ContainingAssembly))
                yield return (overridden, member);
        }
        if (type.TypeKind == TypeKind.Interface)
            yield break;
        foreach (var contract in type.AllInterfaces)
        {
            if (!ReadAnalysis.IsOurs(contract.ContainingAssembly, type.ContainingAssembly))
                continue;
            foreach (var member in contract.GetMembers().Where(HasResult))
            {
                // An implementation inherited from a base class is only listed if this type names
                // the interface itself. For "class B : A, ITimed" with the member in A, the pair
                // is written for B, as A may not know the interface.
                if (type.FindImplementationForInterfaceMember(member) is { } implementation
                    && (SymbolEqualityComparer.Default.Equals(implementation.ContainingType, type) || type.Interfaces.Contains(contract)))
                {
                    yield return (member, implementation);
                }
            }
        }
    }

    /// <summary>
    /// Accessors are excluded as methods, because their property already stands for them.
    /// </summary>
    private static bool HasResult(ISymbol member) =>
        member is IPropertySymbol
            or IMethodSymbol { MethodKind: MethodKind.Ordinary or MethodKind.ExplicitInterfaceImplementation, ReturnsVoid: false };
}
