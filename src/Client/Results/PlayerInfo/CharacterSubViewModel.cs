/*
 * Presents the player's figure, name, level, place and kill assists on the match result screen.
 * PlayerFigure gets the descriptor and reports the built skeleton through a callback, which stores
 * it in PlayerSkeltaSkeletonBuilderResult; the other properties are computed from the model when
 * read.
 */
using Client.Skeletons;
using Client.Themes;
using Core.Client.Vellum.UI;
using Game.Common.Entities.Badges;
using Microsoft.Extensions.Logging;
using Screens.Skeletons;

namespace Client.Results;

/// <summary>The player's own character, in the pose for the player's place.</summary>
public sealed partial class CharacterSubViewModel(
    CharacterSubModel model, ISkeltaSkeletonManager skeletons, ITextEffectConfigs textEffects, ILogger log)
    : SubViewModelBase<CharacterSubModel, CharacterSubViewModel>(model, log), IStandingPlayer
{
    private PlayerFigure? _figure;

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public string PlayerAnimationName => AnimationsByPlaces.Get(Model.Place);

    public string? PedestalImageTexture => PlayerPictures.FindPedestal(Model.PedestalId, Log);

    public int KillAssistsCount => Model.KillAssists;

    public bool IsKillAssistGroupActive => Model.KillAssists > 0;

    public int Place => Model.Place;

    public bool IsFirstPlace => Model.Place == 1;

    public string Name => Model.Name;

    public int Level => Model.Level;

    /// <summary>
    /// The VIP flag is tested as a single bit, so other badges don't matter. A winner without the
    /// pass gives (false, true).
    /// </summary>
    public ITextEffectTheme? PlayerNameTheme =>
        textEffects.GetNameTheme((Model.Badges & UserBadgesFlags.VipPass) != 0, Model.Place == 1);

    protected override void OnInitialize()
    {
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        _figure.Show(Model.PlayerDescriptor);
    }

    protected override void OnDispose()
    {
        // The view loses the skeleton before the figure is told to show nothing. _figure is still
        // null if OnInitialize hasn't run.
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(null);
    }
}
