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

/// <summary>A player's face on the small map, or what everybody is after if he has it. It goes with the object that it hangs on.</summary>
public sealed class PlayerInformerMinimapWidget : TankoBase, IDisposable
{
    private const int MinimapLayer = 8;
    private const int FirstOrder = 130;

    // In units of the arena, for a mark of scale 1: the map shows thirty of them in the space of a few icons.
    private const float MarkSize = 0.3f;
    private const float BorderSize = 0.46f;

    private ICompositeDisposable? _compositeDisposable;
    private byte _netPlayerId = NetPlayerManager.UndefinedNetPlayerId;
    private SceneObject _iconRoot = null!;
    private SceneObject _crownRoot = null!;
    private SceneObject _flagRoot = null!;
    private SpriteRenderer _playerIcon = null!;
    private SpriteRenderer _border = null!;

    public float CurrentPlayerScale { get; set; } = 14f;

    public float EnemyPlayerScale { get; set; } = 10f;

    public void Initialize(Sprite playerIcon, Color color, IRxProfile profile, IRxZaridoroFacade zaridoroFacade)
    {
        ArgumentNullException.ThrowIfNull(profile);
        ArgumentNullException.ThrowIfNull(zaridoroFacade);
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        Show(_playerIcon, playerIcon, MarkSize);
        _border.Color = color;
        Transform.LocalScale = new Vector3(profile.IsCurrent ? CurrentPlayerScale : EnemyPlayerScale);
        _netPlayerId = profile.Entity!.NetId;
        UpdateIsLeader(NetPlayerManager.UndefinedNetPlayerId);
        if (zaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var battle))
            _compositeDisposable.Follow(battle, mode => mode.LeaderId, UpdateIsLeader);
        if (zaridoroFacade.TryGetGameMode<IRxFlagCaptureGameMode>(out var flagCapture))
            _compositeDisposable.Follow(flagCapture, mode => mode.FlagOwnerId, UpdateIsFlagOwner);
    }

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    protected override void Awake()
    {
        _iconRoot = Add(Transform, "Icon");
        _crownRoot = Add(Transform, "Crown");
        _flagRoot = Add(Transform, "Flag");
        _border = AddPicture(_iconRoot, SpriteLibrary.Find("minimap_circle"), BorderSize, 0);
        _playerIcon = AddPicture(_iconRoot, null, MarkSize, 1);
        AddPicture(_crownRoot, SpriteLibrary.Find("leader"), MarkSize, 2);
        AddPicture(_flagRoot, SpriteLibrary.Find("mode_flag"), MarkSize, 3);
    }

    protected override void OnDestroy() => Dispose();

    private static SpriteRenderer AddPicture(SceneObject root, Sprite? sprite, float size, int order)
    {
        var renderer = Add(root.Transform, "Picture").AddComponent<SpriteRenderer>();
        renderer.SortingOrder = FirstOrder + order;
        if (sprite is not null)
            Show(renderer, sprite, size);
        return renderer;
    }

    private static void Show(SpriteRenderer renderer, Sprite sprite, float size)
    {
        renderer.Sprite = sprite;
        renderer.Transform.LocalScale = new Vector3(size / Math.Max(sprite.Size.X, sprite.Size.Y));
    }

    private static SceneObject Add(Transform parent, string name)
    {
        var child = new SceneObject(name) { Layer = MinimapLayer };
        child.Transform.SetParent(parent, keepWorld: false);
        return child;
    }

    private void UpdateIsLeader(byte leaderId)
    {
        _flagRoot.SetActive(false);
        _crownRoot.SetActive(leaderId == _netPlayerId);
        _iconRoot.SetActive(leaderId != _netPlayerId);
    }

    private void UpdateIsFlagOwner(byte leaderId)
    {
        _crownRoot.SetActive(false);
        _flagRoot.SetActive(leaderId == _netPlayerId);
        _iconRoot.SetActive(leaderId != _netPlayerId);
    }
}
