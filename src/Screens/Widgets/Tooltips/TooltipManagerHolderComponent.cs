using Core.Client.Vellum;
using Engine;

namespace Screens.Widgets.Tooltips;

/// <summary>Has the manager for balloons below it that nobody injects.</summary>
public sealed class TooltipManagerHolderComponent : TankoBaseWithInject
{
    [Authored(false)]
    public ITooltipManager? TooltipManager { get; private set; }

    [TankoInject]
    public void Constructor(ITooltipManager tooltipManager) => TooltipManager = tooltipManager;
}
