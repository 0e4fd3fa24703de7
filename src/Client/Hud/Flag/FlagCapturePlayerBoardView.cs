/*
 * Builds and draws the cards of a flag match. The board view clones the template under its root,
 * resets the clone and then activates it. A card remembers what it was last told about its player
 * in private fields, and each setter changes its own part and redraws whatever depends on it. The
 * setters can therefore arrive in any order, as the controller's bindings do.
 */
using System.Numerics;
using Client.Hud.Bridge;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using KrobleView.MockComponents;
using Screens.Formatting;

namespace Client.Hud.Flag;

public readonly record struct UserBadgesState(bool IsVipPassBadgeActive, Sprite? VipPassSprite)
{
    /// <summary>
    /// The default value has the badge inactive and no sprite, which hides it.
    /// </summary>
    public static UserBadgesState None => default;
}

/// <summary>The list of players in a flag match.</summary>
public sealed class FlagCapturePlayerBoardView : TankoBase
{
    public RectTransform RootForInstance { get; set; } = null!;

    /// <summary>The template of the cards.</summary>
    public FlagCapturePlayerBoardInstanceView Template { get; set; } = null!;

    public FlagCapturePlayerBoardInstanceView BuildPlayerBoardInstanceView()
    {
        var entry = Template.SceneObject.Instantiate(RootForInstance.Transform);
        var view = entry.GetComponent<FlagCapturePlayerBoardInstanceView>()!;
        // Reset comes before activation, so that leftovers of the template, such as its size or
        // badge, aren't shown.
        view.Reset();
        entry.SetActive(true);
        return view;
    }
}

/// <summary>The card of one player. It takes more space while the player has the flag, for the flag and the debuff.</summary>
public sealed class FlagCapturePlayerBoardInstanceView : TankoBase
{
    private const string Die = "Die";
    private const string Normal = "Normal";
    private const string Current = "Current";

    private static readonly Vector2 Size = new(116f, 205f);
    private static readonly Vector2 FlagOwnerSize = new(154f, 250f);

    /// <summary>
    /// The colours depend on several of these flags at once, so each is kept to recompute the
    /// colours when another one changes.
    /// </summary>
    private bool _isCurrent;
    private bool _isDead;
    private bool _isFirstPlace;
    private bool _isFlagOwner;
    /// <summary>
    /// Kept while the player doesn't have the flag, too; UpdateDebuf decides whether it shows.
    /// </summary>
    private byte _debuffLevel;

    public SceneObject OwnerBackground { get; set; } = null!;

    public SceneObject FlagRoot { get; set; } = null!;

    public SceneObject DebufRoot { get; set; } = null!;

    public LayoutParentUpdateMock ForceLayoutParentUpdate { get; set; } = null!;

    public SdfTextMock NameText { get; set; } = null!;

    public SdfTextMock ScoreText { get; set; } = null!;

    public SdfTextMock DebufText { get; set; } = null!;

    public SdfTextMock WinnerPlaceText { get; set; } = null!;

    public SdfTextMock NormalPlaceText { get; set; } = null!;

    public SceneObject Crown { get; set; } = null!;

    public GraphicColorChangerMock AvatarColorChanger { get; set; } = null!;

    public GraphicColorChangerMock FrameColorChanger { get; set; } = null!;

    public GraphicColorChangerMock PlayerNameColorChanger { get; set; } = null!;

    public GraphicColorChangerMock ScoreColorChanger { get; set; } = null!;

    public OrderedWidgetMock OrderedWidget { get; set; } = null!;

    public UiImageMock PlayerAvatar { get; set; } = null!;

    public UiImageMock VipPassBadge { get; set; } = null!;

    public void Reset()
    {
        SetIsFlagOwner(false);
        SetIsCurrentPlayerState(false);
        SetBadgeState(UserBadgesState.None);
        SetDebufValue(0, "");
    }

    public void SetPlace(int place)
    {
        // Place 1 gets the crown and the winner's label. Both labels receive the text, and
        // UpdatePlace shows just one of them.
        _isFirstPlace = place == 1;
        WinnerPlaceText.Text = NormalPlaceText.Text = place.ToStringInvariant();
        // Places count from 1 and sibling indexes from 0, so place 3 goes to index 2. A place of 0
        // or less changes the text but not the order.
        if (place > 0)
            OrderedWidget.SiblingIndex = place - 1;
        UpdatePlace();
    }

    public void SetIsDeadState(bool isDead)
    {
        _isDead = isDead;
        UpdateColors();
    }

    public void SetName(string name) => NameText.Text = name;

    public void SetIsCurrentPlayerState(bool isCurrent)
    {
        _isCurrent = isCurrent;
        OwnerBackground.SetActive(isCurrent);
        UpdateColors();
    }

    public void SetBadgeState(UserBadgesState state)
    {
        VipPassBadge.SceneObject.SetActive(state.IsVipPassBadgeActive);
        VipPassBadge.Sprite = state.VipPassSprite;
    }

    public void SetPlayerAvatars(Sprite? avatar)
    {
        PlayerAvatar.Sprite = avatar;
        UpdateColors();
    }

    /// <summary>
    /// Forces the update because _isFlagOwner starts as false: without force, the call from Reset
    /// would return at once and leave the flag, size and layout of the template in place.
    /// </summary>
    public void SetIsFlagOwner(bool isOwner) => SetIsFlagOwner(isOwner, force: true);

    public void SetIsFlagOwner(bool isOwner, bool force)
    {
        if (isOwner == _isFlagOwner && !force)
            return;
        _isFlagOwner = isOwner;
        FlagRoot.SetActive(isOwner);
        UpdateDebuf();
        Transform.Rect!.SizeDelta = isOwner ? FlagOwnerSize : Size;
        // Comes last, so that the parent is laid out with the new size: 154 by 250 with the flag,
        // 116 by 205 without.
        ForceLayoutParentUpdate.UpdateParentLayout();
    }

    /// <param name="level">The level of the debuff, which rises while the player holds the flag.</param>
    /// <param name="label">The effect of the debuff, as a percentage.</param>
    public void SetDebufValue(byte level, string label)
    {
        _debuffLevel = level;
        DebufText.Text = label;
        UpdateDebuf();
    }

    public void SetScore(string score) => ScoreText.Text = score;

    /// <summary>
    /// Death overrides everything else in all four parts. For the frame, first place comes before
    /// current player: a living current player who leads has the frame "FirstPlace" but the name
    /// colour "Current".
    /// </summary>
    public void SetAvatarAndColorState(bool isCurrent, bool isDead, bool isFirstPlace)
    {
        AvatarColorChanger.CurrentColorName = isDead ? Die : Normal;
        FrameColorChanger.CurrentColorName = isDead ? Die : isFirstPlace ? "FirstPlace" : isCurrent ? "CurrentPlayer" : "Enemy";
        PlayerNameColorChanger.CurrentColorName = isDead ? Die : isCurrent ? Current : Normal;
        ScoreColorChanger.CurrentColorName = isDead ? Die : Normal;
    }

    private void UpdateColors() => SetAvatarAndColorState(_isCurrent, _isDead, _isFirstPlace);

    private void UpdatePlace()
    {
        WinnerPlaceText.SceneObject.SetActive(_isFirstPlace);
        NormalPlaceText.SceneObject.SetActive(!_isFirstPlace);
        Crown.SetActive(_isFirstPlace);
        UpdateColors();
    }

    /// <summary>
    /// Needs both conditions: an owner at level 0 has no debuff yet, and a level above 0 means
    /// nothing on the card of a player without the flag. Both setters call this, since either value
    /// may change first.
    /// </summary>
    private void UpdateDebuf() => DebufRoot.SetActive(_isFlagOwner && _debuffLevel != 0);
}
