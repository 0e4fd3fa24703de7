/*
 * Marks a player on the minimap with one of three pictures: the bordered icon, a crown or a flag.
 * Awake builds the three roots as children, and Initialize, which needs them, fills in the
 * picture, colour and scale and subscribes to the game mode. Each reported leader or flag owner is
 * compared with this player's id, and exactly one root is left active. Dispose ends the
 * subscriptions and also runs when the object is destroyed.
 */
using System.Numerics;
using Core.Client.Vellum;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Entities;
using KrobleView._Zaridoro.Facade.DI;

namespace Client.Hud.World;

/// <summary>A player's icon on the minimap, or a crown or flag if the player has it. It follows its parent object.</summary>
public sealed class PlayerInformerMinimapWidget : TankoBase, IDisposable
{
    /// <summary>
    /// The border is drawn at this order, with the player's icon, the crown and the flag at 131,
    /// 132 and 133, so that the icon isn't covered by its border.
    /// </summary>
    private const int FirstOrder = 130;

    // In units, at a scale of 1. The map shows about thirty units in the space of a few icons, so marks have to be scaled up.
    private const float MarkSize = 0.3f;
    /// <summary>
    /// Larger than the mark by 0.16, which leaves a rim of 0.08 on each side.
    /// </summary>
    private const float BorderSize = 0.46f;

    private ICompositeDisposable? _compositeDisposable;
    private byte _netPlayerId = NetPlayerManager.UndefinedNetPlayerId;
    private SceneObject _iconRoot = null!;
    private SceneObject _crownRoot = null!;
    private SceneObject _flagRoot = null!;
    private SpriteRenderer _playerIcon = null!;
    private SpriteRenderer _border = null!;

    /// <summary>
    /// Multiplies the sizes above: the current player's mark is 0.3 * 14 = 4.2 units, another
    /// player's 0.3 * 10 = 3.
    /// </summary>
    public float CurrentPlayerScale { get; set; } = 14f;

    public float EnemyPlayerScale { get; set; } = 10f;

    public void Initialize(Sprite playerIcon, Color color, IRxProfile profile, IRxZaridoroFacade zaridoroFacade)
    {
        ArgumentNullException.ThrowIfNull(profile);
        ArgumentNullException.ThrowIfNull(zaridoroFacade);
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        // The picture is known only now; Awake created the renderer without one.
        MapMarks.Show(_playerIcon, playerIcon, MarkSize);
        _border.Color = color;
        Transform.LocalScale = new Vector3(profile.IsCurrent ? CurrentPlayerScale : EnemyPlayerScale);
        _netPlayerId = profile.Entity!.NetId;
        // Shows the plain icon until a game mode reports a leader or an owner.
        UpdateIsLeader(NetPlayerManager.UndefinedNetPlayerId);
        if (zaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var battle))
            _compositeDisposable.Follow(battle, mode => mode.LeaderId, UpdateIsLeader);
        if (zaridoroFacade.TryGetGameMode<IRxFlagCaptureGameMode>(out var flagCapture))
            _compositeDisposable.Follow(flagCapture, mode => mode.FlagOwnerId, UpdateIsFlagOwner);
    }

    /// <summary>
    /// Can be called again, as OnDestroy does after an explicit call.
    /// </summary>
    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    protected override void Awake()
    {
        _iconRoot = MapMarks.Add(Transform, "Icon");
        _crownRoot = MapMarks.Add(Transform, "Crown");
        _flagRoot = MapMarks.Add(Transform, "Flag");
        _border = MapMarks.AddPicture(_iconRoot, SpriteLibrary.Find("minimap_circle"), BorderSize, FirstOrder);
        _playerIcon = MapMarks.AddPicture(_iconRoot, null, MarkSize, FirstOrder + 1);
        MapMarks.AddPicture(_crownRoot, SpriteLibrary.Find("leader"), MarkSize, FirstOrder + 2);
        MapMarks.AddPicture(_flagRoot, SpriteLibrary.Find("mode_flag"), MarkSize, FirstOrder + 3);
    }

    protected override void OnDestroy() => Dispose();

    private void UpdateIsLeader(byte leaderId)
    {
        // Switches off the flag as well, so that the crown and the flag can't show together.
        // UpdateIsFlagOwner does the same with the crown.
        _flagRoot.SetActive(false);
        _crownRoot.SetActive(leaderId == _netPlayerId);
        _iconRoot.SetActive(leaderId != _netPlayerId);
    }

    private void UpdateIsFlagOwner(byte ownerId)
    {
        _crownRoot.SetActive(false);
        _flagRoot.SetActive(ownerId == _netPlayerId);
        _iconRoot.SetActive(ownerId != _netPlayerId);
    }
}
