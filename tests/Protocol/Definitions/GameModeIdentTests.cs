using Game.Common.Definitions.Models.GameModes;

namespace Protocol.Tests.Definitions;

public class GameModeIdentTests
{
    [Theory]
    [InlineData(GameModeCode.CoopHotSpot, GameModeConfigSlot.C1, 65637, "CoopHotSpot:C1", true)]
    [InlineData(GameModeCode.CoopHotSpot, GameModeConfigSlot.Default, 101, "CoopHotSpot:Default", false)]
    [InlineData(GameModeCode.BattleNewbieLocation1, GameModeConfigSlot.C3, 196619, "BattleNewbieLocation1:C3", false)]
    [InlineData((GameModeCode)(-1), GameModeConfigSlot.C1, 0x1FFFF, "-1:C1", false)]
    public void ModeAndSlotAreEncodedInOneNumber(GameModeCode mode, GameModeConfigSlot slot, int encoded, string text, bool isOnboard)
    {
        var ident = new GameModeIdent(mode, slot);

        Assert.Equal(encoded, ident.Serialize());
        Assert.Equal((mode, slot), (new GameModeIdent(encoded).Mode, new GameModeIdent(encoded).Slot));
        Assert.Equal(text, ident.ToString());
        Assert.Equal(isOnboard, ident.IsOnboardMode());
        Assert.False(ident.Equals((object)encoded));
    }
}
