using Client.Platform;

namespace Client.App;

/// <summary>From here on there are words for what goes wrong.</summary>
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
