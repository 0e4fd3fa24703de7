/*
 * Draws one player as a labelled box with optional outlines for body, positions, weapon and
 * borders. Draw first rebuilds the label if any state or equipment flag is on, then draws the
 * shapes if any shape flag is on. The profile and the perks are taken once on creation, while
 * health, weapon and positions are read on each draw. The log of hits is carried from one draw to
 * the next, so replacing the proxy empties it.
 */
using System.Text;
using Game.Client.Fight.Actors;
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Fight;
using Game.Common.Fight.PerkSystem;

namespace Game.Client.DevTools;

/// <summary>The label and the outlines of a player.</summary>
public sealed class PVPDebugToolPlayerProxy : IDebugDrawable
{
    /// <summary>
    /// Serves as the size of the label's box, the radius of the position circles and the length of
    /// the direction line.
    /// </summary>
    private const float BoxSize = 0.3f;
    /// <summary>
    /// Durations and cooldowns are counted in ticks and divided by this for display: 25 ticks are
    /// shown as 2.5 s. It is a float, so the division keeps the fraction.
    /// </summary>
    private const float TicksPerSecond = 10f;

    private static readonly Vector2 TextOffset = new(-1.5f, 0f);

    private readonly Player _player;
    private readonly DevToolPlayerState _state;
    private readonly DevToolPlayerEquipmentState _equipment;
    private readonly DevToolPlayerShapeState _shape;
    private readonly BattleProfileCommon _profile;
    private readonly BasePerk[] _perks;
    private readonly HitLog _hits;
    private readonly StringBuilder _text = new();

    public PVPDebugToolPlayerProxy(
        Player player, DevToolPlayerState state, DevToolPlayerEquipmentState equipment, DevToolPlayerShapeState shape)
    {
        ArgumentNullException.ThrowIfNull(player);
        _player = player;
        _state = state;
        _equipment = equipment;
        _shape = shape;
        // The profile must be set before a proxy is created, and both callers leave out players
        // that have none.
        _profile = player.Profile!;
        // A copy of the perks at this moment. Perks added to the profile later do not appear in
        // the label.
        _perks = [.. _profile.Perks];
        _hits = new HitLog(player.Health);
    }

    public void Draw(IDebugDrawer drawer)
    {
        ArgumentNullException.ThrowIfNull(drawer);
        if (_state.HasAnyShowFlags || _equipment.HasAnyShowFlags)
        {
            UpdateText();
            var position = _player.CurrentStateToView!.Position;
            drawer.DrawPolyWithText(
                Color.blue, Polygon.NewBox(BoxSize).Transform(position), _profile.NetId, _text.ToString(), position + TextOffset);
        }
        // Shapes are skipped while the player has no state to view, as they need its position and
        // direction.
        if (_shape.HasAnyShowFlags && _player.CurrentStateToView is { } state)
            DrawShapes(drawer, state.Position, state.Direction);
    }

    private void DrawShapes(IDebugDrawer drawer, Vector2 position, Vector2 direction)
    {
        if (_shape.ShowBodySize)
            drawer.DrawRect(Color.green, _player.BodyRect);
        // The client and server circles each need two flags, ShowRadius and their own. Drawn in
        // different colours, they show how far the two positions are apart.
        if (_shape is { ShowRadius: true, ShowClientPosition: true } && _player.ClientState is { } client)
            drawer.DrawCircle(Color.orange, client.Position, BoxSize);
        if (_shape is { ShowRadius: true, ShowServerPosition: true } && _player.ServerState is { } server)
            drawer.DrawCircle(Color.red, server.Position, BoxSize);
        if (_shape.ShowMoveDirection)
            drawer.DrawLine(Color.blue, position, position + direction * BoxSize);
        if (_shape.ShowAttackRadius || _shape.ShowAttackCone)
            DrawWeapon(drawer, position, direction);
        // The areas come last, so this return skips nothing else.
        if (!_shape.ShowAgrAreas)
            return;
        drawer.DrawRect(Color.red, _player.ActiveBorder);
        drawer.DrawRect(Color.black, _player.AggrBorder);
        drawer.DrawRect(Color.cyan, _player.EnemySpawnBorder);
        drawer.DrawCircle(Color.black, position, BaseDataFacade.Instance.CommonSettings.Aggr.PlayerAggressionRadius);
    }

    private void DrawWeapon(IDebugDrawer drawer, Vector2 position, Vector2 direction)
    {
        var weapon = _player.ClientWeaponsAdapter!.MainWeapon!;
        if (_shape.ShowAttackRadius)
            drawer.DrawCircle(Color.yellow, position, weapon.Range);
        // The circle uses Range, but the cone uses ShootDistance, and without a positive distance
        // there is nothing to draw.
        if (!_shape.ShowAttackCone || weapon.ShootDistance <= 0f)
            return;
        // The angle is split evenly around the direction: 60 gives edges at -30 and +30. At zero
        // only the centre line below is drawn.
        if (weapon.ShootAngel > 0f)
        {
            drawer.DrawLine(Color.yellow, position, position + direction.Rotate(-weapon.ShootAngel / 2f) * weapon.ShootDistance);
            drawer.DrawLine(Color.yellow, position, position + direction.Rotate(weapon.ShootAngel / 2f) * weapon.ShootDistance);
        }
        drawer.DrawLine(Color.yellow, position, position + direction * weapon.ShootDistance);
    }

    private void UpdateText()
    {
        _text.Clear();
        // Comes before the check of ShowHits, so hits are logged while any other label flag is on
        // and are already there when the list is switched on.
        _hits.Update(_player.Health);
        if (_state.ShowHealth)
            _text.Append($"\nhp:{_player.Health}/{_player.MaxHealth}");
        if (_state.ShowDamage)
        {
            // Shows the weapon's current damage beside the base value of its definition, so that
            // the effect of modifiers can be seen. A definition without the attribute shows the
            // type's default, 0 for a number.
            var weapon = _player.ClientWeaponsAdapter!.MainWeapon!;
            var def = BaseDataFacade.Instance.WeaponDefs[weapon.WeaponDefId];
            _text.Append($"\ndmg:{weapon.Damage}(base:{def.AttributeBaseValues.GetValueOrDefault(AttributeType.WeaponDamage)})");
        }
        if (_state.ShowSpeed)
        {
            var speed = _profile.CharacterDef.AttributeBaseValues.GetValueOrDefault(AttributeType.PlayerMovementSpeed);
            _text.Append($"\nspd:{_profile.MoveSpeed}(base:{speed})");
        }
        if (_state.ShowHits)
            _hits.AppendTo(_text);
        // The perk lines share one loop, and AppendPerk checks the single flags. A perk's id is
        // therefore printed if any perk flag is on.
        if (_state.HasAnyPerkFlags)
        {
            foreach (var perk in _perks)
                AppendPerk(perk);
        }
        if (_state.ShowOtherPerkDuration)
            AppendEffects();
        if (_equipment.ShowPlayerId)
            _text.Append($"\nplayerId:{_player.Profile?.NetId}");
    }

    private void AppendPerk(BasePerk perk)
    {
        var values = perk.PerkDef.AttributeBaseValues;
        _text.Append($"\nperk id:{perk.PerkDefId}:");
        if (_state.ShowPerkCooldown)
        {
            // The remaining ticks are limited to zero, so a finished cooldown never reads as
            // negative. The base value comes from the definition and the mod value from the perk
            // itself.
            _text.Append($"\n\tcd:{Math.Max(perk.CooldownTickTimer.Remained, 0) / TicksPerSecond}")
                .Append($"(base:{values.GetValueOrDefault(AttributeType.PerkCooldown) / TicksPerSecond}, mod:{perk.Cooldown / TicksPerSecond})s");
        }
        if (_state.ShowPerkRadius)
            _text.Append($"\n\tradius:{perk.Radius}(base:{values.GetValueOrDefault(AttributeType.PerkRadius)})");
        if (_state.ShowPerkDistance)
            _text.Append($"\n\tdistance:{perk.Distance}(base:{values.GetValueOrDefault(AttributeType.PerkDistance)})");
    }

    private void AppendEffects()
    {
        _text.Append("\nother perks:");
        foreach (var (type, effect) in _player.StatusEffectHolder!.StatusEffects)
        {
            // Divides the profile's factor out of the duration to get the base value, and the cast
            // cuts it to whole ticks before the conversion to seconds. With a duration of 45 and a
            // factor of 2, 22.5 becomes 22, so the line shows 4.5 and a base of 2.2.
            var original = (int)(effect.Duration / _profile.OthersPerkDuration) / TicksPerSecond;
            _text.Append($"\n\t effect {type}:{effect.Duration / TicksPerSecond}(base:{original})s");
        }
    }
}
