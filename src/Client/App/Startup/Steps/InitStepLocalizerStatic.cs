using Client.Platform;

namespace Client.App;

/// <summary>Loads the texts that come with the program, which later error messages need.</summary>
[InitStepOrder(1)]
public sealed class InitStepLocalizerStatic(ILocaleTables tables) : InitStepBase
{
    protected override void OnStart()
    {
        try
        {
            tables.LoadStaticLocale();
            Done();
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.Locale_LoadStaticFailed, exception);
        }
    }
}
