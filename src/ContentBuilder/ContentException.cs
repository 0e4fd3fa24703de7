namespace ContentBuilder;

/// <summary>Something in the content that its author has to mend.</summary>
public sealed class ContentException(string message, Exception? inner = null) : Exception(message, inner);
