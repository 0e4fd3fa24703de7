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

/// <summary>Somebody who can begin all lessons of the lobby, and has no patience.</summary>
public sealed class LessonTests : IDisposable
{
    // In real time, as the server plays its matches in it.
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    // What players press when no lesson tells them anything, whatever comes first.
    private static readonly string[] Ways = ["OK", "Continue", "Home", "Great!", "Got it", "Next", "Open", "Not now", "Close"];

    public void Dispose()
    {
        SlowServer.Delay = 0f;
        SlowServer.RefusesFirst = false;
        GameWindow.Change(1280, 720);
    }

    [Theory]
    [InlineData(0f, false, false)]
    [InlineData(3f, false, false)]
    [InlineData(0f, true, false)]
    [InlineData(0f, false, true)]
    public void NobodyIsLockedIn(float delay, bool isRefusedFirst, bool isResized)
    {
        using var game = StartWithLessons();
        (SlowServer.Delay, SlowServer.RefusesFirst) = (delay, isRefusedFirst);
        var profile = game.Client.Get<IUserProfileController>();
        var seen = new HashSet<string>();
        var clock = Stopwatch.StartNew();
        for (var time = 0f; profile.SavedMetaTutorialScenarios.Count < 6 || !IsAtHome() || Find() is not null || FindWay() is not null; time += 0.2f)
        {
            Assert.True(clock.Elapsed < Patience, $"Learned {string.Join(' ', profile.SavedMetaTutorialScenarios)}, seen: {string.Join(" | ", seen)}. Now: {EventSystem.Current} {string.Join(" | ", Search<Label>().Select(static label => label.Text))}");
            if (isResized && time % 2f < 0.2f)
                GameWindow.Change(time % 4f < 2f ? 2560 : 1280, time % 4f < 2f ? 1080 : 720);
            if (Find() is { } lesson && lesson.MaskForRaycastHole is { } hole)
            {
                seen.Add(lesson.HintTitle);
                game.ClickAt(hole);
            }
            else if (FindWay() is { } way)
            {
                game.ClickAt(way.RectTransform);
            }
            else if (game.IsShown("PLAY") && time % 5f < 0.2f && !game.Client.Get<IGamePreloader>().IsVisible)
            {
                // Most lessons fit after a match.
                game.Click("PLAY");
            }
            else if (EventSystem.Current is not null && !game.IsShown("PLAY"))
            {
                game.Press(Key.Escape);
            }
            game.Run(0.16f);
        }
        // All of it is his own now.
        (SlowServer.Delay, SlowServer.RefusesFirst) = (0f, false);
        game.WaitFor(static () => Search<Button>().Any(static button => button.SceneObject.Name == "SettingsButton"), "The way to the settings");
        game.ClickOn("SettingsButton");
        game.WaitFor("Settings");
        game.Press(Key.Escape);
        game.WaitFor(() => !game.IsShown("Settings"), "The lobby");

        // The button for the next match is still seen after it was pressed.
        bool IsAtHome() => game.Client.RoomController.Room?.Type == RoomTypeCode.Meta && game.IsShown("PLAY")
            && Search<Button>().Any(static button => button.SceneObject.Name == "SettingsButton");
    }

    private static TestGame StartWithLessons()
    {
        var game = TestGame.Start("--speed", "400");
        var profile = game.Client.Get<IUserProfileController>();
        var definitions = BaseDataFacade.Instance;
        var tier = definitions.BattlePassDef.SeasonsByIds[profile.BattlePassCurrentSeasonId].Tiers
            .First(static tier => BaseDataFacade.Instance.StuffDefs[tier.FreeReward.StuffId].TypeId == StuffTypeCode.Chest).Id;
        var animal = Assert.Single(profile.Characters).Key;
        game.Close();
        game.Rewrite("$.Profile.IsMetaTutorialSkipped", "false");
        game.Rewrite("$.Profile.BpTiers", $"{{\"{tier}\":{{}}}}");
        game.Rewrite("$.Profile.ReachedTrGoals", """{"1":false}""");
        // His next level opens a slot, and he has something for it.
        var weapon = definitions.WeaponDefs.Values.First(weapon =>
            weapon.CharacterId == animal && weapon.ItemType == InventoryItemType.MainWeapon && weapon.Id != definitions.CharacterDefs[animal].DefaultItems.MainWeapon).Id;
        game.Rewrite($"$.Profile.CustomizationItems.\"{weapon}\"", """{"Level":1}""");
        game.Rewrite($"$.Profile.Characters.\"{animal}\".Level", "2");
        game.Rewrite($"$.Profile.Characters.\"{animal}\".Cards", $"{definitions.CharacterUpgradeRequirementsDefs[3].CardsAmount}");
        game.Rewrite("$.Profile.Resources.Krobles", "5000");
        game.StartServer();
        game.RestartClient();
        game.WaitForLobby();
        return game;
    }

    private static MetaTutorialViewModel? Find() => Search<MetaTutorialView>().FirstOrDefault()?.ViewModel is { IsActive: true } lesson ? lesson : null;

    private static Button? FindWay() => Ways
        .Select(static way => Search<Button>().LastOrDefault(button => button.SceneObject.GetComponentInChildren<Label>()?.Text == way))
        .FirstOrDefault(static button => button is not null);

    private static IEnumerable<T> Search<T>()
        where T : class => SceneManager.Scenes.SelectMany(static scene => scene.Roots).SelectMany(static root => root.SceneObject.GetComponentsInChildren<T>());
}
