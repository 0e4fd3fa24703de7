namespace Core.Reactive;

/// <summary>
/// Declares an observable property of a class that derives from <see cref="ReactiveObject"/>; storage, comparison and notification
/// are generated. An initial value is not notified of.
/// </summary>
/// <example><code>
/// [Observable] public partial int Level { get; private set; } = 1;
///
/// // Optional; runs after all have heard of the change.
/// partial void OnLevelChanged(int oldValue, int newValue) => OnPropertyChanged(nameof(IsGrown));
/// </code></example>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ObservableAttribute : Attribute;
