namespace Game.Common.Definitions.Enums;

/// <summary>The stickers of the matchmaking screen. Their pictures and animations have the same names.</summary>
public enum MatchmakingStickerCode : byte
{
    cry = 1,
    doc = 2,
    kroble = 3,
    haha = 4,
    heart = 5,
    hand = 6,
    tooth = 7,
    tv = 8,
}
