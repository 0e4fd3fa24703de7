namespace Core.Reactive;

/// <summary>
/// Declares an observable property of a class that derives from <c>ReactiveObject</c>; storage, comparison and notification
/// are generated.
/// </summary>
/// <example><code>
/// [Observable] public partial int Level { get; set; }
/// </code></example>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ObservableAttribute : Attribute;
