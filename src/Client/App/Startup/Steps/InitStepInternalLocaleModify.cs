using Client.Platform;

namespace Client.App;

/// <summary>Lets the typefaces that came with the game help each other out.</summary>
[InitStepOrder(0)]
public sealed class InitStepInternalLocaleModify(ILocaleModifier localeModifier) : InitStepBase
{
    protected override void OnStart()
    {
        try
        {
            localeModifier.ModifyInternalFonts();
            Done();
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.Resources_InternalFontLocaleModify, exception);
        }
    }
}
