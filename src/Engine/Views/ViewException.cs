namespace Engine.Views;

/// <summary>An error in a view file, with its position.</summary>
public sealed class ViewException(string file, int line, string message, Exception? inner = null)
    : Exception($"{file}:{line}: {message}", inner);
