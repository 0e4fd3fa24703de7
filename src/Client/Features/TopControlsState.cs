namespace Client.Features;

/// <summary>The bar above the lobby's screens. Each screen sets its state when it gets the focus.</summary>
public interface ITopControlsController
{
    TopControlsState State { get; }

    void SetState(TopControlsState state);
}

/// <summary>The parts of the top bar that are shown.</summary>
[Flags]
public enum TopControlsState
{
    None = 0,
    Visible = 1,
    BackButton = 2,
    SoftCurrencyPanel = 4,
    HardCurrencyPanel = 8,
    SettingsButton = 16,
    CurrencyPanel = SoftCurrencyPanel | HardCurrencyPanel,
    DefaultState = Visible | BackButton | CurrencyPanel,
    TitleState = Visible | CurrencyPanel | SettingsButton,
    BattlePassState = Visible | BackButton | HardCurrencyPanel,
    TrophyRoadState = Visible | BackButton,
    ArsenalRoadOgUpgradeState = Visible | BackButton | SoftCurrencyPanel,
}
