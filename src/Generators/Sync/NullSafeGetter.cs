/*
 * Rewrites the body of a getter lambda into text that compiles in a generated method. The Visit
 * methods replace names with qualified ones, and Guard wraps an access in a null test whose other
 * branch passes the flag "missing" to Link.Missing. The counters and _isOutOfReach gather state
 * during the visit, and Write uses them at the end to decide whether the result is kept.
 * SafeGetter then writes the method around the text, with the flag and the exception filter that
 * depends on it.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators.Sync;

/// <summary>
/// Rewrites a getter so that null on its path gives the default value instead of an exception, which would take a hundred times as long.
/// For <c>view => view.Model.Timer.IsFinished</c> it writes
/// <code>((view.Model is { } _1 ? _1.Timer : Missing(ref missing)) is { } _2 ? _2.IsFinished : Missing(ref missing))</code>
/// Getters that don't need this, or that use what generated code can't access, stay as they are: the rule then catches the exception.
/// </summary>
internal sealed class NullSafeGetter : CSharpSyntaxRewriter
{
    private readonly SemanticModel _model;
    /// <summary>
    /// The variables that stand for the receivers of the open "?." accesses, with the innermost on
    /// top. A binding such as ".Name" or "[0]" belongs to the top one.
    /// </summary>
    private readonly Stack<string> _receivers = [];
    private int _guards;
    private int _variables;
    private int _lambdas;
    /// <summary>
    /// Once set, it stays set, and the whole rewrite is dropped at the end.
    /// </summary>
    private bool _isOutOfReach;

    private NullSafeGetter(SemanticModel model) => _model = model;

    /// <summary>Returns the new getter, or null if the old one is kept.</summary>
    public static SafeGetter? Write(ExpressionSyntax getter, SemanticModel model)
    {
        // Only a lambda with one parameter and an expression body can be rewritten; a block body
        // is left alone.
        if (getter is not LambdaExpressionSyntax { ExpressionBody: { } body }
            || model.GetSymbolInfo(getter).Symbol is not IMethodSymbol { Parameters.Length: 1 } lambda)
        {
            return null;
        }
        var parameter = lambda.Parameters[0];
        var writer = new NullSafeGetter(model);
        var text = writer.Visit(body).ToFullString();
        // Naming the types can still set _isOutOfReach, so this has to come before the check in
        // the return.
        var (entity, value) = (writer.Name(parameter.Type), writer.Name(lambda.ReturnType));
        return writer._guards == 0 || writer._isOutOfReach ? null : new SafeGetter(entity, value, parameter.Name, text);
    }

    public override SyntaxNode? VisitMemberAccessExpression(MemberAccessExpressionSyntax node)
    {
        // A type or namespace on the left can't be null, so a static member or enum value is only
        // qualified.
        if (_model.GetSymbolInfo(node.Expression).Symbol is INamespaceOrTypeSymbol)
            return Parse(Qualify(_model.GetSymbolInfo(node).Symbol), node);
        return Guard(node.Expression, node, receiver => $"{receiver}.{MemberName(node.Name)}");
    }

    public override SyntaxNode? VisitMemberBindingExpression(MemberBindingExpressionSyntax node) =>
        Parse($"{_receivers.Peek()}.{MemberName(node.Name)}", node);

    public override SyntaxNode? VisitElementBindingExpression(ElementBindingExpressionSyntax node) =>
        Parse($"{_receivers.Peek()}{Visit(node.ArgumentList)}", node);

    public override SyntaxNode? VisitElementAccessExpression(ElementAccessExpressionSyntax node) =>
        Guard(node.Expression, node, receiver => $"{receiver}{Visit(node.ArgumentList)}");

    public override SyntaxNode? VisitInvocationExpression(InvocationExpressionSyntax node)
    {
        // The only call with a constant string value is nameof. It becomes a literal, as in
        // "IsFinished" for nameof(Timer.IsFinished), before its argument could be rewritten.
        if (_model.GetConstantValue(node) is { HasValue: true, Value: string name })
            return Parse(SymbolDisplay.FormatLiteral(name, true), node);
        var arguments = Visit(node.ArgumentList);
        if (_model.GetSymbolInfo(node).Symbol is not IMethodSymbol method || node.Expression is not MemberAccessExpressionSyntax access)
            return base.VisitInvocationExpression(node);
        if (method.ReducedFrom is not null)
        {
            // An extension method may be called on null, unless this is the result of a null on the path to it.
            var guards = _guards;
            var receiver = Visit(access.Expression)!.ToString();
            var variable = NewVariable();
            // If visiting the receiver added no guard, no null can have been replaced on the way,
            // and the call is written directly. Otherwise, for view.Model.Items.Any(), the
            // receiver is stored with "is var", which also matches null, and the flag is tested
            // after it. A null in Items itself thus still reaches the method, while a null Model
            // doesn't.
            var isSafe = guards == _guards;
            var all = node.ArgumentList.Arguments.Select(argument => Visit(argument)!.ToString()).Prepend(isSafe ? receiver : variable);
            var call = $"{Name(method.ContainingType)}.{MemberName(access.Name)}({string.Join(", ", all)})";
            return Parse(isSafe ? call : $"({receiver} is var {variable} && !missing ? {call} : {Missing(node)})", node);
        }
        return method.IsStatic
            ? Parse($"{Qualify(method)}{arguments}", node)
            : Guard(access.Expression, node, receiver => $"{receiver}.{MemberName(access.Name)}{arguments}");
    }

    public override SyntaxNode? VisitConditionalAccessExpression(ConditionalAccessExpressionSyntax node)
    {
        // The receiver is visited before its variable is pushed, because bindings inside it belong
        // to an outer access. The pop restores that outer one for whatever follows.
        var (receiver, variable) = (Visit(node.Expression), NewVariable());
        _receivers.Push(variable);
        var whenNotNull = Visit(node.WhenNotNull);
        _receivers.Pop();
        // The cast makes both branches agree: for view.Timer?.Left with an int, it gives
        // "(int?)(__1.Left)" or "default(int?)". A null is an ordinary result here, so the flag
        // isn't touched.
        var type = Name(_model.GetTypeInfo(node).Type!);
        return Parse($"({receiver} is {{ }} {variable} ? ({type})({whenNotNull}) : default({type}))", node);
    }

    public override SyntaxNode? VisitIdentifierName(IdentifierNameSyntax node) => VisitName(node);

    public override SyntaxNode? VisitGenericName(GenericNameSyntax node) => VisitName(node);

    public override SyntaxNode? VisitQualifiedName(QualifiedNameSyntax node) => VisitName(node);

    public override SyntaxNode? VisitSimpleLambdaExpression(SimpleLambdaExpressionSyntax node)
    {
        // Inside a lambda, a guard would capture the flag, which allocates an object each time.
        _lambdas++;
        var visited = base.VisitSimpleLambdaExpression(node);
        _lambdas--;
        return visited;
    }

    /// <summary>
    /// The name of a named argument has to stay bare; visiting its identifier could qualify it.
    /// </summary>
    public override SyntaxNode? VisitNameColon(NameColonSyntax node) => node;

    /// <summary>
    /// Types and static members lose the usings of the original file, so they are written in full.
    /// Locals, parameters and instance members keep their names, and so does "var", whose symbol is
    /// the inferred type.
    /// </summary>
    private SyntaxNode VisitName(NameSyntax node) => _model.GetSymbolInfo(node).Symbol switch
    {
        ITypeSymbol type when !node.IsVar => SyntaxFactory.ParseTypeName(Name(type)).WithTriviaFrom(node),
        { IsStatic: true, ContainingType: not null } member when member.Kind != SymbolKind.Local => Parse(Qualify(member), node),
        _ => node,
    };

    private static SyntaxNode Parse(string text, SyntaxNode from) => SyntaxFactory.ParseExpression(text).WithTriviaFrom(from);

    private SyntaxNode Guard(ExpressionSyntax receiver, ExpressionSyntax whole, Func<string, string> access)
    {
        // Checked even if no guard follows, because the member's name ends up in the generated
        // code either way.
        if (_model.GetSymbolInfo(whole).Symbol is { } member)
            Reach(member);
        var (text, type) = (Visit(receiver)!.ToString(), _model.GetTypeInfo(receiver).Type);
        // The entity itself is never null.
        if (type is not { IsReferenceType: true } || _lambdas > 0 || _model.GetSymbolInfo(receiver).Symbol is IParameterSymbol)
            return Parse(access(text), whole);
        _guards++;
        var variable = NewVariable();
        return Parse($"({text} is {{ }} {variable} ? {access(variable)} : {Missing(whole)})", whole);
    }

    /// <summary>
    /// Takes the type of the whole access, not of the receiver, so that both branches of the
    /// conditional have the same type.
    /// </summary>
    private string Missing(ExpressionSyntax whole) =>
        $"global::{EntityNames.Space}.Link.Missing<{Name(_model.GetTypeInfo(whole).Type!)}>(ref missing)";

    private string MemberName(SimpleNameSyntax name) =>
        name is GenericNameSyntax generic
            ? $"{name.Identifier}<{string.Join(", ", generic.TypeArgumentList.Arguments.Select(type => Name(_model.GetTypeInfo(type).Type!)))}>"
            : name.ToString();

    /// <summary>
    /// The number never repeats within a getter, since all pattern variables end up in one
    /// expression and would otherwise collide.
    /// </summary>
    private string NewVariable() => $"__{++_variables}";

    /// <summary>
    /// Type arguments are checked too, so a list of a private class is also out of reach. Type
    /// parameters and anonymous types can't be named in the generated method at all.
    /// </summary>
    private string Name(ITypeSymbol type)
    {
        _isOutOfReach |= type is ITypeParameterSymbol or INamedTypeSymbol { IsAnonymousType: true };
        foreach (var argument in (type as INamedTypeSymbol)?.TypeArguments ?? [])
            Name(argument);
        Reach(type);
        return type.ToDisplayString(SymbolNames.Qualified);
    }

    private string Qualify(ISymbol? symbol)
    {
        if (symbol is ITypeSymbol type)
            return Name(type);
        if (symbol is null)
        {
            // The empty text is never used, because the flag discards the rewrite.
            _isOutOfReach = true;
            return "";
        }
        Reach(symbol);
        var arguments = symbol is IMethodSymbol { TypeArguments.Length: > 0 } method
            ? $"<{string.Join(", ", method.TypeArguments.Select(Name))}>"
            : "";
        return $"{Name(symbol.ContainingType)}.{symbol.Name}{arguments}";
    }

    /// <summary>
    /// Access is judged from the assembly rather than from the getter's class, so internal members
    /// pass and private ones don't.
    /// </summary>
    private void Reach(ISymbol symbol) =>
        _isOutOfReach |= symbol.Kind != SymbolKind.TypeParameter
            && !_model.Compilation.IsSymbolAccessibleWithin(symbol, _model.Compilation.Assembly);
}

/// <summary>A getter that is written as a method.</summary>
internal sealed record SafeGetter(string Entity, string Value, string Parameter, string Body)
{
    public void Write(SourceWriter writer, string name)
    {
        using (writer.Open($"private static {Value} {name}({Entity} {Parameter})"))
        {
            // Declared outside the try block because the exception filter reads it too. An
            // exception raised before any null was met doesn't pass the filter and reaches the
            // caller.
            writer.Line("var missing = false;");
            using (writer.Open("try"))
                writer.Line($"{Value} value = {Body};").Line("return missing ? default! : value;");
            // After a null, the rest is computed with default values, which can fail, for example in a division by zero.
            using (writer.Open("catch (global::System.Exception) when (missing)"))
                writer.Line("return default!;");
        }
        writer.Line();
    }
}
