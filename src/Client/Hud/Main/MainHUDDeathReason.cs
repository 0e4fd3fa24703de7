/*
 * Holds one death for the HUD and turns it into text and sprites. Initializing the model creates
 * the killer's badges and starts a coroutine that waits once and then sends true through
 * IsExpired; the model doesn't remove itself, so whoever holds the list has to react to that
 * signal. The view model reads names from the model and looks up sprites in two atlases, avatars
 * for the two figures and the common one for perk and death reason.
 */
using Client.Profile.Badges;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Graphics;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Client.Hud.Main;

/// <summary>One entry in the list of recent deaths. It signals when its time is over.</summary>
public sealed partial class MainHUDDeathReasonModel(ICoroutineManager coroutineManager, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<MainHUDDeathReasonModel>(subModelFactory, log)
{
    /// <summary>The localization key of the name of all killers without one. It is too long to be the name of a player.</summary>
    public const string ZombieName = "TXT_ZOMBIE_NAME";

    private const float DelayForDestroy = 3f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Created in OnInitialize, so IsExpired returns null until then and can be subscribed to only
    /// afterwards.
    /// </summary>
    private ISubject<bool> _isExpired = null!;

    /// <summary>The name of the killer, or <see cref="ZombieName"/> if it has none.</summary>
    [Observable] public partial string KillerName { get; set; } = "";

    [Observable] public partial string KillerIconName { get; set; } = "";

    [Observable] public partial string? KillerPerkIconName { get; set; }

    [Observable] public partial string VictimName { get; set; } = "";

    [Observable] public partial string VictimIconName { get; set; } = "";

    [Observable] public partial string DeathReasonIconName { get; set; } = "";

    [Observable] public partial UserBadgesSubModel? KillerUserBadges { get; private set; }

    public IObservable<bool> IsExpired => _isExpired;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        KillerUserBadges = CreateSubModel<UserBadgesSubModel>();
        // Ties the lifetime of the badges to this entry, which created them.
        CompositeDisposable.Add(KillerUserBadges);
        _isExpired = RxExtensions.CreateSubject<bool>();
        coroutineManager.RunCoroutine(Expire(), _coroutineTag);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // An entry can be disposed before its delay is over. Without this, Expire would resume and
        // call OnNext on the disposed subject.
        coroutineManager.KillCoroutines(_coroutineTag);
        _isExpired.Dispose();
    }

    private IEnumerator<YieldData> Expire()
    {
        yield return DelayForDestroy;
        _isExpired.OnNext(true);
    }
}

public sealed partial class MainHUDDeathReasonViewModel(
    ILocalizer localizer,
    IResourcesLocator resources,
    IAtlasProvider atlasProvider,
    MainHUDDeathReasonModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : ViewModelWithSubViewModelBase<MainHUDDeathReasonModel, MainHUDDeathReasonViewModel>(model, subViewModelFactory, log)
{
    public string AvatarsAtlas => atlasProvider.AvatarsAtlas;

    public string CommonAtlas => atlasProvider.CommonPvPAtlas;

    public Sprite? KillerIcon => GetSprite(AvatarsAtlas, Model.KillerIconName);

    /// <summary>
    /// Only the shared key is localized. A player's name passes through unchanged, even if it looks
    /// like a key.
    /// </summary>
    public string KillerNameValue => Model.KillerName == MainHUDDeathReasonModel.ZombieName ? localizer.Localize(Model.KillerName) : Model.KillerName;

    public Sprite? VictimIcon => GetSprite(AvatarsAtlas, Model.VictimIconName);

    public string VictimNameValue => Model.VictimName;

    public bool IsKilledByPerk => !string.IsNullOrEmpty(Model.KillerPerkIconName);

    public Sprite? KilledByPerkIcon => GetSprite(CommonAtlas, Model.KillerPerkIconName);

    public Sprite? DeathReasonIcon => GetSprite(CommonAtlas, Model.DeathReasonIconName);

    [Observable] public partial UserBadgesSubViewModel? KillerUserBadges { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        BindSubViewModel(model => model.KillerUserBadges, viewModel => viewModel.KillerUserBadges);
    }

    /// <summary>
    /// The model's icon names start out empty or null, and such a name gives no sprite instead of a
    /// lookup in the atlas.
    /// </summary>
    private Sprite? GetSprite(string atlas, string? name) => string.IsNullOrEmpty(name) ? null : resources.GetSprite(atlas, name);
}
