/*
 * Draws one enemy as a labelled box and a set of optional outlines, each behind its own flag. Draw
 * reads the enemy's present values every time, and UpdateText rebuilds the label before it is
 * drawn. The one thing remembered between draws is the log of hits, so a proxy should live as long
 * as its enemy is shown.
 */
using System.Runtime.CompilerServices;
using System.Text;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;

namespace Game.Client.DevTools;

/// <summary>The label and the outlines of an enemy.</summary>
public sealed class PVPDebugToolEnemyProxy : IDebugDrawable
{
    private static readonly Vector2 TextOffset = new(-1.5f, 0f);

    private readonly Enemy _enemy;
    private readonly DevToolZombieState _state;
    private readonly DevToolZombieShapeState _shape;
    /// <summary>
    /// Identifies the label to the drawer. It comes from the object's identity, so it stays the
    /// same for as long as the enemy object exists.
    /// </summary>
    private readonly int _temporaryHash;
    private readonly HitLog _hits;
    private readonly StringBuilder _text = new();

    public PVPDebugToolEnemyProxy(Enemy enemy, DevToolZombieState state, DevToolZombieShapeState shape)
    {
        ArgumentNullException.ThrowIfNull(enemy);
        _enemy = enemy;
        _state = state;
        _shape = shape;
        _temporaryHash = RuntimeHelpers.GetHashCode(enemy);
        // Counting starts from the health at creation, so earlier damage is not listed.
        _hits = new HitLog(enemy.Health);
    }

    public void Draw(IDebugDrawer drawer)
    {
        ArgumentNullException.ThrowIfNull(drawer);
        if (!_state.HasAnyShowFlags && !_shape.HasAnyShowFlags)
            return;
        // Proxies are created only for enemies whose SettingsData is set.
        var settings = _enemy.SettingsData!;
        if (_state.HasAnyShowFlags)
        {
            UpdateText();
            var box = Polygon.NewBox(settings.GetRadius()).Transform(_enemy.Position);
            drawer.DrawPolyWithText(Color.red, box, _temporaryHash, _text.ToString(), _enemy.Position + TextOffset);
        }
        if (_shape.ShowRadius)
            drawer.DrawCircle(Color.black, _enemy.Position, settings.GetRadius());
        if (_shape.ShowBulletBody)
            drawer.DrawPoly(Color.cyan, settings.GetEnemyViewDef().Polygon.Transform(_enemy.Position));
        // The distance that the enemy covers in a second.
        if (_shape.ShowMoveDirection)
            drawer.DrawLine(Color.blue, _enemy.Position, _enemy.Position + _enemy.Velocity);
        if (_shape.ShowAttackRadius)
            drawer.DrawCircle(Color.yellow, _enemy.Position, settings.GetRange());
    }

    private void UpdateText()
    {
        var settings = _enemy.SettingsData!;
        _text.Clear();
        // Runs even if hits are hidden, so the log is filled while any label flag is on. Hits
        // between two draws merge: 100, 80 and 70, with 80 never drawn, are logged as 30.
        _hits.Update(_enemy.Health);
        if (_state.ShowHealth)
            _text.Append($"\nhp:{_enemy.Health}({settings.GetMaxHealth()})");
        if (_state.ShowDamage)
            _text.Append($"\ndmg:{settings.GetDamagePerHit()}");
        if (_state.ShowSpeed)
            _text.Append($"\nspd:{settings.GetMaxSpeed()}");
        if (_state.ShowHits)
            _hits.AppendTo(_text);
    }
}
