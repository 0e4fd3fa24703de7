/*
 * Files each body under the square cells that its bounds touch, so that a query reads only the
 * cells under its own box. Add and Remove keep the cells and the full list in step, and Collect
 * reads one or the other. The result is a rough selection that can include bodies outside the box.
 */
namespace Game.Common.Fight.PhysicSystem;

/// <summary>A grid that finds the static bodies near a path without testing all of them.</summary>
internal sealed class StaticBodyGrid
{
    // About as far as the fastest bullets fly in one step, so that most queries touch one to four cells.
    private const float CellSize = 2f;

    private readonly Dictionary<(int X, int Y), List<PelmarPhysicBodyAdapter>> _cells = [];
    private readonly List<PelmarPhysicBodyAdapter> _all = [];
    private int _visit;

    public void Add(PelmarPhysicBodyAdapter body)
    {
        _all.Add(body);
        var (from, to) = Cells(body.Position + body.Shape.Min, body.Position + body.Shape.Max);
        for (var x = from.X; x <= to.X; x++)
        {
            for (var y = from.Y; y <= to.Y; y++)
            {
                if (!_cells.TryGetValue((x, y), out var cell))
                    _cells.Add((x, y), cell = []);
                cell.Add(body);
            }
        }
    }

    public void Remove(PelmarPhysicBodyAdapter body)
    {
        if (!_all.Remove(body))
            return;
        // Searches all cells instead of working them out from the bounds, so removal doesn't
        // depend on the body's current position.
        foreach (var cell in _cells.Values)
            cell.Remove(body);
    }

    public void Collect(Vector2 min, Vector2 max, List<PelmarPhysicBodyAdapter> bodies)
    {
        var (from, to) = Cells(min, max);
        // With 30 bodies, a box of 10 by 10 cells returns the whole list, as 100 lookups would
        // cost more. The long arithmetic keeps huge boxes from overflowing.
        if (((long)to.X - from.X + 1) * ((long)to.Y - from.Y + 1) > _all.Count)
        {
            bodies.AddRange(_all);
            return;
        }

        _visit++;
        for (var x = from.X; x <= to.X; x++)
        {
            for (var y = from.Y; y <= to.Y; y++)
            {
                if (!_cells.TryGetValue((x, y), out var cell))
                    continue;
                foreach (var body in cell)
                {
                    // A body that spans several cells carries this query's number after its first
                    // hit, so it is added once.
                    if (body.Visit == _visit)
                        continue;
                    body.Visit = _visit;
                    bodies.Add(body);
                }
            }
        }
    }

    /// <summary>
    /// Rounds down so that negative coordinates get their own cells: -0.5 falls in cell -1, 0.5 in
    /// cell 0.
    /// </summary>
    private static ((int X, int Y) From, (int X, int Y) To) Cells(Vector2 min, Vector2 max) =>
        ((Mathf.FloorToInt(min.x / CellSize), Mathf.FloorToInt(min.y / CellSize)),
            (Mathf.FloorToInt(max.x / CellSize), Mathf.FloorToInt(max.y / CellSize)));
}
