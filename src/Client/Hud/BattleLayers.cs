namespace Client.Hud;

/// <summary>The layers of a match's screens, from back to front. View files use these names.</summary>
public enum BattleLayers
{
    None = 0,
    Main = 1,
    Starting = 2,
    Vignette = 3,
    Hatred = 4,
    MessageContainer = 5,
    Hints = 6,
    Fingers = 7,
    Sound = 8,
}
