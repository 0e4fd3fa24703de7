using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Texts;

/// <summary>
/// Replaces a character in texts that are too wide for their label. With the codes 32 and 10, each word gets its own line:
/// "text Name …", below it "+ CharTextPreprocessor OldCharCode=32 NewCharCode=10".
/// </summary>
public sealed class CharTextPreprocessor : UITankoBase, ITextPreprocessor
{
    private Label? _text;

    public int OldCharCode { get; set; }

    public int NewCharCode { get; set; }

    public string PreprocessText(string text) =>
        _text is not null && IsTextShouldBeTruncated(_text, text) ? text.Replace((char)OldCharCode, (char)NewCharCode) : text;

    public static bool IsTextShouldBeTruncated(Label label, string text) => label.GetPreferredSize(text).X > label.RectTransform.Size.X;

    protected override void OnEnable()
    {
        _text = SceneObject.GetComponent<Label>();
        _text?.Preprocessor = this;
    }

    protected override void OnDisable()
    {
        if (_text.IsAlive() && _text.Preprocessor == this)
            _text.Preprocessor = null;
    }
}
