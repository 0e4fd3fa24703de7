using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators.Observable;

/// <summary>
/// Generates no code, but reports errors. Streams find their property by the source text of a lambda such as <c>model => model.Level</c>.
/// A longer path would only fail at run time; here it fails the build.
/// </summary>
[Generator]
internal sealed class ObservedPropertyGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var mistakes = context.SyntaxProvider
            .CreateSyntaxProvider(
                static (node, _) => node is ArgumentSyntax { Expression: LambdaExpressionSyntax lambda } && !IsProperty(lambda) && IsStream(node), Check)
            .Where(static mistake => mistake is not null);
        context.RegisterSourceOutput(mistakes, static (output, mistake) => mistake!.Report(output));
    }

    private static bool IsStream(SyntaxNode argument) => argument.Parent?.Parent is InvocationExpressionSyntax call && call.Expression switch
    {
        MemberAccessExpressionSyntax member => member.Name.Identifier.Text,
        SimpleNameSyntax name => name.Identifier.Text,
        _ => "",
    } is "When" or "WhenAll" or "WhenAny" or "WatchModelProperty";

    private static bool IsProperty(LambdaExpressionSyntax lambda)
    {
        var body = lambda.Body is PostfixUnaryExpressionSyntax suppressed ? suppressed.Operand : lambda.Body;
        var parameter = lambda switch
        {
            SimpleLambdaExpressionSyntax simple => simple.Parameter,
            ParenthesizedLambdaExpressionSyntax { ParameterList.Parameters: { Count: 1 } parameters } => parameters[0],
            _ => null,
        };
        return body is MemberAccessExpressionSyntax { Expression: IdentifierNameSyntax self } && self.Identifier.Text == parameter?.Identifier.Text;
    }

    /// <summary>Checks only lambdas whose source text the method receives, not other selectors.</summary>
    private static DiagnosticInfo? Check(GeneratorSyntaxContext context, CancellationToken cancellation)
    {
        var argument = (ArgumentSyntax)context.Node;
        var call = (InvocationExpressionSyntax)argument.Parent!.Parent!;
        if (context.SemanticModel.GetSymbolInfo(call, cancellation).Symbol is not IMethodSymbol method)
            return null;
        var index = call.ArgumentList.Arguments.IndexOf(argument);
        var name = argument.NameColon?.Name.Identifier.Text ?? (index < method.Parameters.Length ? method.Parameters[index].Name : "");
        // If a call passes the text explicitly, it isn't checked.
        var isText = method.Parameters.Skip(call.ArgumentList.Arguments.Count).SelectMany(static parameter => parameter.GetAttributes()).Any(attribute =>
            attribute.AttributeClass?.Name == "CallerArgumentExpressionAttribute" && attribute.ConstructorArguments[0].Value as string == name);
        return isText ? DiagnosticInfo.At(argument.GetLocation(), ObservableDiagnostics.NoSingleProperty, argument.ToString()) : null;
    }
}
