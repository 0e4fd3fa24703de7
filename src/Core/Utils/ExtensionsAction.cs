using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Core.Utils;

/// <summary>Calls callbacks, and logs their exceptions instead of throwing them. Without a logger, exceptions are ignored.</summary>
public static class ExtensionsAction
{
    public static void SafeInvoke(this Action? action, ILogger? log = null)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception error)
        {
            log?.Error("Error on the lister's side", error);
        }
    }

    public static void SafeInvoke<T>(this Action<T>? action, T param, ILogger? log = null)
    {
        try
        {
            action?.Invoke(param);
        }
        catch (Exception error)
        {
            log?.Error("Error on the lister's side", error);
        }
    }
}
