/*
 * Adds up the progress of all parts, each scaled by its share of the total weight, and reports the
 * sum when it changes. Each part knows its parent, so SetProgress triggers the recalculation.
 */
namespace Screens.Resources;

/// <summary>The common progress of several loads, weighted by their size.</summary>
public sealed class MergedProgress(Action<float>? onProgressChanged)
{
    private readonly List<Part> _parts = [];
    private float _totalWeight;

    public float Progress { get; private set; }

    public Part AddPart(float weight)
    {
        var part = new Part(this, _parts.Count, weight);
        _parts.Add(part);
        _totalWeight += weight;
        // A new part enlarges the total, so the common value can fall: a part of weight 30 at 1
        // gives 1, and adding one of weight 10 gives 0.75.
        Recompute();
        return part;
    }

    private void Recompute()
    {
        var progress = 0f;
        // Without any weight the parts share equally, so four of them count 0.25 each.
        foreach (var part in _parts)
            progress += part.Progress * (_totalWeight > 0f ? part.Weight / _totalWeight : 1f / _parts.Count);
        if (progress == Progress)
            return;
        Progress = progress;
        onProgressChanged?.Invoke(progress);
    }

    public sealed class Part(MergedProgress parent, int id, float weight)
    {
        public int Id { get; } = id;

        public float Weight { get; } = weight;

        public float Progress { get; private set; }

        public void SetProgress(float progress)
        {
            Progress = progress;
            parent.Recompute();
        }
    }
}
