/*
 * Stands between the sticks on the screen and their models. Action, zone and axis are written
 * through to the model, whose subscriptions pass them on to the match, while icons, texts and
 * progress flow back from the model to the screen. Each subclass decides IsInteractable from the
 * player's capabilities and, except for walking, from the state of the weapon or perk.
 * Subscriptions are added to the model's CompositeDisposable, so they last as long as the model's
 * own. Sprites come from one shared atlas, which the perk's view model requests and frees itself.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Engine.Graphics;
using Game.Common.Fight;
using KrobleView;
using Microsoft.Extensions.Logging;
using Screens.Resources;
using Vector2 = System.Numerics.Vector2;

namespace Client.Hud.Sticks;

/// <summary>Connects a stick on the screen to its model, and determines whether the stick can be used.</summary>
public abstract partial class MainHUDStickSubViewModelBase<TSubModel, TSelf>(TSubModel model, ILogger log)
    : SubViewModelBase<TSubModel, TSelf>(model, log)
    where TSubModel : MainHUDStickSubModelBase<TSubModel>
    where TSelf : MainHUDStickSubViewModelBase<TSubModel, TSelf>
{
    /// <summary>
    /// False until a subclass sets it from its subscriptions, so a stick can't be used before the
    /// capabilities are known.
    /// </summary>
    [Observable] public partial bool IsInteractable { get; protected set; }

    public bool HasBeenUsed => Model.HasBeenUsed;

    public StickActivationState ActivationState
    {
        get => Model.ActivationState;
        set => Model.ActivationState = value;
    }

    /// <summary>
    /// Setting this has effects beyond the property: the model marks the stick as used on anything
    /// but None, and sticks that aim send a new state to the match.
    /// </summary>
    public StickActionState ActionState
    {
        get => Model.ActionState;
        set => Model.ActionState = value;
    }

    public StickZoneState ZoneState
    {
        get => Model.ZoneState;
        set => Model.ZoneState = value;
    }

    /// <summary>
    /// Vector2 is the System.Numerics type here but another type in the model, so the axis is
    /// converted in both directions.
    /// </summary>
    public Vector2 Axis
    {
        get => Model.Axis.ToVellum();
        set => Model.Axis = value.FromVellum();
    }
}

public sealed partial class MainHUDMoveStickSubViewModel(MainHUDMoveStickSubModel model, ILogger log)
    : MainHUDStickSubViewModelBase<MainHUDMoveStickSubModel, MainHUDMoveStickSubViewModel>(model, log)
{
    [Observable] public partial bool IsFollowToFinger { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Walking depends on this capability alone, so attacks and cooldowns don't interrupt it.
        Model.CompositeDisposable.Follow(
            Model, stick => stick.PlayerCapabilities, capabilities => IsInteractable = capabilities.HasFlag(Capabilities.Movement));
        Model.CompositeDisposable.Follow(Model, stick => stick.IsFollowToFinger, isFollowing => IsFollowToFinger = isFollowing);
    }
}

public sealed partial class MainHUDMainAttackStickSubViewModel(
    IAtlasProvider atlasProvider, IResourcesLocator resources, MainHudMainAttackStickSubModel model, ILogger log)
    : MainHUDStickSubViewModelBase<MainHudMainAttackStickSubModel, MainHUDMainAttackStickSubViewModel>(model, log)
{
    /// <summary>
    /// Only for weapons that fire while held, until the stick is first used. HasAdvice requires the
    /// opposite value of IsThrown, so the two are never true together.
    /// </summary>
    public bool HasWord => !Model.HasBeenUsed && !Model.IsThrown;

    /// <summary>Whether to explain that the weapon fires on release: until the player has fired it, since some just hold the button.</summary>
    public bool HasAdvice => Model.IsThrown && !Model.HasLetGo;

    /// <summary>
    /// The name is empty until the weapon has a definition, and then no sprite is looked up.
    /// </summary>
    public Sprite? Icon => Model.IconName.Length == 0 ? null : resources.GetSprite(atlasProvider.CommonPvPAtlas, Model.IconName);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Follows both values, because either can lock the stick: the match can take away the
        // capability, and an active rage attack clears IsAvailable.
        Model.CompositeDisposable.Follow(
            Model,
            stick => stick.PlayerCapabilities,
            stick => stick.IsAvailable,
            (capabilities, isAvailable) => IsInteractable = isAvailable && capabilities.HasFlag(Capabilities.UseMainWeapon));
    }
}

public sealed partial class MainHUDRageAttackStickSubViewModel(
    IAtlasProvider atlasProvider, IResourcesLocator resources, MainHUDRageAttackStickSubModel model, ILogger log)
    : MainHUDStickSubViewModelBase<MainHUDRageAttackStickSubModel, MainHUDRageAttackStickSubViewModel>(model, log)
{
    [Observable] public partial float EnergyProgress { get; private set; }

    [Observable] public partial int MaxEnergy { get; private set; }

    /// <summary>
    /// Built from the model on each read, for example "2/3".
    /// </summary>
    public string EnergyValue => $"{Model.CurrentEnergy}/{Model.MaxEnergy}";

    /// <summary>The name of the stick's look.</summary>
    [Observable] public partial string StickGroup { get; private set; } = "";

    [Observable] public partial bool IsRageAvailable { get; private set; }

    public Sprite? Icon => Model.IconName.Length == 0 ? null : resources.GetSprite(atlasProvider.CommonPvPAtlas, Model.IconName);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.CompositeDisposable.Follow(
            Model, stick => stick.PlayerCapabilities, stick => stick.IsAvailable, stick => stick.IsRageAvailable, UpdateIsInteractable);
        Model.CompositeDisposable.Follow(Model, stick => stick.CurrentEnergy, stick => stick.MaxEnergy, UpdateEnergy);
    }

    /// <summary>
    /// The look depends on energy alone. With full energy while the main weapon is in use, the
    /// stick looks active and IsRageAvailable is true, but IsInteractable is false.
    /// </summary>
    private void UpdateIsInteractable(Capabilities capabilities, bool isAvailable, bool isRageAvailable)
    {
        IsInteractable = isRageAvailable && isAvailable && capabilities.HasFlag(Capabilities.UseRage);
        StickGroup = isRageAvailable ? "IMG_RageJoystick_Stick_Active" : "IMG_RageJoystick_Stick_Inactive";
        IsRageAvailable = isRageAvailable;
    }

    private void UpdateEnergy(int current, int max)
    {
        // The cast avoids integer division, which would turn 2 of 3 into 0 instead of about 0.67.
        // The check for 0 avoids NaN from 0 / 0 before the energy is known.
        EnergyProgress = max == 0 ? 0f : (float)current / max;
        MaxEnergy = max;
    }
}

public sealed partial class MainHUDPerkStickSubViewModel(
    IAtlasProvider atlasProvider, IResourcesLocator resources, ILocalizer localizer, MainHUDPerkStickSubModel model, ILogger log)
    : MainHUDStickSubViewModelBase<MainHUDPerkStickSubModel, MainHUDPerkStickSubViewModel>(model, log)
{
    /// <summary>
    /// Set once the request has succeeded. It tells UpdateIcon that sprites can be looked up, and
    /// OnDispose that there is something to free.
    /// </summary>
    private SpriteAtlasAsset? _atlas;

    /// <summary>
    /// Null until the atlas has loaded and the perk has an icon name, so the screen must cope with
    /// a missing sprite.
    /// </summary>
    [Observable] public partial Sprite? ActiveIcon { get; private set; }

    [Observable] public partial Sprite? InactiveIcon { get; private set; }

    /// <summary>A short description of the perk, since its name doesn't explain it to new players.</summary>
    public string Use => Model.PerkName is { } name ? localizer.Localize(name + "_DESCRIPTION_SHORT") : "";

    /// <summary>The opacity of the description, which is lower during the cooldown.</summary>
    public float UseOpacity => Model.IsCooldownInProgress ? 0.8f : 1f;

    public float CooldownProgress => Model.CooldownProgress;

    public bool IsCooldownInProgress => Model.IsCooldownInProgress;

    /// <summary>The share of the button that is covered during the cooldown. The progress itself exceeds 1 when the perk is ready.</summary>
    public float Covered => Model.IsCooldownInProgress ? Math.Clamp(1f - Model.CooldownProgress, 0f, 1f) : 0f;

    /// <summary>
    /// Magenta appears if the model's color can't be parsed.
    /// </summary>
    public Color FillColor => Color.TryParseHtml(Model.FillColor, out var color) ? color : new Color(1f, 0f, 1f);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // The cooldown locks the stick even if the player has the capability, and the end of the
        // cooldown unlocks it without any change of capabilities.
        Model.CompositeDisposable.Follow(
            Model,
            stick => stick.PlayerCapabilities,
            stick => stick.IsCooldownInProgress,
            (capabilities, isCooldownInProgress) => IsInteractable = !isCooldownInProgress && capabilities.HasFlag(Capabilities.UsePerk));
        Model.CompositeDisposable.Follow(Model, stick => stick.IconName, UpdateIcon);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // Frees the atlas only if this view model received it. Clearing the field afterwards keeps
        // a repeated call from freeing it twice.
        if (_atlas is not null)
            resources.Free(atlasProvider.CommonPvPAtlas);
        _atlas = null;
    }

    /// <summary>
    /// Runs in two passes at first: without the atlas it only starts the request, and the success
    /// handler calls it again with the same name to look up the sprites. Later changes of the name
    /// find the atlas and set both icons at once.
    /// </summary>
    private void UpdateIcon(string? iconName)
    {
        // Without a name there is nothing to look up, so the atlas isn't requested and earlier
        // icons stay.
        if (string.IsNullOrEmpty(iconName))
            return;
        if (_atlas is not null)
        {
            ActiveIcon = resources.GetSprite(atlasProvider.CommonPvPAtlas, iconName + "_enabled");
            InactiveIcon = resources.GetSprite(atlasProvider.CommonPvPAtlas, iconName + "_disabled");
            return;
        }
        resources.Request<SpriteAtlasAsset>(atlasProvider.CommonPvPAtlas, Model.CompositeDisposable)
            .OnSuccess((SpriteAtlasAsset atlas) =>
            {
                // Must be set before the call below, which would otherwise start another request
                // instead of setting the icons.
                _atlas = atlas;
                UpdateIcon(iconName);
            })
            .Start();
    }
}
