/*
 * Replaces key texts once, in Start, so the localizer must be injected by then and texts set later
 * keep their braces.
 */
using Core.Client.UI;
using Core.Client.Vellum;
using Engine.Ui;

namespace Screens.Widgets.Texts;

/// <summary>Translates all texts below its object that are written as "{KEY}".</summary>
public sealed class StaticLocalizer : TankoBaseWithInject
{
    private static readonly List<Label> Labels = new(100);

    private ILocalizer? _localizer;

    [TankoInject]
    public void Constructor(ILocalizer localizer) => _localizer = localizer;

    protected override void Start()
    {
        Labels.Clear();
        SceneObject.GetComponentsInChildren(Labels, includeInactive: true);
        foreach (var label in Labels)
        {
            // Needs two or more characters between the braces: "{A}" stays as it is, while "{OK}"
            // is looked up as "OK".
            if (label.Text is ['{', _, _, .., '}'] text)
                label.Text = _localizer!.Localize(text.Trim('{', ' ', '}'));
        }
        Labels.Clear();
    }
}
