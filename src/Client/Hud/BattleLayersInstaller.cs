/*
 * Maps each layer to the canvas child whose name equals the enum member. The constructor scans the
 * direct children once and logs duplicates and a wrong total; after that, lookups only read the
 * dictionary, and a layer without a root gives a logged error and null.
 */
using Core.Logging;
using Engine;
using Engine.Ui;
using Microsoft.Extensions.Logging;

namespace Client.Hud;

/// <summary>The layers of a match's screens, for views that aren't screens themselves.</summary>
public interface IViewBattleLayerInfo
{
    Transform? GetRootForLayer(BattleLayers layer);
}

public sealed class BattleLayersInstaller : IViewBattleLayerInfo
{
    private readonly Dictionary<BattleLayers, Transform> _layers = [];
    private readonly ILogger _log;

    public BattleLayersInstaller(Canvas canvas, ILogger log)
    {
        ArgumentNullException.ThrowIfNull(canvas);
        _log = log;
        var installed = 0;
        foreach (var root in canvas.Transform.Children)
        {
            // The match is case-sensitive, so a child named "main" is skipped without a message,
            // like children that have nothing to do with layers.
            if (!Enum.TryParse<BattleLayers>(root.SceneObject.Name, out var layer))
                continue;
            installed++;
            if (_layers.ContainsKey(layer))
                log.Error("There were installed two equal battle layer in view installer");
            // Of two children with the same name, the later one wins.
            _layers[layer] = root;
        }
        if (installed != Enum.GetValues<BattleLayers>().Count(static layer => layer != BattleLayers.None))
            log.Error("Installed battle layers count not equal to number of all battle layers types");
    }

    public Transform? GetRootForLayer(BattleLayers layer)
    {
        if (_layers.TryGetValue(layer, out var root))
            return root;
        _log.Error($"Root for layer {layer} wasn't found");
        return null;
    }
}
