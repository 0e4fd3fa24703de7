/*
 * Opens the match HUD and its overlays in fixed states so that they can be pictured. A scene's
 * Open shows a view through the stage's manager and then fills the returned model, and the base
 * MatchScene supplies the match data, reached through Facade, and the badges. The message scenes
 * share one Open and differ in the Message they override. The flag scene also has to build the
 * timer and the player board by hand, since showing its view does not create them.
 */
using Client.Hud;
using Client.Hud.Flag;
using Client.Hud.Main;
using Client.Hud.Messages;
using Client.Hud.Overlays;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;

namespace Visual.Hud;

public sealed class MainHUDScene : MatchScene
{
    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<MainHUDViewModel, MainHUDModel>()!;
        (model.Cursor, model.IsVisible) = (this, true);
        // Picks the first player who is not the current one, so the match must contain at least
        // one other player with badges, or this line throws.
        model.Players.First(static player => !player.IsCurrentPlayer).UserBadges!.UpdateUserBadgesInfo(Badges);
    }
}

/// <summary>The HUD of matches for the flag. The detail 40 shows it over such a match.</summary>
public sealed class MainHUDToSplitScene : MatchScene
{
    public override void Open(VisualStage stage)
    {
        // This view has to be shown before the layer is looked up, because the last child of the
        // Main layer becomes the parent of the timer and the board.
        var model = stage.Manager.ShowView<MainHUDToSplitViewModel, MainHUDToSplitModel>()!;
        (model.Cursor, model.IsVisible) = (this, true);
        // In the game, the match creates these views next to the screen.
        var layer = new BattleLayersInstaller(stage.Canvas, NullLogger.Instance).GetRootForLayer(BattleLayers.Main)!.Children[^1];
        var clock = stage.Views.Instantiate("FlagCaptureTimer", layer).GetComponent<FlagCaptureTimerView>()!;
        clock.SetTimerValue("02:34");
        // The localized text still contains the placeholder "{0}", which is replaced by hand with
        // the goal of 120.
        clock.SetMatchGoal(new WrittenTexts().Localize("MAIN_HUD_FLAG_HOLD_GOAL").Replace("{0}", "120", StringComparison.Ordinal));
        clock.SetBonusValue("3");
        clock.SceneObject.SetActive(true);
        var board = stage.Views.Instantiate("FlagCapturePlayerBoard", layer).GetComponent<FlagCapturePlayerBoardView>()!;
        board.SceneObject.SetActive(true);
        string[] names = ["Sleepy Biscuit", "Wobbly Whistle", "", "Lucky Teapot"];
        // The index drives the card: the scores fall by 5 from 110 to 95 and the places run from 1
        // to 4. The card with index 1 holds the flag, and the one with the empty name, index 2,
        // stands for the current player.
        for (var i = 0; i < names.Length; i++)
        {
            var card = board.BuildPlayerBoardInstanceView();
            card.SetName(names[i]);
            card.SetScore($"{110 - 5 * i}");
            card.SetPlace(i + 1);
            card.SetIsCurrentPlayerState(names[i].Length == 0);
            card.SetIsFlagOwner(i == 1);
            card.SetDebufValue(3, "-80%");
        }
    }
}

public sealed class MainHUDVignetteScene : MatchScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<MainHUDVignetteViewModel, MainHUDVignetteModel>();
}

/// <summary>The screen after the player's death. With the detail 40, krobles wait for the player, which only happens in this mode.</summary>
public sealed class MainHUDHatredScene : MatchScene
{
    public override void Open(VisualStage stage)
    {
        // Set before the view is shown, so that the amount is in place whenever the model reads
        // it.
        Facade.GetCurrentPlayer()!.Entity!.Krobles = 9;
        stage.Manager.ShowView<MainHUDHatredViewModel, MainHUDHatredModel>()!.InitFromProfile(2, null, 8);
    }
}

public class MainHUDMessageContainerScene : MatchScene
{
    /// <summary>
    /// Derived scenes override this to picture another message. It is evaluated in Open, when the
    /// match data that it reads through Facade exists.
    /// </summary>
    protected virtual GameEventMainHUDMessage Message =>
        GameEventMainHUDMessage.OtherPlayerGetKrobles(Facade.GetProfile(2)!.Name, Facade.GetProfile(2)!.PlayerDescriptor, Badges);

    public override void Open(VisualStage stage)
    {
        // The container comes first, so that it is already there when the message is published as
        // an event.
        stage.Manager.ShowView<MainHUDMessageContainerViewModel, MainHUDMessageContainerModel>();
        Message.Publish();
    }
}

public sealed class FullTubeScene : MainHUDMessageContainerScene
{
    protected override GameEventMainHUDMessage Message => GameEventMainHUDMessage.TubeIsFull(isAnotherOpen: false);
}

/// <summary>The longest message.</summary>
public sealed class LongMessageScene : MainHUDMessageContainerScene
{
    /// <summary>
    /// Measures the localized description of the effects and takes the longest. A text equal to its
    /// own key counts as untranslated and gets the length 0, so a long key cannot win; on a tie,
    /// MaxBy keeps the first effect.
    /// </summary>
    protected override GameEventMainHUDMessage Message => GameEventMainHUDMessage.FromStatusEffectDebuff(
        Enum.GetValues<StatusEffectType>().MaxBy(static effect =>
            new WrittenTexts().Localize(effect.GetDescription()) is var words && words != effect.GetDescription() ? words.Length : 0));
}

public sealed class StartingMatchScene : MatchScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<StartingMatchViewModel, StartingMatchModel>()!.Start();
}
