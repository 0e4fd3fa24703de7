/*
 * Writes the accessors of partial properties so that a set compares, stores and notifies. Read
 * turns each marked property into either a declaration or a mistake, Initialize groups the results
 * by containing type, and Write reports the mistakes and emits one source file from the valid
 * declarations of a type. The models between these steps compare by value, so an unchanged type
 * need not be written again.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators.Observable;

/// <summary>
/// Generates properties that report their changes. For
/// <code>[Observable] public partial int Level { get; set; } = 1;</code>
/// the setter does nothing if the value is equal. Otherwise it stores it, notifies the observers, and then calls
/// <c>OnLevelChanged(int oldValue, int newValue)</c>, if the class implements it.
/// </summary>
[Generator]
internal sealed class ObservableGenerator : IIncrementalGenerator
{
    private const string Comparer = "global::System.Collections.Generic.EqualityComparer";
    private const string Args = "global::System.ComponentModel.PropertyChangedEventArgs";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // Properties arrive one by one but share a file per type. Without the grouping, a second
        // property of a type would add the same file name again, which AddSource rejects.
        var types = context.SyntaxProvider
            .ForAttributeWithMetadataName("Core.Reactive.ObservableAttribute", static (_, _) => true, Read)
            .Collect()
            .SelectMany(static (all, _) => all.GroupBy(static property => property.Type).Select(static group =>
                new ObservableType(group.Key, group.ToEquatableArray())));
        context.RegisterSourceOutput(types, Write);
    }

    private static ObservableProperty Read(GeneratorAttributeSyntaxContext context, CancellationToken cancellation)
    {
        var property = (IPropertySymbol)context.TargetSymbol;
        var type = PartialType.Of(property.ContainingType);
        // Mistake has to run before the cast: an indexer has a different syntax type, and is
        // rejected there.
        return Mistake(property) is { } mistake
            ? new ObservableProperty(type, null, DiagnosticInfo.At(property.Locations[0], mistake, property.Name))
            : new ObservableProperty(type, PartialProperty.Of(property, (PropertyDeclarationSyntax)context.TargetNode), null);
    }

    /// <summary>
    /// Returns the first rule that the property breaks, or null. The nested pattern on SetMethod
    /// also fails if there is no setter, so a get-only property gives NoChange just as one with
    /// init does.
    /// </summary>
    private static DiagnosticDescriptor? Mistake(IPropertySymbol property) =>
        !property.IsPartialDefinition ? ObservableDiagnostics.NotPartial
        : property is not { IsStatic: false, IsIndexer: false, GetMethod: not null, SetMethod.IsInitOnly: false }
            ? ObservableDiagnostics.NoChange
        : !property.ContainingType.IsOrDerivesFrom("Core.Reactive.ReactiveObject") ? ObservableDiagnostics.NotReactive
        : null;

    private static void Write(SourceProductionContext context, ObservableType type)
    {
        // A mistake in one property doesn't keep the valid ones of the same type from being
        // generated.
        foreach (var property in type.Properties)
            property.Mistake?.Report(context);
        var properties = type.Properties.Select(static property => property.Declaration).OfType<PartialProperty>().ToArray();
        if (properties.Length == 0)
            return;

        var writer = new SourceWriter();
        type.Type.Write(writer, writer =>
        {
            // The compiler drops a partial void method without an implementation together with its
            // calls, so the setter can call the hook unconditionally.
            foreach (var property in properties)
                writer.Line($"partial void {Hook(property)}({property.ValueType} oldValue, {property.ValueType} newValue);");
            // If a class without a constructor never sets a non-nullable property, the compiler reports it in this file.
            writer.Line("#pragma warning restore");
            foreach (var property in properties)
                Write(writer, property);
        });
        // Outside of the type: in a generic type, access to static fields is slower.
        using (writer.Open("file static class __Changed"))
        {
            foreach (var property in properties)
                writer.Line($"public static readonly {Args} {property.Name} = new(nameof({property.Name}));");
        }
        context.AddSource($"{type.Type.FileName}.Observable.g.cs", writer.ToString());
    }

    private static void Write(SourceWriter writer, PartialProperty property)
    {
        using (property.Open(writer))
        {
            writer.Line($"{property.GetModifiers}get => field;");
            using (writer.Open($"{property.SetModifiers}set"))
            {
                writer.Line($"if ({Comparer}<{property.ValueType}>.Default.Equals(field, value)) return;");
                // The order counts: the old value is saved before it is overwritten, because the
                // hook gets both, and the new one is stored before the notification, so that
                // observers who read the property see it.
                writer.Line("var old = field;");
                writer.Line("field = value;");
                writer.Line($"OnPropertyChanged(__Changed.{property.Name});");
                writer.Line($"{Hook(property)}(old, value);");
            }
        }
    }

    private static string Hook(PartialProperty property) => $"On{property.Name.TrimStart('@')}Changed";

    private sealed record ObservableType(PartialType Type, EquatableArray<ObservableProperty> Properties);

    /// <summary>
    /// Exactly one of Declaration and Mistake is set.
    /// </summary>
    private sealed record ObservableProperty(PartialType Type, PartialProperty? Declaration, DiagnosticInfo? Mistake);
}
