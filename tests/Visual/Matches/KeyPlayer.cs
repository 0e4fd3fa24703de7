using System.Numerics;
using Engine;
using Engine.Input;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.MatchView.InteractiveObjects;

namespace Visual.Matches;

/// <summary>Controls the own player with keys and mouse like a person: attacks nearby players and toys, collects krobles and delivers them.</summary>
internal sealed class KeyPlayer(StagedMatches matches)
{
    private const int Load = 6;
    private const float Reach = 5f;
    private const float ArmLength = 2f;

    // The number of steps without progress before a detour, and the length of the detour in steps.
    private const int MaxStuckSteps = 5;
    private const int DetourLength = 12;

    private const float TurnTime = 12f;

    /// <summary>The seconds within a turn in which the player uses the weapon, the rage weapon and the perk.</summary>
    private static readonly (float From, float Until, Key Key)[] Turn = [(0f, 7f, Key.MouseLeft), (7.2f, 7.8f, Key.Q), (9f, 9.4f, Key.Space)];

    private static readonly (Key Key, Vector2 Way)[] Keys =
        [(Key.W, Vector2.UnitY), (Key.S, -Vector2.UnitY), (Key.A, -Vector2.UnitX), (Key.D, Vector2.UnitX)];

    private Vector2 _last;
    private Vector2 _detour;
    private int _stuck;

    /// <summary>Presses the keys for the directions in which the way is longer than a minimum.</summary>
    public static void Walk(Vector2 displacement, float length)
    {
        foreach (var (key, direction) in Keys)
        {
            if (Vector2.Dot(displacement, direction) > length)
                InputDevices.Press(key);
        }
    }

    /// <summary>Has to be called ten times per second.</summary>
    /// <param name="time">The time since the start of the match, in seconds.</param>
    public void Step(float time)
    {
        InputDevices.ReleaseAll();
        var domain = matches.Own.Core.Domain;
        if (domain.All<PlayerView>().Find(static view => view.IsCurrent) is not { Model: { IsDead: false } player } view)
            return;
        var position = view.Transform.Position2d();
        var prey = FindNearest([
            .. domain.All<EnemyView>().Where(static toy => toy is { SceneObject.IsActive: true, Model.IsDead: false }),
            .. domain.All<PlayerView>().Where(static other => other is { IsCurrent: false, Model.IsDead: false })]);
        var kroble = FindNearest(domain.All<PickupView>().Where(static thing => thing is { SceneObject.IsActive: true, Model.IsDead: false }));
        var home = FindNearest(domain.All<CollectorView>().Where(static view => view is { SceneObject.IsActive: true, Model: not null }));
        if (player.Krobles >= Load && home is not null)
            GoTo(home.Value, 0.2f);
        else if (kroble is not null && Vector2.Distance(kroble.Value, position) < Reach)
            GoTo(kroble.Value, 0.2f);
        else if (prey is not null)
            GoTo(prey.Value, ArmLength);
        _last = position;
        if (prey is null || Vector2.Distance(prey.Value, position) > Reach)
            return;
        InputDevices.MoveMouse(domain.All<GameCamera>()[0].Camera.WorldToScreen(prey.Value));
        foreach (var (from, until, key) in Turn)
        {
            if (time % TurnTime >= from && time % TurnTime < until)
                InputDevices.Press(key);
        }

        Vector2? FindNearest(IEnumerable<Component> views) => views.Select(static view => (Vector2?)view.Transform.Position2d())
            .MinBy(target => Vector2.DistanceSquared(target!.Value, position));

        void GoTo(Vector2 target, float near)
        {
            if (Vector2.Distance(target, position) <= near)
                return;
            _stuck = _stuck < 0 || Vector2.Distance(position, _last) < 0.05f ? _stuck + 1 : 0;
            // Get around obstacles by walking in a random direction.
            if (_stuck >= MaxStuckSteps)
                (_stuck, _detour) = (-DetourLength, new Vector2(MathF.Cos(time * 7f), MathF.Sin(time * 7f)));
            Walk(_stuck < 0 ? _detour : Vector2.Normalize(target - position), 0.38f);
        }
    }
}
