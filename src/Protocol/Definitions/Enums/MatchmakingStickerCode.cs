namespace Game.Common.Definitions.Enums;

/// <summary>The stickers that players send each other in a queue or team. Their pictures and animations are found by these names.</summary>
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
