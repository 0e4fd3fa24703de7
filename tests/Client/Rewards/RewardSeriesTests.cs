/*
 * Shows rewards in a game host without a window and checks the models, labels, pictures, sounds
 * and log messages that result. xUnit creates the class anew for each test case, so host, lobby,
 * stage and the list of changes are never shared between tests. Open puts a reward series on the
 * stage and returns its model, then Click and Run move the host's time forward in small steps.
 * Where the end of the series matters more than its model, tests call RevealRewards with a
 * callback instead. Services come from the container that the nested Lobby keeps when the stage's
 * registrations are built.
 */
using System.Reflection;
using Autofac;
using Client.Profile;
using Client.Rewards;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Snapshots;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;
using Screens.Widgets.MaterialEffects;
using Visual.Lobby;

namespace Client.Tests.Rewards;

/// <summary>Tests the screen that shows received rewards.</summary>
public sealed class RewardSeriesTests : IDisposable
{
    /// <summary>
    /// Entity ids of the two resources, not item ids. Give looks up the item that belongs to them.
    /// </summary>
    private const int Krobles = 1;
    private const int GoldKrobles = 2;

    /// <summary>
    /// Captions that take the player one step further: a closed chest has "Open", a reward with
    /// something after it "Next", and the last page "Got it". The click-through test presses the
    /// first one in this order that is on the screen.
    /// </summary>
    private static readonly string[] ContinueButtons = ["Open", "Next", "Got it"];

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Lobby _lobby = new();
    private readonly VisualStage _stage;
    /// <summary>
    /// Collects what RewardChange reports for the models opened by Open. The value true arrives
    /// when a series is over.
    /// </summary>
    private readonly List<bool> _changes = [];

    /// <summary>
    /// The stage gets Lobby.Register, which also stores the container. Lobby.Get therefore works
    /// only once the stage has been constructed.
    /// </summary>
    public RewardSeriesTests() => _stage = new VisualStage(_lobby.Register);

    private static IEnumerable<StuffDef> All => BaseDataFacade.Instance.StuffDefs.Values;

    [Fact]
    public void EveryRewardCanBeDisplayed()
    {
        // Discards messages logged earlier, so that the check at the end concerns this test alone.
        TestLog.Shared.Take();
        var shown = 0;
        foreach (var stuff in All.Where(stuff => _lobby.Get<IStuffExtractorFactory>().GetExtractor(stuff.TypeId) is not null))
        {
            // Sets may contain items that only the server can replace by others. There are no cards for perks and weapons.
            if (stuff.TypeId == StuffTypeCode.StuffSet || _lobby.Get<IStuffExtractorService>().GetData(stuff.Id, 3) is not { } data
                || data.Type == ClientStuffType.None)
            {
                continue;
            }
            foreach (var context in (StuffContextType[])[StuffContextType.SmallReward, StuffContextType.BigReward])
            {
                // The template processor builds real scene objects, so the labels checked below
                // are those a player would read.
                var template = _lobby.Get<IStuffTemplateProcessor>().Process(context, data);
                Assert.True(template is not null, $"{stuff.Id} {data.Type}");
                var texts = template.SceneObject.GetComponentsInChildren<Label>().Select(static label => label.Text ?? "").ToArray();
                Assert.True(texts.Any(static text => text.Length > 1), $"{data.Type} has no name");
                // Localization keys look like CUSTOMIZE_CHEST_NAME, so an underscore reveals a
                // text that was not translated. Texts with a tag are exempt, because names inside
                // tags may have underscores too.
                Assert.DoesNotContain(texts, static text => text.Contains('_', StringComparison.Ordinal) && !text.Contains('<', StringComparison.Ordinal));
                Assert.DoesNotContain(texts, static text => text.StartsWith("<sprite", StringComparison.Ordinal));
                // Removes the card before the next one is built, so that hundreds of them don't
                // pile up in the scene.
                template.SceneObject.Destroy();
                shown++;
            }
        }
        // Guards against passing with nothing checked. Each item counts twice, once per context,
        // so more than 100 means at least 51 items.
        Assert.True(shown > 100);
        Assert.Empty(TestLog.Shared.Take().Distinct());
    }

    [Fact]
    public void AllGoodsAndRewardsHaveAPictureInEveryPlace()
    {
        TestLog.Shared.Take();
        // Filled by Collect with the id of each item that the definitions refer to. A set is used
        // because many definitions can name the same item.
        var given = new HashSet<int>();
        Collect(GameData.Load().Definitions, []);
        var contexts = Enum.GetValues<StuffContextType>().Except([StuffContextType.None]).ToArray();
        foreach (var id in given)
        {
            var data = _lobby.Get<IStuffExtractorService>().GetData(id, 3);
            // A missing description fails as well as one of type None. The message adds the item's
            // type, since the id alone says little.
            Assert.True(data is { Type: not ClientStuffType.None }, $"{id} {BaseDataFacade.Instance.StuffDefs.GetValueOrDefault(id)?.TypeId}");
            foreach (var context in contexts)
            {
                var template = _lobby.Get<IStuffTemplateProcessor>().Process(context, data);
                Assert.True(template is not null, $"{data.Type} in {context}");
                Assert.Contains(template.SceneObject.GetComponentsInChildren<Image>(), static image => image.Sprite is not null);
                template.SceneObject.Destroy();
            }
        }
        // If the fields were renamed, Collect would find nothing and the loop would pass without
        // checking anything. This lower bound prevents that.
        Assert.True(given.Count > 50);
        Assert.Empty(TestLog.Shared.Take().Distinct());

        // Walks the object graph by reflection, so that new definitions are covered without
        // changing the test. It goes through collections and public instance fields, but not
        // through properties.
        void Collect(object? value, HashSet<object> seen)
        {
            // Strings and value types end the walk, so ids inside structs are not found. The set
            // of seen objects stops cycles and keeps shared definitions from being walked twice.
            if (value is null or string || value.GetType().IsValueType || !seen.Add(value))
                return;
            if (value is System.Collections.IEnumerable items)
            {
                // Enumerating a dictionary would yield key-value pairs, which are structs and
                // would end the walk, so its values are taken directly.
                foreach (var item in (items as System.Collections.IDictionary)?.Values ?? items)
                    Collect(item, seen);
                return;
            }
            foreach (var field in value.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
            {
                // Matches by the end of the name, so a prefix before StuffId is fine. An id of
                // zero or less is not collected: it goes to the other branch, where Collect
                // returns at once because an int is a value type.
                if (field.Name.EndsWith("StuffId", StringComparison.Ordinal) && field.GetValue(value) is int and > 0 and var id)
                    given.Add(id);
                else
                    Collect(field.GetValue(value), seen);
            }
        }
    }

    [Fact]
    public void TheContentsOfAChestAreShownOneByOneAndThenTogether()
    {
        var model = Open(Chest(1), Give(Krobles, 300), Give(GoldKrobles, 5), Give(Krobles, 40));
        Assert.Equal(RewardSeriesModel.State.ChestSkelta, model.CurrentState);
        Click("Open");
        // Clicks are ignored while the chest opens.
        ScreenInput.Press(_host, Key.MouseLeft);
        // Click has already run 0.4 seconds, so about 1.4 seconds after the click the chest is
        // still opening. The next 2 seconds take it past the end of the animation.
        Run(1f);
        Assert.Equal(RewardSeriesModel.State.ChestSkelta, model.CurrentState);
        Run(2f);
        // The contents don't appear in the order given: 40 krobles come first, then 300, then the
        // 5 GoldKrobles. RewardsLeft counts only those still to come, here 2.
        Assert.Equal((RewardSeriesModel.State.SingleReward, 40, 2), (model.CurrentState, model.CurrentReward!.Amount, model.RewardsLeft));
        Assert.True(ScreenInput.IsShown("2"));
        Click("Next");
        Click("Next");
        Assert.Equal(ClientStuffType.Resources_GoldKrobles, model.CurrentReward!.Type);
        // The counter disappears on the last reward instead of showing zero.
        Assert.False(ScreenInput.IsShown("0"));
        Click("Next");
        // The summary adds up equal resources, 300 + 40 = 340, and leaves out the chest itself.
        Assert.Equal([340, 5], model.SumAllRewards.Select(static reward => reward.CurrentReward!.Amount));
        Run(1f);
        Click("Got it");
        Assert.False(model.IsInitialized);
        // The end must be reported exactly once. Values of false are filtered out, so their number
        // doesn't matter.
        Assert.Equal([true], _changes.Where(static isOver => isOver));
    }

    [Fact]
    public void AllSoundsHaveStoppedWhenTheRewardsAreClosed()
    {
        var sounds = new List<string>();
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        // Subscribed before the series is opened, because the first event already comes with the
        // chest. Immediate delivery keeps the list in the order in which the events were sent.
        subscriptions.Subscribe<GameViewEventChestSnapshot>(snapshot => sounds.Add($"quiet {snapshot.IsEnable}"), GameEventQueue.Immediately);
        subscriptions.Subscribe<GameViewEventOpenChestLoop>(loop => sounds.Add($"idle {loop.IsStart}"), GameEventQueue.Immediately);
        subscriptions.Subscribe<GameViewEventOpenChests>(sound => sounds.Add(sound.Postfix!), GameEventQueue.Immediately);
        subscriptions.Subscribe<GameViewEventEquipmentReceived>(_ => sounds.Add("tool"), GameEventQueue.Immediately);
        var perk = All.First(static stuff => stuff.TypeId == StuffTypeCode.Inventory && BaseDataFacade.Instance.PerkDefs.ContainsKey(stuff.EntityId));
        var model = Open(Chest(2), Give(Krobles, 5), new() { StuffId = perk.Id, Amount = 1 });
        Click("Open");
        // Together with the 0.4 seconds in Click this outlasts the opening of the chest, so that
        // "Next" can be clicked.
        Run(2.5f);
        Click("Next");
        Click("Next");
        Run(1f);
        Click("Got it");
        Assert.False(model.IsInitialized);
        // One sound for opening, one for each of the two rewards and one for the summary, all
        // between switching the quiet snapshot on and off. The idle loop is left out here, as only
        // its last state matters: it must have been stopped.
        Assert.Equal(
            ["quiet True", "Big/Open", "Regular/Loot", "tool", "Regular/Final", "quiet False"],
            sounds.Where(static sound => !sound.StartsWith("idle", StringComparison.Ordinal)));
        Assert.Equal("idle False", sounds.Last(static sound => sound.StartsWith("idle", StringComparison.Ordinal)));
    }

    [Fact]
    public void EachChestIsShownBeforeItsContents()
    {
        var model = Open(Give(Krobles, 1), Chest(1), Give(GoldKrobles, 2), Give(Krobles, 3), Chest(2), Give(Krobles, 4));
        var rewards = new List<string>();
        // Advances the model directly, without clicks or waiting, until it reaches the summary.
        while (model.CurrentState != RewardSeriesModel.State.ListOfRewards)
        {
            rewards.Add($"{model.CurrentReward!.Type} {model.CurrentReward.Amount}");
            model.NextReward();
        }
        // The number is the amount, not the entity id, so both chests appear as "Chest 1". Rewards
        // are reordered only within their group: 3 krobles move ahead of 2 GoldKrobles, but
        // neither leaves its chest.
        Assert.Equal(
            ["Resources_Krobles 1", "Chest 1", "Resources_Krobles 3", "Resources_GoldKrobles 2", "Chest 1", "Resources_Krobles 4"], rewards);
    }

    /// <summary>The player must always get past this screen, for example to return to the lobby after a match.</summary>
    [Fact]
    public void ThePlayerCanClickThroughAnyRewards()
    {
        (StuffRewardDescription?[] Given, int Chests)[] answers =
        [
            ([null], 0),
            ([new() { StuffId = -1, Amount = 1 }, null, Give(Krobles, 1)], 0),
            ([Give(Krobles, 0), Give(Krobles, -5)], 0),
            ([Chest(1)], 1),
            // Each chest needs its own click.
            ([Chest(1), Chest(2), Chest(1)], 3),
            ([.. All.DistinctBy(static stuff => (stuff.TypeId, stuff.SlotId))
                .Select(static stuff => new StuffRewardDescription { StuffId = stuff.Id, Amount = 2 })], 2),
        ];
        foreach (var (given, chests) in answers)
        {
            var isOver = false;
            var opened = 0;
            _stage.Manager.RevealRewards(given!, () => isOver = true);
            // The limit turns a screen that never closes into a failed test instead of an endless
            // one. 200 rounds of 0.3 seconds give each series about a minute of game time.
            for (var i = 0; i < 200 && !isOver; i++)
            {
                Run(0.3f);
                // No button is shown during animations, in which case the next round simply waits
                // longer.
                if (Array.Find(ContinueButtons, ScreenInput.IsShown) is not { } button)
                    continue;
                opened += button == "Open" ? 1 : 0;
                ScreenInput.Click(_host, button);
            }
            Assert.True(isOver, string.Join(", ", given.Select(static reward => $"{reward?.StuffId}")));
            Assert.Equal(chests, opened);
        }
        // Messages about the odd rewards above are not judged here, only removed from the shared
        // log.
        TestLog.Shared.Take();
    }

    [Fact]
    public void TheTreasurySnapshotContainsOnlyTheUpgradesShownSoFar()
    {
        var profile = _lobby.Get<IUserProfileController>();
        profile.Treasury!.Level = 3;
        var snapshot = new TreasuryRevealSnapshotService(profile, NullLogger.Instance);
        // Without a snapshot the level is simply that of the profile.
        Assert.Equal(3, snapshot.GetLevelWithAllUpgrades());
        snapshot.AddUpgradeLevel(1);
        snapshot.MakeSnapshot();
        Assert.Equal(3, snapshot.GetLevelWithAllUpgrades());

        profile.Treasury.Level = 7;
        snapshot.AddUpgradeLevel(1);
        snapshot.AddUpgradeLevel(1);
        // The snapshot was taken at level 3 and two upgrades have been shown since, so the result
        // is 3 + 2 = 5 although the profile is already at 7. The upgrade added before the snapshot
        // doesn't count, or it would be 6.
        Assert.Equal(5, snapshot.GetLevelWithAllUpgrades());
        // The server has reduced the level.
        profile.Treasury.Level = 4;
        // The profile's level is the upper limit: 5 would be shown, but only 4 exist.
        Assert.Equal(4, snapshot.GetLevelWithAllUpgrades());
    }

    [Fact]
    public void OnlyRareRewardsShine()
    {
        var rare = All.First(
            stuff => stuff.TypeId == StuffTypeCode.Inventory
                && _lobby.Get<IStuffExtractorService>().GetData(stuff.Id, 1)?.Rareness == RarenessCode.Legendary);
        Open(Give(Krobles, 5), new StuffRewardDescription { StuffId = rare.Id, Amount = 1 });
        var shining = new List<int>();
        for (var i = 0; i < 2; i++)
        {
            // Counts enabled effects in the whole scene, so one left over from the previous card
            // would be noticed too.
            shining.Add(SceneManager.FindComponents<PulsatingHighlightEffect>().Count(static effect => effect.Enabled));
            Click("Next");
        }
        // The rare reward comes last. Only its picture shines, not the card around it.
        Assert.Equal([0, 1], shining);
    }

    [Fact]
    public void ARewardSeriesEndsWhateverItContains()
    {
        var isOver = false;
        _stage.Manager.RevealRewards([], () => isOver = true);
        // With nothing to show, the callback runs before RevealRewards returns, as no time passes
        // here.
        Assert.True(isOver);
        // A reward that can't be displayed.
        _stage.Manager.RevealRewards([new() { StuffId = 7, Amount = 1 }], () => isOver = false);
        // The callback sets the flag back to false, so false proves that it ran, again without any
        // time passing.
        Assert.False(isOver);

        // A single reward has no summary, and its button doesn't announce another one.
        var model = Open(Give(Krobles, 5));
        Click("Got it");
        Assert.False(model.IsInitialized);

        // The summary can be opened at once, even while a chest is shown.
        model = Open(Chest(1), Give(Krobles, 5));
        model.ShowAllRewards();
        Assert.Equal(RewardSeriesModel.State.ListOfRewards, model.CurrentState);
        model.NextReward();
        Assert.False(model.IsInitialized);
        TestLog.Shared.Take();
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// Takes the amount as it is, including zero and negative ones, which the click-through test
    /// needs. An unknown resource makes First throw.
    /// </summary>
    private static StuffRewardDescription Give(int resource, int amount) => new()
    {
        StuffId = All.First(stuff => stuff.TypeId == StuffTypeCode.Resources && stuff.EntityId == resource).Id,
        Amount = amount,
    };

    private static StuffRewardDescription Chest(int id) => new()
    {
        StuffId = All.First(stuff => stuff.TypeId == StuffTypeCode.Chest && stuff.EntityId == id).Id,
        Amount = 1,
    };

    /// <summary>
    /// Subscribes before the rewards are set, so that no change is missed, and then runs 0.4
    /// seconds so that the view is ready for clicks.
    /// </summary>
    private RewardSeriesModel Open(params StuffRewardDescription[] rewards)
    {
        var model = _stage.Manager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()!;
        model.RewardChange.Subscribe(new Changes(_changes));
        model.SetRewards(rewards, showCollectAllBtn: false, hideAllRewardsWindow: false);
        Run(0.4f);
        return model;
    }

    /// <summary>
    /// Runs the host after the click, so that callers find the screen already updated.
    /// </summary>
    private void Click(string caption)
    {
        ScreenInput.Click(_host, caption);
        Run(0.4f);
    }

    /// <summary>
    /// Advances the game by fixed steps of 0.02 seconds without waiting in real time, for example
    /// about 20 steps for 0.4. It may overshoot by up to one step.
    /// </summary>
    private void Run(float time)
    {
        for (var passed = 0f; passed < time; passed += 0.02f)
            _host.Step(0.02f);
    }

    private sealed class Changes(List<bool> changes) : IObserver<bool>
    {
        public void OnCompleted()
        {
        }

        public void OnError(Exception error)
        {
        }

        public void OnNext(bool value) => changes.Add(value);
    }

    /// <summary>
    /// Gives tests access to the lobby's services. The container is null until the build callback
    /// has run.
    /// </summary>
    private sealed class Lobby : LobbyScene
    {
        private ILifetimeScope _container = null!;

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterBuildCallback(container => _container = container);
        }

        /// <summary>
        /// Opening the lobby adds nothing to the stage.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }
    }
}
