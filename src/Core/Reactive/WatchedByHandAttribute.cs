namespace Core.Reactive;

/// <summary>Marks a view-model property that reads something the source generator can't track. The class has to report its changes itself.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class WatchedByHandAttribute : Attribute;
