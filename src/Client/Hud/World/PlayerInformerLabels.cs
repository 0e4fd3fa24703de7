using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Client.Hud.World;

/// <summary>A player's name. The current player's has an additional mark, so that players recognize themselves.</summary>
public sealed class PlayerInformerNameWidget : UITankoBase
{
    private bool _isCurrentPlayer;
    private string _name = "";
    private Color _color = Color.White;

    public Label CurrentPlayerText { get; set; } = null!;

    public Label EnemyPlayerText { get; set; } = null!;

    /// <summary>The mark of the current player. Hidden if the name says the same, as in the tutorial, where players have no name yet.</summary>
    public Label OwnMark { get; set; } = null!;

    [Authored(false)]
    public bool IsCurrentPlayer
    {
        get => _isCurrentPlayer;
        set => Change(ref _isCurrentPlayer, value);
    }

    [Authored(false)]
    public string Name
    {
        get => _name;
        set => Change(ref _name, value);
    }

    [Authored(false)]
    public Color Color
    {
        get => _color;
        set => Change(ref _color, value);
    }

    protected override void OnEnable() => UpdateText();

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        UpdateText();
    }

    private void UpdateText()
    {
        CurrentPlayerText.SceneObject.SetActive(_isCurrentPlayer);
        EnemyPlayerText.SceneObject.SetActive(!_isCurrentPlayer);
        OwnMark.SceneObject.SetActive(_isCurrentPlayer && _name != OwnMark.Text);
        CurrentPlayerText.Text = _name;
        CurrentPlayerText.Color = _color;
        EnemyPlayerText.Text = _name;
        EnemyPlayerText.Color = _color;
    }
}

/// <summary>The icon of the perk that a player is aiming.</summary>
public sealed class PlayerInformerPerkIconWidget : UITankoBase
{
    public Image Picture { get; set; } = null!;

    [Authored(false)]
    public Sprite? Icon
    {
        get => Picture.Sprite;
        set => Picture.Sprite = value;
    }
}
