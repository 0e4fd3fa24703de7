/*
 * Closes the open tooltip before another one opens, and relies on each tooltip to report through
 * OnTooltipHidden when it has closed.
 */
namespace Screens.Widgets.Tooltips;

/// <summary>Makes sure that only one tooltip is open.</summary>
public interface ITooltipManager
{
    void RequestAppear(TooltipWidget tooltip);

    void OnTooltipHidden(TooltipWidget tooltip);
}

public sealed class TooltipManager : ITooltipManager
{
    private TooltipWidget? _currentShownTooltip;

    public void RequestAppear(TooltipWidget tooltip)
    {
        ArgumentNullException.ThrowIfNull(tooltip);
        if (_currentShownTooltip != tooltip)
            _currentShownTooltip?.ForceClose();
        _currentShownTooltip = tooltip;
        tooltip.Show();
    }

    public void OnTooltipHidden(TooltipWidget tooltip)
    {
        // A late report from an earlier tooltip must not make the manager forget the current one.
        if (_currentShownTooltip == tooltip)
            _currentShownTooltip = null;
    }
}
