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
    private const float Unhurt = 0.99f;

    private static readonly Color NormalColor = new(0.94f, 0.33f, 0.42f);

    private readonly SceneObject _place;
    private readonly PlayerInformerHealthWidget _bar;

    public EnemyViewInformer(ViewLibrary views, Transform toy, EnemyViewDef.HealthBarDef settings, ITweenManager tweenManager)
    {
        _place = views.ShowInWorld("EnemyInformer", toy, SortingLayer.PvPUI);
        _place.Transform.LocalPosition = new Vector3(settings.Offset.ToVellum(), 0f);
        _place.Transform.LocalScale *= new Vector3(settings.Scale.ToVellum(), 1f);
        _bar = _place.GetComponentInChildren<PlayerInformerHealthWidget>()!;
        _bar.Initialize(tweenManager, NormalColor);
        _place.SetActive(false);
    }

    /// <summary>The share of health, from 0 to 1.</summary>
    public float FillAmount
    {
        set
        {
            _bar.FillAmount = value;
            _place.SetActive(value is > 0f and < Unhurt);
        }
    }

    public void Dispose() => _bar.Dispose();
}
