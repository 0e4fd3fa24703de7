/*
 * Checks when the lesson about the daily present starts. The scene supplies a profile in which
 * both the present and an offer are available, and the test moves the time at which the offer was
 * last shown. A recent offer holds the lesson back. Once that is long enough ago, the lesson
 * starts only if the present is still there.
 */
using Autofac;
using Engine.Hosting;
using Engine.Ui;
using Game.Common.Entities.DailyReward;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Protocol;
using Lobby.Lessons;
using Lobby.Purchases;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The lesson about the daily present is due, but waits, since an offer has just opened by itself.</summary>
public sealed class LessonTests : IDisposable
{
    /// <summary>
    /// Must match the good in the slot of the profile below.
    /// </summary>
    private const int Offer = 91;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Newcomer _lobby = new();
    private readonly VisualStage _stage;

    public LessonTests() => _stage = new VisualStage(_lobby.Register, texts: new WrittenTexts());

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LessonDoesNotStartIfThePresentHasBeenTaken(bool isTaken)
    {
        var (lessons, offers) = (_lobby.Get<IMetaTutorialManager>(), _lobby.Get<IOfferStateModel>());
        // Recorded before the lobby opens, so the lesson is held back from the start.
        offers.SetLastOfferShowTime(Offer, DateTime.UtcNow);
        _lobby.Open(_stage);
        lessons.Initialize();
        ScreenInput.Run(_host, 1f);
        Assert.False(lessons.HaveActiveScenario);

        if (isTaken)
            _lobby.TakePresent();
        // Moves the last offer two minutes into the past, which ends the wait without the test
        // having to last that long.
        offers.SetLastOfferShowTime(Offer, DateTime.UtcNow.AddMinutes(-2));
        ScreenInput.Run(_host, 1f);
        Assert.Equal(!isTaken, lessons.HaveActiveScenario);
        // Without a lesson, the player must be able to click.
        Assert.NotNull(EventSystem.Current);
    }

    private sealed class Newcomer : TitleScreenScene
    {
        private ILifetimeScope _container = null!;
        private bool _isTaken;

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        public void TakePresent()
        {
            // Set first, as CreateProfile reads it for the profile that is pushed next.
            _isTaken = true;
            Push(new PlayerMessage.ChangeProfileS2C { Profile = CreateProfile() });
        }

        public override void Register(ContainerBuilder builder)
        {
            // Set before the base registrations, so that they already find it.
            HasLessons = true;
            base.Register(builder);
            builder.RegisterBuildCallback(container => _container = container);
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            (profile.IsMetaTutorialSkipped, profile.CompletedScenarios) = (false, [1, 2, 3, 4]);
            // The expiry times are relative to now, so the present and the offer stay valid
            // whenever the test runs.
            profile.DailyReward = new DailyRewardEntry { IsAvailable = !_isTaken, GoodId = 21, ExpireTime = DateTime.UtcNow.AddHours(3) };
            profile.SpecialOffer = new() { Slots = [new() { GoodId = Offer, State = SpecialOfferState.Active, ExpireTime = DateTime.UtcNow.AddHours(5) }] };
            return profile;
        }
    }
}
