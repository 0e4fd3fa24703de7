/*
 * Appends a word for each answer, so an empty result means that none has come, and a doubled one
 * shows two.
 */
using Screens.Resources;

namespace Screens.Tests.Sound;

/// <summary>A request that records its result.</summary>
internal sealed class Request
{
    public Request() => Notifier.OnSuccess(() => Result += "done").OnFail(() => Result += "failed");

    public IResourceNotifier Notifier { get; } = new ResourceNotifier(TestLog.Shared);

    public string Result { get; private set; } = "";
}
