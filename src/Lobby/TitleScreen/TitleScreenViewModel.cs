using Client.App;
using Client.Profile;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Core.Rx;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;

namespace Lobby.TitleScreen;

public sealed partial class TitleScreenModel(IUserProfileController profile, IRoomController roomController, ILogger log)
    : ModelBase<TitleScreenModel>(log)
{
    [Observable] public partial string PlayerName { get; private set; } = "";

    /// <summary>The key of a text.</summary>
    [Observable] public partial string CharacterName { get; private set; } = "";

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int Reputation { get; private set; }

    public void Play() => roomController.RoomJoin(RoomTypeCode.MatchMaking);

    protected override void OnInitialize()
    {
        profile.DataUpdated.Subscribe(_ => Update()).AddTo(CompositeDisposable);
        profile.GetResourceValueStream(ResourceType.Krobles).Subscribe(value => Krobles = value).AddTo(CompositeDisposable);
        profile.GetResourceValueStream(ResourceType.TotalReputation).Subscribe(value => Reputation = value).AddTo(CompositeDisposable);
        Update();
    }

    private void Update()
    {
        PlayerName = profile.Name ?? "";
        CharacterName = $"CHARACTER_{profile.SelectedItems?.Character}_NAME";
    }
}

/// <summary>The first screen of the lobby: who plays, and the button that plays.</summary>
public sealed partial class TitleScreenViewModel(TitleScreenModel model, ILocalizer localizer, ILogger log)
    : ViewModelBase<TitleScreenModel, TitleScreenViewModel>(model, log)
{
    public string PlayerName => Model.PlayerName;

    public string CharacterName => localizer.Localize(Model.CharacterName);

    public string Totals => $"Krobles {Model.Krobles} · Reputation {Model.Reputation}";

    public void Play() => Model.Play();
}
