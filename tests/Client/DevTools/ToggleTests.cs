/*
 * Switches a small toggle over a settings object and records what its state stream sends.
 */
using Core.Rx;
using Game.Client.DevTools;

namespace Client.Tests.DevTools;

public class ToggleTests
{
    [Fact]
    public void AToggleChangesOnlyItsOwnFlagAndReportsEachChangeOnce()
    {
        var settings = new DevToolSettings();
        var toggle = new PerkRadius(settings.PlayerState);
        var stream = toggle.StateStream;
        // Used before anyone subscribes, so the later subscription has to deliver the current
        // value, true, straight away.
        toggle.Use();
        var seen = new List<bool>();
        using var subscription = stream.Subscribe(seen.Add);
        Assert.Equal([true], seen);
        Assert.True(settings.PlayerState.HasAnyShowFlags);
        Assert.False(settings.PlayerShapeState.HasAnyShowFlags);

        // The flag is already true, so this sends nothing; the two uses after it send false and
        // then true.
        toggle.SetValue(true);
        toggle.Use();
        toggle.Use();
        Assert.Equal([true, false, true], seen);
    }

    private sealed class PerkRadius(DevToolPlayerState state)
        : DevToolToggleBase<DevToolPlayerState>(state, static state => state.ShowPerkRadius, static (state, value) => state.ShowPerkRadius = value)
    {
        public override string Name => "perk radius";
    }
}
