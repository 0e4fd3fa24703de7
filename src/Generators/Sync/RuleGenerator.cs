using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.Sync;

/// <summary>
/// Names the rules of listeners and finds what their getters read. Each
/// <code>context.For(this).On(view => view.Model?.Health)</code>
/// is replaced by a call that also passes the rule's declaration: its name, and the members that the getter reads. The name consists of
/// "Rule_", the full name of the listener class, and the number of the call within the class.
/// </summary>
[Generator]
internal sealed class RuleGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var listeners = context.SyntaxProvider
            .CreateSyntaxProvider(static (node, _) => node is TypeDeclarationSyntax type && CallsOf(type).Any(), Read)
            .Where(static listener => listener.Rules.Count > 0);
        context.RegisterSourceOutput(listeners, static (context, listener) => listener.Write(context));
    }

    // Calls in nested types are numbered separately.
    private static IEnumerable<InvocationExpressionSyntax> CallsOf(TypeDeclarationSyntax type) =>
        type.DescendantNodes(node => node == type || node is not TypeDeclarationSyntax)
            .OfType<InvocationExpressionSyntax>()
            .Where(static call => call is
            {
                ArgumentList.Arguments.Count: 1, Expression: MemberAccessExpressionSyntax { Name.Identifier.Text: "On" }
            })
            .OrderBy(static call => ((MemberAccessExpressionSyntax)call.Expression).Name.SpanStart);

    private static ListenerModel Read(GeneratorSyntaxContext context, CancellationToken cancellation)
    {
        var (syntax, model) = ((TypeDeclarationSyntax)context.Node, context.SemanticModel);
        var type = model.GetDeclaredSymbol(syntax, cancellation)!;
        var name = SymbolNames.FullName(type);
        var rules = new List<RuleModel>();
        foreach (var call in CallsOf(syntax))
        {
            if (model.GetOperation(call, cancellation) is not IInvocationOperation operation
                || SymbolNames.FullName(operation.TargetMethod.ContainingType) != EntityNames.TypeBuilder)
            {
                continue;
            }
            var getter = operation.Arguments[0].Value;
            rules.Add(new RuleModel(
                $"Rule_{name}_{rules.Count + 1}",
                model.GetInterceptableLocation(call, cancellation)!.GetInterceptsLocationAttributeSyntax(),
                ReadAnalysis.ReadsOf(getter, type.ContainingAssembly).ToEquatableArray(),
                NullSafeGetter.Write(call.ArgumentList.Arguments[0].Expression, model),
                GetterCheck.Run(getter, call, model.Compilation).ToEquatableArray()));
        }
        if (rules.Count > 0 && type.DeclaringSyntaxReferences.Any(other =>
                other.GetSyntax(cancellation) is TypeDeclarationSyntax otherPart && otherPart != syntax && CallsOf(otherPart).Any()))
        {
            var scattered = DiagnosticInfo.At(syntax.Identifier.GetLocation(), SyncDiagnostics.ScatteredRules, type.Name);
            rules[0] = rules[0] with { Diagnostics = rules[0].Diagnostics.Append(scattered).ToEquatableArray() };
        }
        return new ListenerModel(name, rules.ToEquatableArray());
    }

    private sealed record RuleModel(
        string Name, string Location, EquatableArray<string> Reads, SafeGetter? Getter, EquatableArray<DiagnosticInfo> Diagnostics);

    private sealed record ListenerModel(string Name, EquatableArray<RuleModel> Rules)
    {
        public void Write(SourceProductionContext context)
        {
            foreach (var diagnostic in Rules.SelectMany(static rule => rule.Diagnostics))
                diagnostic.Report(context);
            var writer = new SourceWriter();
            using (writer.Open($"namespace {EntityNames.Space}.Generated"))
            using (writer.Open("file static class Rules"))
            {
                for (var i = 0; i < Rules.Count; i++)
                    Write(writer, Rules[i], $"On{i + 1}");
            }
            using (writer.Open("namespace System.Runtime.CompilerServices"))
            {
                writer.Line("[global::System.AttributeUsage(global::System.AttributeTargets.Method)]")
                    .Line("file sealed class InterceptsLocationAttribute(int version, string data) : global::System.Attribute;");
            }
            context.AddSource($"{SymbolNames.ToFileName(Name)}.Rules.g.cs", writer.ToString());
        }

        private static void Write(SourceWriter writer, RuleModel rule, string method)
        {
            var space = $"global::{EntityNames.Space}";
            var texts = rule.Reads.Prepend(rule.Name).Select(static text => SymbolDisplay.FormatLiteral(text, true)).ToArray();
            var reads = string.Concat(texts.Skip(1).Select(static text => $", {text}"));
            var getter = rule.Getter is null ? "" : $" {{ Getter = {method}Getter }}";
            writer.Line($"private static readonly {space}.RuleDeclaration {method}Rule = new({texts[0]}, typeof(Rules).Assembly{reads}){getter};")
                .Line();
            rule.Getter?.Write(writer, $"{method}Getter");
            writer
                .Line(rule.Location)
                .Line($"public static {space}.ValueSubscriptionBuilder<TEntity, TProp> {method}<TEntity, TProp>(")
                .Line($"    this in {space}.TypeSubscriptionBuilder<TEntity> builder, global::System.Func<TEntity, TProp> propertyFunc)")
                .Line($"    where TEntity : class, {space}.IEntity => builder.On(propertyFunc, {method}Rule);")
                .Line();
        }
    }
}
