using Core.Client.Vellum;
using Engine;

namespace Screens.Widgets.Tooltips;

/// <summary>Provides the manager for tooltips below its object that aren't injected themselves.</summary>
public sealed class TooltipManagerHolderComponent : TankoBaseWithInject
{
    [Authored(false)]
    public ITooltipManager? TooltipManager { get; private set; }

    [TankoInject]
    public void Constructor(ITooltipManager tooltipManager) => TooltipManager = tooltipManager;
}
