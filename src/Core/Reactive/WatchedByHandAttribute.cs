namespace Core.Reactive;

/// <summary>On a property of a view-model that reads what the build can't follow: the class notifies of it itself.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class WatchedByHandAttribute : Attribute;
