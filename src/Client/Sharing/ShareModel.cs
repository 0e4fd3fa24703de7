using System.ComponentModel;
using Core.Client.UI;
using Core.Rx;
using Microsoft.Extensions.Logging;

namespace Client.Sharing;

/// <summary>What a card shows to others.</summary>
public interface IShareDataModel : ISubModel
{
    /// <summary>Stands in the message, after the invitation.</summary>
    string ExtraData { get; }
}

/// <summary>A card as it is drawn, in one of its styles.</summary>
public interface IShareDataViewModel : ISubViewModel, INotifyPropertyChanged
{
    /// <summary>Of the photo, in pixels.</summary>
    int ResolutionWidth { get; }

    /// <inheritdoc cref="ResolutionWidth"/>
    int ResolutionHeight { get; }

    int CurrentStyle { get; set; }

    int TotalStyles { get; }
}

/// <summary>Holds the card that whoever opens the screen has chosen.</summary>
/// <example><code>
/// uiManager.ShowView&lt;ShareViewModel, ShareModel&gt;()?.SetShareDataModel&lt;MatchResultShareSubModel&gt;();
/// </code></example>
public sealed partial class ShareModel(ISubModelFactory subModelFactory, ILogger log) : ModelWithSubModelBase<ShareModel>(subModelFactory, log)
{
    [Observable] public partial IShareDataModel? ShareDataModel { get; private set; }

    public void SetShareDataModel<T>()
        where T : IShareDataModel => ShareDataModel = CreateSubModel<T>().AddTo(CompositeDisposable);
}
