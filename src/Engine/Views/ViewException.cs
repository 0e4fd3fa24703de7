namespace Engine.Views;

/// <summary>Something in a view file that can't be understood, and where it stands.</summary>
public sealed class ViewException(string file, int line, string message, Exception? inner = null)
    : Exception($"{file}:{line}: {message}", inner);
