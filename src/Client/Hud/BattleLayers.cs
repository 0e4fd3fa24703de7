namespace Client.Hud;

/// <summary>What the screens of a match lie on, from below. View files name them.</summary>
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
