using Client.Platform;
using Core.Client.UI.Models.MessageBox;
using Core.Rx;

namespace Client.Widgets;

public static class MessageBoxBackButton
{
    /// <summary>The button that goes back closes the box, after its own action.</summary>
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
