using Client.Platform;
using Core.Client.UI.Models.MessageBox;
using Core.Rx;

namespace Client.Widgets;

public static class MessageBoxBackButton
{
    /// <summary>Closes the message box when the back button is pressed, after the callback.</summary>
    public static MessageBoxModel? WithNativeClose(this MessageBoxModel? model, INativeButtonsHandler nativeButtonsHandler, Action callback)
    {
        if (model is null)
            return null;
        nativeButtonsHandler.OnNativeButtonClicked.Subscribe(_ =>
        {
            callback();
            if (model.IsInitialized)
                model.Dispose();
        }).AddTo(model.CompositeDisposable);
        return model;
    }
}
