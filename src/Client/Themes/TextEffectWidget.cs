/*
 * Shows a theme on the label of the same object. Setting a different theme and Awake both lead to
 * UpdateView, which does nothing until label and theme are both there, so the two may come in
 * either order. A theme without a texture passes on its own material, while a textured one is
 * shown through a copy that carries the texture and its speed.
 */
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Client.Themes;

/// <summary>Applies a theme to the text on the same object: "+ TextEffectWidget Theme &lt;- PlayerNameTheme".</summary>
public sealed class TextEffectWidget : Component
{
    private static readonly int FaceTexture = Shader.PropertyToId("_FaceTex");
    private static readonly int FaceSpeedX = Shader.PropertyToId("_FaceUVSpeedX");
    private static readonly int FaceSpeedY = Shader.PropertyToId("_FaceUVSpeedY");

    private Label? _text;

    [Authored(false)]
    public ITextEffectTheme? Theme
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UpdateView();
        }
    }

    protected override void Awake()
    {
        _text = SceneObject.GetComponent<Label>();
        UpdateView();
    }

    private void UpdateView()
    {
        if (_text is null || Theme is not { } theme)
            return;
        _text.Color = theme.VertexColor;
        if (theme.EffectTexture is not { } texture)
        {
            // Texts that share a material are drawn together.
            _text.Material = theme.Material;
            return;
        }
        // The copy keeps this texture and speed out of the theme's own material, which other texts
        // may use too.
        var material = new Material(theme.Material);
        material.SetTexture(FaceTexture, texture);
        material.SetFloat(FaceSpeedX, theme.Speed.X);
        material.SetFloat(FaceSpeedY, theme.Speed.Y);
        _text.Material = material;
    }
}
