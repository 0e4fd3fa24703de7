/*
 * Plays a simulated user who clicks through the lobby's lessons under several conditions and can
 * use the whole lobby afterwards. StartWithLessons prepares a profile that gives the lessons
 * something to show. Then a loop looks at the screen and makes at most one input per round: the
 * target of the lesson, a known button, PLAY or Escape. The server is steered through static
 * properties of SlowServer while the game runs.
 */
using System.Diagnostics;
using Client.App;
using Client.Profile;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Room;
using Lobby.Lessons;

namespace Games.Tests;

/// <summary>Plays all lessons of the lobby as fast as possible.</summary>
public sealed class LessonTests : IDisposable
{
    // In real time, because matches run on the server.
    private static readonly TimeSpan Timeout = TimeSpan.FromMinutes(5);

    // The buttons that players click while there is no lesson. The first visible one is used.
    private static readonly string[] Buttons = ["OK", "Continue", "Home", "Great!", "Got it", "Next", "Open", "Not now", "Close"];

    /// <summary>
    /// The server's settings and the window outlive a test, even a failed one. Without this, the
    /// next test would inherit them.
    /// </summary>
    public void Dispose()
    {
        SlowServer.Delay = 0f;
        SlowServer.RefusesFirst = false;
        GameWindow.Change(1280, 720);
    }

    /// <summary>
    /// Each case changes one thing: nothing, replies three seconds late, a refused first request of
    /// each type, or a window that keeps changing its size.
    /// </summary>
    [Theory]
    [InlineData(0f, false, false)]
    [InlineData(3f, false, false)]
    [InlineData(0f, true, false)]
    [InlineData(0f, false, true)]
    public void PlayersAlwaysGetThroughAllLessons(float delay, bool isRefusedFirst, bool isResized)
    {
        using var game = StartWithLessons();
        // Set after the preparation, which thus runs at normal speed and without refusals.
        SlowServer.Delay = delay;
        SlowServer.RefusesFirst = isRefusedFirst;
        var profile = game.Client.Get<IUserProfileController>();
        var seen = new HashSet<string>();
        var clock = Stopwatch.StartNew();
        // Six saved lessons aren't enough: the loop goes on until the player is home with no
        // lesson or known button left. The time is a counter that spaces out the rarer actions. It
        // grows by 0.2 a round, so "time % 5f < 0.2f" holds in about one round of 25.
        for (var time = 0f; profile.SavedMetaTutorialScenarios.Count < 6 || !IsAtHome() || Find() is not null || FindButton() is not null; time += 0.2f)
        {
            Assert.True(
                clock.Elapsed < Timeout,
                $"Learned {string.Join(' ', profile.SavedMetaTutorialScenarios)}, seen: {string.Join(" | ", seen)}. "
                + $"Now: {EventSystem.Current} {string.Join(" | ", SceneManager.FindComponents<Label>().Select(static label => label.Text))}");
            // Changes the size about every two units of time: wide around 0 and 4, back to normal
            // around 2 and 6.
            if (isResized && time % 2f < 0.2f)
                GameWindow.Change(time % 4f < 2f ? 2560 : 1280, time % 4f < 2f ? 1080 : 720);
            // A lesson without a hole has no target to click, so the branches below get their
            // turn.
            if (Find() is { } lesson && lesson.MaskForRaycastHole is { } hole)
            {
                seen.Add(lesson.HintTitle);
                game.ClickAt(hole);
            }
            else if (FindButton() is { } button)
            {
                game.ClickAt(button.RectTransform);
            }
            else if (game.IsShown("PLAY") && time % 5f < 0.2f && !game.Client.Get<IGamePreloader>().IsVisible)
            {
                // A lesson that couldn't start gets another chance when the player returns from a match.
                game.Click("PLAY");
            }
            else if (EventSystem.Current is not null && !game.IsShown("PLAY"))
            {
                // Leaves a screen that has neither a lesson's target nor a known button.
                game.Press(Key.Escape);
            }
            game.Run(0.16f);
        }
        // The whole lobby is unlocked now.
        SlowServer.Delay = 0f;
        SlowServer.RefusesFirst = false;
        game.WaitFor(HasSettingsButton, "The way to the settings");
        game.ClickOn("SettingsButton");
        game.WaitFor("Settings");
        game.Press(Key.Escape);
        game.WaitFor(() => !game.IsShown("Settings"), "The lobby");

        // PLAY isn't enough, because it is still visible after it was clicked.
        bool IsAtHome() => game.Client.RoomController.Room?.Type == RoomTypeCode.Meta && game.IsShown("PLAY") && HasSettingsButton();

        static bool HasSettingsButton() => SceneManager.FindComponents<Button>().Exists(static button => button.SceneObject.Name == "SettingsButton");
    }

    /// <summary>
    /// Runs the game once to learn the season and character of the new player, since the values
    /// written below depend on them. The caller owns the returned game and must dispose it.
    /// </summary>
    private static TestGame StartWithLessons()
    {
        var game = TestGame.Start("--speed", "400");
        var profile = game.Client.Get<IUserProfileController>();
        var definitions = BaseDataFacade.Instance;
        // The first tier of the current season whose free reward is a chest.
        var tier = definitions.BattlePassDef.SeasonsByIds[profile.BattlePassCurrentSeasonId].Tiers
            .First(static tier => BaseDataFacade.Instance.StuffDefs[tier.FreeReward.StuffId].TypeId == StuffTypeCode.Chest).Id;
        var animal = Assert.Single(profile.Characters).Key;
        game.Close();
        game.Rewrite("$.Profile.IsMetaTutorialSkipped", "false");
        game.Rewrite("$.Profile.BpTiers", $"{{\"{tier}\":{{}}}}");
        game.Rewrite("$.Profile.ReachedTrGoals", """{"1":false}""");
        // The character's next level unlocks a slot, and the player has an item for it.
        var weapon = definitions.WeaponDefs.Values.First(weapon =>
            weapon.CharacterId == animal
                && weapon.ItemType == InventoryItemType.MainWeapon
                && weapon.Id != definitions.CharacterDefs[animal].DefaultItems.MainWeapon).Id;
        game.Rewrite($"$.Profile.CustomizationItems.\"{weapon}\"", """{"Level":1}""");
        game.Rewrite($"$.Profile.Characters.\"{animal}\".Level", "2");
        // At level 2, the next level is 3, so the player gets the cards that entry 3 asks for.
        game.Rewrite($"$.Profile.Characters.\"{animal}\".Cards", $"{definitions.CharacterUpgradeRequirementsDefs[3].CardsAmount}");
        game.Rewrite("$.Profile.Resources.Krobles", "5000");
        game.StartServer();
        game.RestartClient();
        game.WaitForLobby();
        return game;
    }

    /// <summary>
    /// Null if there is no view, no view model or no active lesson.
    /// </summary>
    private static MetaTutorialViewModel? Find() =>
        SceneManager.FindComponents<MetaTutorialView>().FirstOrDefault()?.ViewModel is { IsActive: true } lesson ? lesson : null;

    /// <summary>
    /// Goes by the order of Buttons first. Among buttons with the same text, the last one found is
    /// taken. Buttons without a label don't match.
    /// </summary>
    private static Button? FindButton() => Buttons
        .Select(static way => SceneManager.FindComponents<Button>().FindLast(button => button.SceneObject.GetComponentInChildren<Label>()?.Text == way))
        .FirstOrDefault(static button => button is not null);
}
