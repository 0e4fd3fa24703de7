using Core.Logging;
using Engine;
using Engine.Ui;
using Microsoft.Extensions.Logging;

namespace Client.Hud;

/// <summary>Knows what the screens of a match lie on, for views that are no screens.</summary>
public interface IViewBattleLayerInfo
{
    Transform? GetRootForLayer(BattleLayers layer);
}

public sealed class BattleLayersInstaller(Canvas canvas, ILogger log) : IViewBattleLayerInfo
{
    public Transform? GetRootForLayer(BattleLayers layer)
    {
        var root = canvas.Transform.Find(layer.ToString());
        if (root is null)
            log.Error($"Root for layer {layer} wasn't found");
        return root;
    }
}
