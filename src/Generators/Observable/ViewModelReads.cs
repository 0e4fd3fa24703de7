/*
 * Walks the body of a getter and of the members it uses, and sorts the properties found there into
 * those of the view-model and those of its model. Follow goes through the operations of a body,
 * and the Read overloads decide whether a property is recorded by name, followed into its own
 * body, or a mistake. Results add up in the instance, so each getter needs a new one.
 */
using Generators.Common;
using Generators.Sync;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.Observable;

/// <summary>Collects the observable properties on which a getter of a view-model depends.</summary>
internal sealed class ViewModelReads(Compilation compilation, CancellationToken cancellation)
{
    /// <summary>
    /// The suffix is the number of type parameters, as in the metadata names that
    /// SymbolNames.FullName returns.
    /// </summary>
    public const string ViewModel = "Core.Client.Vellum.UI.ViewModelBase`2";

    /// <summary>
    /// Each pair is followed once, which ends the recursion between members that use each other.
    /// The flag is part of the key because a member reached on both objects must put its reads into
    /// both lists.
    /// </summary>
    private readonly HashSet<(ISymbol Member, bool IsOfModel)> _followed = [];

    public List<string> OfModel { get; } = [];

    public List<string> OfSelf { get; } = [];

    /// <summary>The first value that the getter reads although its changes can't be tracked; null if there is none.</summary>
    public string? Mistake { get; private set; }

    public void Follow(IPropertySymbol property) => Follow(property, isOfModel: false);

    // In members of the model, "this" is the model.
    private void Follow(ISymbol member, bool isOfModel)
    {
        cancellation.ThrowIfCancellationRequested();
        if (!_followed.Add((member.OriginalDefinition, isOfModel)))
            return;
        // A member without source in this compilation has no body here, so nothing is collected
        // from it.
        foreach (var operation in BodyOf(member)?.DescendantsAndSelf() ?? [])
        {
            switch (operation)
            {
                case IPropertyReferenceOperation reference:
                    Read(reference, isOfModel);
                    break;
                case IInvocationOperation { TargetMethod.IsStatic: false } call when IsOwn(call.Instance):
                    Follow(call.TargetMethod, isOfModel);
                    break;
                case IInvocationOperation { TargetMethod.IsStatic: false } call when !isOfModel && IsModel(call.Instance):
                    Follow(call.TargetMethod, isOfModel: true);
                    break;
            }
            if (IsChangingList(operation))
                Mistake ??= $"the content of {operation.Syntax}";
        }
    }

    private void Read(IPropertyReferenceOperation reference, bool isOfModel)
    {
        var property = reference.Property;
        // For Model.Title, the outer reference takes the next branch and records Title. The inner
        // one, Model, ends here and records nothing, as its user is a property reference and not
        // an argument.
        if (!isOfModel && IsModel(reference))
        {
            if (UserOf(reference) is IArgumentOperation)
                Mistake ??= "the whole model, given to other code";
        }
        else if (!isOfModel && IsModel(reference.Instance))
        {
            Read(property, OfModel, isOfModel: true);
        }
        else if (IsOwn(reference.Instance))
        {
            Read(property, isOfModel ? OfModel : OfSelf, isOfModel);
        }
        else if (property.HasAttribute("Core.Reactive.ObservableAttribute"))
        {
            // A property of a third object fits neither list, so its source text becomes the
            // mistake.
            Mistake ??= reference.Syntax.ToString();
        }
    }

    private void Read(IPropertySymbol property, List<string> reads, bool isOfModel)
    {
        // Virtual, abstract and overriding properties are recorded by name, not followed, since
        // the getter that runs may belong to a derived class.
        if (!property.HasAttribute("Core.Reactive.ObservableAttribute") && !property.IsAbstract && !property.IsVirtual && property.OverriddenProperty is null)
        {
            if (BodyOf(property) is not null)
            {
                Follow(property, isOfModel);
                return;
            }
            // The value never changes after construction.
            if (property.SetMethod is null or { IsInitOnly: true } && !property.DeclaringSyntaxReferences.IsEmpty)
                return;
        }
        // Keeps the order of the first read and drops repeats, so a property read twice is linked
        // once.
        if (!reads.Contains(property.Name))
            reads.Add(property.Name);
    }

    /// <summary>
    /// The tree is checked first because GetSemanticModel throws for one that belongs to another
    /// compilation, such as that of a referenced project.
    /// </summary>
    private IOperation? BodyOf(ISymbol member) =>
        member.OriginalDefinition.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax(cancellation) is { } syntax
            && compilation.ContainsSyntaxTree(syntax.SyntaxTree)
            ? ReadAnalysis.BodyOf(syntax, compilation.GetSemanticModel(syntax.SyntaxTree))
            : null;

    /// <summary>
    /// Covers this, base and an implied receiver. A static member has a null instance and gives
    /// false.
    /// </summary>
    private static bool IsOwn(IOperation? instance) =>
        instance is IInstanceReferenceOperation { ReferenceKind: InstanceReferenceKind.ContainingTypeInstance };

    private static bool IsModel(IOperation? operation) =>
        operation is IPropertyReferenceOperation { Property: { Name: "Model" } property, Instance: var instance }
        && IsOwn(instance)
        && property.ContainingType.IsViewModelBase();

    /// <summary>Whether the content of an observable list is read. The property that holds the list doesn't report changes of it.</summary>
    private static bool IsChangingList(IOperation operation)
    {
        if (operation is not (IPropertyReferenceOperation or IFieldReferenceOperation or IParameterReferenceOperation)
            || operation.Type?.AllInterfaces.Any(static contract => contract.Name == "INotifyCollectionChanged") is not true)
        {
            return false;
        }
        // Items.Count or a loop over Items reads the content, whereas a test such as Items is null
        // uses just the reference and is allowed.
        return UserOf(operation) is IArgumentOperation or IPropertyReferenceOperation or IInvocationOperation or IForEachLoopOperation;
    }

    /// <summary>
    /// Skips conversions: a list passed as IEnumerable has one between its reference and the
    /// argument, which would otherwise hide the use.
    /// </summary>
    private static IOperation? UserOf(IOperation operation)
    {
        var user = operation.Parent;
        while (user is IConversionOperation)
            user = user.Parent;
        return user;
    }
}

internal static class ViewModelSymbols
{
    public static bool IsViewModelBase(this INamedTypeSymbol type) => SymbolNames.FullName(type) == ViewModelReads.ViewModel;
}
