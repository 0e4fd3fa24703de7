using System.ComponentModel;
using Core.Client.UI;
using Core.Rx;
using Microsoft.Extensions.Logging;

namespace Client.Sharing;

/// <summary>The data of a card that the player can share.</summary>
public interface IShareDataModel : ISubModel
{
    /// <summary>The text after the first sentence of the message: the player's referral code.</summary>
    string ExtraData { get; }
}

/// <summary>A card that is displayed in one of its styles.</summary>
public interface IShareDataViewModel : ISubViewModel, INotifyPropertyChanged
{
    /// <summary>The size of the photo, in pixels.</summary>
    int ResolutionWidth { get; }

    /// <inheritdoc cref="ResolutionWidth"/>
    int ResolutionHeight { get; }

    int CurrentStyle { get; set; }

    int TotalStyles { get; }
}

/// <summary>Holds the card that the caller selects after opening the screen.</summary>
/// <example><code>
/// uiManager.ShowView&lt;ShareViewModel, ShareModel&gt;()?.SetShareDataModel&lt;MatchResultShareSubModel&gt;();
/// </code></example>
public sealed partial class ShareModel(ISubModelFactory subModelFactory, ILogger log) : ModelWithSubModelBase<ShareModel>(subModelFactory, log)
{
    [Observable] public partial IShareDataModel? ShareDataModel { get; private set; }

    public void SetShareDataModel<T>()
        where T : IShareDataModel => ShareDataModel = CreateSubModel<T>().AddTo(CompositeDisposable);
}
