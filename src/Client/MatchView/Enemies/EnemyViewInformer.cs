/*
 * Hangs a health bar from the view library on an enemy's transform, and turns it on or off with
 * each health value that it is given.
 */
using System.Numerics;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Engine.Views;
using Game.Common.Definitions.Models.Level;
using Screens.Widgets.Tweens;

namespace KrobleView.MatchView;

/// <summary>The health bar of an enemy, visible from the first hit until its death.</summary>
internal sealed class EnemyViewInformer : IDisposable
{
    private const float MinFullHealth = 0.99f;

    private static readonly Color NormalColor = new(0.94f, 0.33f, 0.42f);

    private readonly SceneObject _root;
    private readonly PlayerInformerHealthWidget _bar;

    public EnemyViewInformer(ViewLibrary views, Transform toy, EnemyViewDef.HealthBarDef settings, ITweenManager tweenManager)
    {
        _root = views.ShowInWorld("EnemyInformer", toy, SortingLayer.PvPUI);
        _root.Transform.LocalPosition = new Vector3(settings.Offset.ToVellum(), 0f);
        _root.Transform.LocalScale *= new Vector3(settings.Scale.ToVellum(), 1f);
        _bar = _root.GetComponentInChildren<PlayerInformerHealthWidget>()!;
        _bar.Initialize(tweenManager, NormalColor);
        _root.SetActive(false);
    }

    /// <summary>The share of health, from 0 to 1.</summary>
    public float FillAmount
    {
        set
        {
            _bar.FillAmount = value;
            // The limits are exclusive: 0.5 shows the bar, while 0, 0.99 and 1 hide it. An enemy
            // that heals back to 0.99 therefore loses its bar again. The bar gets its value first,
            // so it isn't shown with an old one.
            _root.SetActive(value is > 0f and < MinFullHealth);
        }
    }

    public void Dispose() => _bar.Dispose();
}
