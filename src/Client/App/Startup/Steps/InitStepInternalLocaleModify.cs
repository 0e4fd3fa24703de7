using Client.Platform;

namespace Client.App;

/// <summary>Links the fonts that come with the game, so that each finds missing glyphs in others.</summary>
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
