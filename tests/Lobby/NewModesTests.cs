/*
 * Checks that a game mode unlocked by reputation is announced once, and that the slots are
 * requested again only when reputation has grown. The scene adds up the gained ribbons, pushes
 * them as profile changes, and counts the slot requests. The tests enter the lobby by restarting
 * the popup triggers, and then look for texts on screen. The tracker of new slots is initialized
 * when the container is built, before a test can gain anything.
 */
using Autofac;
using Client.Features;
using Client.Profile;
using Core.Coroutines;
using Engine;
using Engine.Hosting;
using Engine.Ui;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.App;
using Lobby.GameModes;
using Visual.Lobby;

namespace Lobby.Tests;

public sealed class NewModesTests
{
    [Fact]
    public void UnlockedModesAreShownOnce()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Reputation();
        using var stage = new VisualStage(lobby.Register);
        // The player already has 58 ribbons.
        lobby.Gain(61);
        // 58 + 61 = 119 ribbons, one short of the 120 that unlock something. The next gain of 1
        // reaches the limit.
        EnterLobby();
        Assert.False(IsShown("Well done!"));
        lobby.Gain(1);
        EnterLobby();
        Assert.True(IsShown("120 ribbons open something new!"));
        // The lobby reloads the slots whenever it opens.
        lobby.RefreshSlots();
        ScreenInput.Click(host, "Show me");
        Run();
        // The slots were reloaded while the popup was open, which must not add the new mode to the
        // screen twice.
        Assert.Single(FindTexts(), static text => text == "Hot spots");
        ScreenInput.Click(host, "Great!");
        Run();
        // Neither a reload nor another visit may announce the same mode again.
        lobby.RefreshSlots();
        EnterLobby();
        Assert.False(IsShown("Well done!"));

        // Enters the lobby, as after a match.
        void EnterLobby()
        {
            stage.Manager.ResetLayers();
            var popups = lobby.Get<IViewTriggerSystem>();
            // The triggers are restarted in this order, so that the popups are evaluated anew for
            // this visit.
            popups.Dispose();
            popups.Initialize();
            lobby.Get<ICoroutineManager>().RunCoroutine(Open(popups));
            Run();
        }

        static IEnumerator<YieldData> Open(IViewTriggerSystem popups)
        {
            // Preparation has to finish before the update, which is why the two are joined one
            // after the other.
            yield return YieldData.Join(popups.PrepareAsync());
            yield return YieldData.Join(popups.UpdateAsync());
        }

        void Run()
        {
            for (var i = 0; i < 40; i++)
                host.Step(0.02f);
        }
    }

    /// <summary>The game loads the slots when it starts. The player may then rejoin a match, which unlocks another slot.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(62, 1)]
    public void SlotsAreReloadedIfTheReputationHasGrownSinceTheStart(int gained, int requests)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Reputation();
        using var stage = new VisualStage(lobby.Register);
        // Takes the place of loading the slots at the start, with 58 ribbons. Gaining 62 then
        // reaches 120 and needs one request, while a gain of 0 needs none.
        lobby.RefreshSlots();
        lobby.Gain(gained);
        lobby.Get<IGameModeController>().Initialize();
        Assert.Equal(requests, lobby.SlotRequests);
    }

    /// <summary>
    /// Compares whole labels, so a part of a longer text doesn't count.
    /// </summary>
    private static bool IsShown(string text) => FindTexts().Contains(text);

    private static IEnumerable<string?> FindTexts() => SceneManager.FindComponents<Label>().Select(static label => label.Text);

    private sealed class Reputation : LobbyScene
    {
        private ILifetimeScope _container = null!;
        private int _gained;

        public int SlotRequests { get; private set; }

        private IGameModeController GameModes => Get<IGameModeController>();

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterBuildCallback(container =>
            {
                _container = container;
                // The tracker needs the profile controller, so it's initialized here and sees the
                // gains of the tests from the first one on.
                container.Resolve<IGmNewSlotTracker>().Initialize(container.Resolve<IUserProfileController>());
            });
        }

        public override void Open(VisualStage stage)
        {
        }

        public void Gain(int amount)
        {
            // The profile contains the sum of all gains, while the difference sent with it
            // contains only the latest. After 61 and 1, these are 62 and 1 above the base value.
            _gained += amount;
            Push(new PlayerMessage.ChangeProfileS2C
            {
                Profile = CreateProfile(),
                ChangeType = UserProfileChangeType.Battle,
                Diff = new() { ResourcesDiff = new() { [ResourceType.TotalReputationMax] = amount } },
            });
        }

        /// <summary>
        /// Passes a copy of the present slots, so reloading changes nothing about their content.
        /// </summary>
        public void RefreshSlots() =>
            GameModes.SetInitialGameModeSlots([.. GameModes.GameModeSlots], GameModes.ClickReward, GameModeCode.BattleForKrobles);

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            profile.Resources[ResourceType.TotalReputationMax] += _gained;
            return profile;
        }

        protected override RpcPlayerMessage? Answer(RpcPlayerMessage request)
        {
            if (request is not PlayerMessage.RefreshGmSlotsC2S)
                return base.Answer(request);
            // Only these requests are counted. Others are answered by the base class.
            SlotRequests++;
            return new PlayerMessage.RefreshGmSlotsS2C();
        }
    }
}
