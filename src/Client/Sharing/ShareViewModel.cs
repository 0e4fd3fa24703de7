/*
 * Runs the screen on which the player picks a style for a card and shares a photo of it. The card
 * comes from the model's ShareDataModel, often after the screen has opened, and until then the
 * style and share buttons do nothing. Sharing moves the card to the photo box's layer, takes the
 * picture, moves the card back, and sends the photo with a localized message. The screen closes
 * only when the sender reports completion; after a failure it stays open with an error notice.
 */
using Client.App.Notices;
using Client.Events.Analytics;
using Client.Features;
using Client.Platform;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Client.Vellum.UI.Extensions;
using Core.Logging;
using Core.Rx;
using Engine.Graphics;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;

namespace Client.Sharing;

/// <summary>Shows a card about the player, and lets them share a picture of it.</summary>
public sealed partial class ShareViewModel(
    ITopControlsController topControls,
    IUIManager uiManager,
    ShareModel model,
    ISubViewModelFactory subViewModelFactory,
    IPhotoBoxController photoBox,
    IShareSender sender,
    ILocalizer localizer,
    StoreConfig store,
    ILogger log) : ViewModelWithSubViewModelBase<ShareModel, ShareViewModel>(model, subViewModelFactory, log)
{
    private const int InterfaceLayer = 5;

    /// <summary>The layer of the card, which changes to that of the photo box while its picture is taken.</summary>
    [Observable] public partial int CanvasLayer { get; private set; } = InterfaceLayer;

    [Observable] public partial bool IsReadyToShare { get; private set; }

    [Observable] public partial IShareDataViewModel? ShareData { get; private set; }

    /// <summary>
    /// Null if there is no card yet, and also if the card's view model doesn't implement
    /// IShareCard.
    /// </summary>
    public IShareCard? Card => ShareData as IShareCard;

    [Observable] public partial string StyleCounterLabel { get; private set; } = "";

    [Observable] public partial bool IsMultiStyle { get; private set; }

    /// <summary>
    /// Adding the total first keeps the remainder from going negative: from style 0 of 2, (0 + 2 -
    /// 1) % 2 gives 1. The total must not be 0.
    /// </summary>
    public static int GetPreviousIndex(int current, int total) => (current + total - 1) % total;

    /// <summary>
    /// Wraps after the last style: from 1 of 2, (1 + 1) % 2 gives 0.
    /// </summary>
    public static int GetNextIndex(int current, int total) => (current + 1) % total;

    public void PreviousStyleClickHandler() => Turn(GetPreviousIndex);

    public void NextStyleClickHandler() => Turn(GetNextIndex);

    public void CloseClickHandler() => CloseScreen();

    public void ShareClickHandler()
    {
        if (!IsReadyToShare || ShareData is not { } card)
            return;
        if (!TryTakePhoto(card, out var photo))
        {
            uiManager.NonCriticalErrorNotification();
            return;
        }
        try
        {
            // Published once the photo step has succeeded but before sending, so it also counts
            // shares that fail afterwards.
            new GameEventShareButtonClick().Publish();
            Share(photo);
        }
        finally
        {
            // Releases the texture even if sending throws. Share must therefore be finished with
            // the photo when it returns.
            photo?.Dispose();
        }
    }

    protected override void OnInitialize()
    {
        BindSubViewModel(model => model.ShareDataModel, viewModel => viewModel.ShareData);
        // StartWith passes on the value that the binding above has already set, so a card that is
        // there from the start is handled like a later one.
        this.When(viewModel => viewModel.ShareData).StartWith(ShareData).Subscribe(OnShareDataChanged).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    private void OnShareDataChanged(IShareDataViewModel? card)
    {
        // Without a card only this changes; the style label and IsMultiStyle keep their last
        // values.
        IsReadyToShare = card is not null;
        if (card is not null)
            OnStyleChanged(card.CurrentStyle, card.TotalStyles);
    }

    private void OnStyleChanged(int current, int total)
    {
        IsMultiStyle = total > 1;
        // The index counts from 0 but the label from 1: index 0 of 2 reads 1/2.
        StyleCounterLabel = $"{(current + 1).ToStringInvariant()}/{total.ToStringInvariant()}";
    }

    private void Turn(Func<int, int, int> getIndex)
    {
        if (!IsReadyToShare || ShareData is not { } card)
            return;
        card.CurrentStyle = getIndex(card.CurrentStyle, card.TotalStyles);
        // Reads the style back from the card, so the label matches what the card really holds.
        OnStyleChanged(card.CurrentStyle, card.TotalStyles);
    }

    private bool TryTakePhoto(IShareDataViewModel card, out Texture2D? photo)
    {
        // Must come before the photo is taken; the finally block restores the layer on success and
        // failure alike.
        CanvasLayer = PhotoBoxController.Layer;
        try
        {
            photo = photoBox.TakePhoto(card.ResolutionWidth, card.ResolutionHeight);
            return true;
        }
        catch (Exception exception)
        {
            // The player sees an error, and can try again.
            Log.Error("Can't take screenshot", exception);
            photo = null;
            return false;
        }
        finally
        {
            CanvasLayer = InterfaceLayer;
        }
    }

    private void Share(Texture2D? photo)
    {
        var message = IShareMessageContainerExtensions.CreateNew()
            .SetTexture(photo)
            .AddText(localizer.Localize("SHARE_SOCIAL_TEXT"))
            .Space()
            .AddText(Model.ShareDataModel?.ExtraData ?? "");
        // The invitation to the store page is left out if there is none.
        if (store.StoreUrl.Length > 0)
            message.NewLine().AddText(localizer.Localize("SHARE_SOCIAL_SUBTEXT")).NewLine().AddLink(store.StoreUrl);
        var result = message.Share(sender);
        if (result != ShareResult.Complete)
        {
            Log.Error($"Can't take screenshot, result: {result}");
            uiManager.NonCriticalErrorNotification();
            return;
        }
        Log.Warn("We send screenshot");
        CloseClickHandler();
        // Shown after the screen has closed. Without a photo only the text was shared, so the
        // message is a different one.
        uiManager.ShowInfoMessage(photo is null ? "TEAM_INVITE_COPIED_MESSAGE" : "SHARE_DONE_MESSAGE", isGoodNews: true);
    }
}
