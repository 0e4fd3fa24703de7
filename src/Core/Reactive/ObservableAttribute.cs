namespace Core.Reactive;

/// <summary>
/// Marks an observable property of a class that derives from <see cref="ReactiveObject"/>. Its field, comparison and notification are
/// generated. An initial value causes no notification.
/// </summary>
/// <example><code>
/// [Observable] public partial int Level { get; private set; } = 1;
///
/// // Optional; called after all observers have been notified.
/// partial void OnLevelChanged(int oldValue, int newValue) => OnPropertyChanged(nameof(IsGrown));
/// </code></example>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ObservableAttribute : Attribute;
