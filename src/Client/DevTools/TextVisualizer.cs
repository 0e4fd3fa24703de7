/*
 * Shows debug text at world positions close to the player, reusing pooled WorldText components. A
 * label is either active in _texts, keyed by its entity id, or inactive in _textsPool.
 * ProcessDebugText moves labels between the two by distance and notes each id it is given in
 * _allProxyIds; Clean then returns the labels whose ids weren't given since its previous call.
 * Visualizer calls Clean and updates PlayerPosition before each round of drawing.
 */
using Engine;
using Engine.Rendering;
using Game.Common.Base;

namespace Game.Client.DevTools;

/// <summary>The labels of the debug drawings. They are pooled, and each is identified by the id of its entity.</summary>
internal sealed class TextVisualizer : Component
{
    private const int TextVisualizerPoolSize = 10;
    private const float FontSize = 40f;
    private const float Scale = 0.06f;
    private const int SortingOrder = 100;

    /// <summary>
    /// Compared with a squared length, which saves a root: an offset of (3, 0) gives 9 and is
    /// shown, (3, 1) gives 10 and is hidden.
    /// </summary>
    private const float MaxVisibleDistanceSquared = 10f;

    private readonly Stack<WorldText> _textsPool = [];
    private readonly Dictionary<long, WorldText> _texts = [];
    private readonly HashSet<long> _allProxyIds = [];
    private readonly List<long> _missing = [];
    private int _textId;

    public Vector2 PlayerPosition { get; set; }

    public void ProcessDebugText(long id, Vector2 position, string text, Engine.Graphics.Color color)
    {
        _allProxyIds.Add(id);
        var isShown = _texts.TryGetValue(id, out var label);
        if ((position - PlayerPosition).sqrMagnitude >= MaxVisibleDistanceSquared)
        {
            if (isShown)
                ReturnTextToPool(id);
            return;
        }
        if (!isShown)
        {
            // The pool grows when it runs out, so its initial ten labels aren't a limit.
            if (_textsPool.Count == 0)
                AddNewToPool();
            label = _texts[id] = _textsPool.Pop();
            label.Color = color;
            label.SceneObject.SetActive(true);
        }
        label!.Text = text;
        label.Transform.Position = new System.Numerics.Vector3(position.x, position.y, 0f);
    }

    /// <summary>Removes the labels that weren't drawn in the last frame.</summary>
    public void Clean()
    {
        // Ids are collected first, so that _texts isn't changed while its keys are enumerated.
        _missing.Clear();
        foreach (var id in _texts.Keys)
        {
            if (!_allProxyIds.Contains(id))
                _missing.Add(id);
        }
        foreach (var id in _missing)
            ReturnTextToPool(id);
        _allProxyIds.Clear();
    }

    protected override void Start()
    {
        for (var i = 0; i < TextVisualizerPoolSize; i++)
            AddNewToPool();
    }

    /// <summary>
    /// The id must be in _texts; otherwise label is null and its first use throws.
    /// </summary>
    private void ReturnTextToPool(long id)
    {
        _texts.Remove(id, out var label);
        label!.SceneObject.SetActive(false);
        _textsPool.Push(label);
    }

    private void AddNewToPool()
    {
        var label = new SceneObject($"text_{++_textId}");
        label.Transform.SetParent(Transform, keepWorld: false);
        label.Transform.LocalScale = new System.Numerics.Vector3(Scale);
        var text = label.AddComponent<WorldText>();
        text.FontSize = FontSize;
        text.SortingLayerName = "Main";
        text.SortingOrder = SortingOrder;
        label.SetActive(false);
        _textsPool.Push(text);
    }
}
