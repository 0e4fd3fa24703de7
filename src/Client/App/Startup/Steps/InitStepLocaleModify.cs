/*
 * Runs the font modification and waits for its answer through a subject. The step fails in three
 * ways, all with the same code: the subject delivers false, it delivers an error, or Modify itself
 * throws.
 */
using Client.Platform;
using Core.Rx;

namespace Client.App;

/// <summary>Loads the additional fonts that are configured, if any.</summary>
[InitStepOrder(1, typeof(InitStepResourceSystem))]
public sealed class InitStepLocaleModify(ILocaleModifier localeModifier) : InitStepBase
{
    protected override void OnStart()
    {
        var subject = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        // Subscribed before Modify receives the subject, so an answer given during that call isn't
        // lost.
        subject.Subscribe(
            isModified =>
            {
                if (isModified)
                    Done();
                else
                    Fail(AppExceptionCode.Resources_FontLocaleModify);
            },
            error => Fail(AppExceptionCode.Resources_FontLocaleModify, error)).AddTo(CompositeDisposable);
        try
        {
            localeModifier.Modify(subject, CompositeDisposable);
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.Resources_FontLocaleModify, exception);
        }
    }
}
