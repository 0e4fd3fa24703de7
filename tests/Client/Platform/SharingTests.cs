/*
 * Checks sharing and store reviews on a desktop. The test class plays the app adapter, so a shared
 * text ends up in its SystemCopyBuffer, where the test reads it.
 */
using Client.Platform;
using Core.Rx;

namespace Client.Tests.Platform;

public sealed class SharingTests : IVellumAppAdapter
{
    private readonly TestLog _log = new();

    event Action<string>? IVellumAppAdapter.DeepLinkActivated
    {
        // Sharing has no need for deep links, so a subscription would fail the test.
        add => throw new NotSupportedException();
        remove => throw new NotSupportedException();
    }

    public string? LaunchLink { get; set; }

    public string SystemCopyBuffer { get; set; } = "";

    [Fact]
    public void SharedTextsAreCopiedToTheClipboard()
    {
        var sender = new DesktopShareSender(this, _log);
        Assert.Equal(ShareResult.ErrorNullInput, sender.SendShareMessage(null));
        // The container joins its parts in the order of these calls.
        var message = IShareMessageContainerExtensions.CreateNew().AddText("Play with me:").Space().AddLink("https://localhost").NewLine();
        Assert.Equal(ShareResult.Complete, message.Share(sender));
        Assert.Equal("Play with me: https://localhost\n", SystemCopyBuffer);
    }

    [Fact]
    public void WithoutAStorePageReviewsAreBlockedAndEachAttemptFailsOnce()
    {
        using var reviews = new StoreReviewManager(new StoreConfig(), _log);
        Assert.True(reviews.IsBlocked);
        for (var i = 0; i < 2; i++)
        {
            // Each attempt subscribes anew with its own list. The list is empty until the flow is
            // launched, so the error of the first attempt is not repeated to the second
            // subscriber.
            var results = new List<string>();
            reviews.RateNativeWindowLaunchInfo.Subscribe(shown => results.Add($"{shown}"), error => results.Add(error.Message));
            Assert.Empty(results);
            reviews.LaunchReviewFlow();
            Assert.Equal(["NoStorePage"], results);
        }
    }

    void IVellumAppAdapter.DebugDeepLinkInject(string url)
    {
    }
}
