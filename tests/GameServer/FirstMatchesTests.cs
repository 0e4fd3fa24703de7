using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.Pipes;
using GameServer.Matches;

namespace GameServer.Tests;

/// <summary>Whoever has just learnt the keys should enjoy the first matches, and mostly win them.</summary>
public sealed class FirstMatchesTests
{
    private const int Matches = 8;

    // A few lost ones can be bad luck, which doesn't last.
    private const int MatchesInDoubt = 32;

    [Theory]
    [InlineData(GameModeCode.BattleNewbieLocation0)]
    [InlineData(GameModeCode.BattleNewbieLocation1)]
    [InlineData(GameModeCode.BattleNewbieLocation2)]
    public void A_beginner_wins_at_least_every_other_match(GameModeCode code)
    {
        var factory = TestContent.Load();
        var mode = factory.GetMode((long)code);
        var character = BaseDataFacade.Instance.CharacterDefs.Values.First(static def => def.Name == "nappo");
        var (matches, wins) = (0, 0);
        PlayUntil(Matches);
        if (wins < Matches / 2)
            PlayUntil(MatchesInDoubt);
        Assert.InRange(wins, matches / 2, matches);

        void PlayUntil(int count)
        {
            while (matches < count)
            {
                using var host = factory.Create(mode, mode.PlayerCount, ++matches, MatchFactory.CreateParticipant(1, mode.GetTeamId(0), "beginner", character));
                host.Match.Connect(1);
                var beginner = new Beginner(host);
                while (!host.IsOver)
                {
                    beginner.Play();
                    host.Tick();
                }
                wins += host.Match.Results!.First(static row => row.ProfileId == 1).Place == 1 ? 1 : 0;
            }
        }
    }

    /// <summary>Thinks twice a second, walks in eight directions, gets stuck, and holds fire on the nearest toy.</summary>
    private sealed class Beginner(MatchHost host)
    {
        private const int ThinkingTicks = 5;
        private const int KroblesToBringHome = 20;

        private readonly Player _player = host.Match.Core.Domain.All<Player>().Find(static player => player.PlayerNetId == 1)!;
        private Vector2 _lastPosition;
        private Vector2 _walk;
        private Vector2? _aim;
        private bool _isDelivering;
        private int _ticks;
        private int _detour;

        private Vector2 Position => _player.ServerPosition;

        public void Play()
        {
            if (_player.IsDead)
                return;
            if (_ticks++ % ThinkingTicks == 0)
                Think();
            var input = _player.Profile!.Input!;
            input.WalkAxis = _walk;
            input.AttackAxisCurrentType = ActiveAttackAxis.Main;
            input.AttackAxis = _aim ?? Vector2.zero;
            input.AttackAxisState = _aim is null ? InputAxisState.None : InputAxisState.ManualShootHold;
            input.ShootWasMade = _aim is not null;
            host.Match.Session.UpdatePredictionDependent(_player.PlayerNetId);
        }

        private void Think()
        {
            var range = _player.Profile!.RageModel!.MainWeapon!.ShootDistance;
            var enemy = FindNearest<Enemy>(range * 4f);
            _aim = enemy is not null && DistanceTo(enemy) < range ? (enemy.Position - Position).normalized : null;
            var way = ChooseGoal(enemy, range) - Position;
            if (way.magnitude < 0.15f)
            {
                (_walk, _lastPosition) = (Vector2.zero, default);
                return;
            }
            if ((Position - _lastPosition).magnitude < 0.3f && _detour == 0)
                _detour = 3;
            _lastPosition = Position;
            var eighths = MathF.Round(MathF.Atan2(way.y, way.x) / (MathF.PI / 4f)) + (_detour > 0 ? 2f : 0f);
            _detour = Math.Max(0, _detour - 1);
            var (sin, cos) = MathF.SinCos(eighths * MathF.PI / 4f);
            _walk = new Vector2(cos, sin);
        }

        private Vector2 ChooseGoal(Enemy? enemy, float range)
        {
            var collector = host.Match.Core.Domain.All<ICollector>().MinBy(DistanceTo);
            _isDelivering = collector is not null && _player.Krobles >= (_isDelivering ? 1 : KroblesToBringHome);
            if (_isDelivering)
                return DistanceTo(collector!) < 0.7f ? Position : collector!.Position;
            if (enemy is not null && DistanceTo(enemy) < 1.8f)
                return Position + (Position - enemy.Position).normalized * 3f;
            if (FindNearest<Pickup>(4f) is { } pickup)
                return pickup.Position;
            return enemy is null ? Vector2.zero : DistanceTo(enemy) < range * 0.8f ? Position : enemy.Position;
        }

        private T? FindNearest<T>(float range)
            where T : class, IActor =>
            host.Match.Core.Domain.All<T>().Where(actor => actor is { IsDead: false, Enabled: true } && DistanceTo(actor) < range).MinBy(DistanceTo);

        private float DistanceTo(IActor actor) => (actor.Position - Position).magnitude;
    }
}
