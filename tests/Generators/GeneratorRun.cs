/*
 * Runs source generators on snippets in memory and keeps the resulting compilation and its
 * problems for the tests to check. The constructor does all the work: it parses the texts, runs
 * the generators and collects what they and the compiler report. A finished run can be passed to
 * the next one, which then references its compilation.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Generators.Tests;

/// <summary>Compiles a snippet together with the code that is generated for it.</summary>
public sealed class GeneratorRun
{
    // The assemblies that the test program itself uses.
    private static readonly MetadataReference[] References =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(Path.PathSeparator)
            .Select(static path => MetadataReference.CreateFromFile(path)),
    ];

    /// <summary>Generates and compiles. The files can use those of an earlier run like another project.</summary>
    public GeneratorRun(IEnumerable<IIncrementalGenerator> generators, IEnumerable<string> files, GeneratorRun? project = null)
    {
        // The driver below gets the same options, because Roslyn rejects a compilation whose trees
        // differ in language version or features.
        var options = CSharpParseOptions.Default
            .WithLanguageVersion(LanguageVersion.Preview)
            .WithFeatures([new("InterceptorsNamespaces", "Game.Common.Entities.Generated")]);
        var trees = files.Select((text, i) => CSharpSyntaxTree.ParseText(text, options, $"File{i + 1}.cs", System.Text.Encoding.UTF8));
        var compilation = CSharpCompilation.Create(
            project is null ? "Snippet" : "Other",
            trees,
            project is null ? References : [.. References, project.Compilation.ToMetadataReference()],
            new(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable));
        CSharpGeneratorDriver.Create(generators.Select(GeneratorExtensions.AsSourceGenerator), parseOptions: options)
            .RunGeneratorsAndUpdateCompilation(compilation, out var output, out var diagnostics);
        Compilation = output;
        // Warnings count as problems too, so an empty list means a build without any. Lower
        // severities are dropped. An entry looks like "CS0618: message", which lets tests compare
        // the start.
        Problems =
        [
            .. diagnostics.Concat(output.GetDiagnostics())
                .Where(static diagnostic => diagnostic.Severity >= DiagnosticSeverity.Warning)
                .Select(static diagnostic => $"{diagnostic.Id}: {diagnostic.GetMessage()}"),
        ];
    }

    public Compilation Compilation { get; }

    public IReadOnlyList<string> Problems { get; }
}
