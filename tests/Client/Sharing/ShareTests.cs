using Autofac;
using Client.Platform;
using Client.Results;
using Client.Sharing;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Visual.Results;

namespace Client.Tests.Sharing;

public sealed class ShareTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    public void Dispose() => _host.Dispose();

    /// <summary>The card has two styles. If no picture can be taken, only the code is shared.</summary>
    [Theory]
    [InlineData(true, "The card is in your pictures folder!")]
    [InlineData(false, "The code is copied. Give it to a friend!")]
    public void ACardIsSharedTogetherWithTheReferralCode(bool isPhotoTaken, string message)
    {
        var scene = new ShareScene();
        using var stage = new VisualStage(builder =>
        {
            scene.Register(builder);
            builder.RegisterInstance<IPhotoBoxController>(new PhotoBox(isPhotoTaken));
        });
        var model = stage.Manager.ShowView<ShareViewModel, ShareModel>()!;
        // Nothing happens as long as there is no card.
        ScreenInput.Press(_host, Key.Enter);
        Assert.Null(scene.Shared);

        model.SetShareDataModel<MatchResultShareSubModel>();
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("1/2"));
        Assert.True(ScreenInput.IsShown("PLAYWME"));
        ScreenInput.Press(_host, Key.Enter);
        Assert.Matches("PLAYWME\n.*\nhttps://localhost/store$", scene.Shared);
        Assert.False(model.IsInitialized);
        Assert.True(ScreenInput.IsShown(message));
    }

    /// <summary>The text "Come and play with me:" needs a link to follow.</summary>
    [Fact]
    public void TheInvitationIsLeftOutIfThereIsNoStorePage()
    {
        var scene = new ShareScene();
        using var stage = new VisualStage(builder =>
        {
            scene.Register(builder);
            builder.RegisterInstance(new StoreConfig());
        });
        stage.Manager.ShowView<ShareViewModel, ShareModel>()!.SetShareDataModel<MatchResultShareSubModel>();
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Press(_host, Key.Enter);
        Assert.Matches("PLAYWME$", scene.Shared);
    }

    private sealed class PhotoBox(bool works) : IPhotoBoxController
    {
        public Texture2D? TakePhoto(int width, int height) => works ? new Texture2D(1, 1, [Color32.White]) : null;
    }
}
