namespace Game.Server.Fight.Pipes;

/// <summary>The pipes of one object, one for each partner in its reach.</summary>
/// <param name="open">Creates the pipe to a partner.</param>
/// <param name="partnerOf">Returns the partner of a pipe, or null if it has left the match.</param>
/// <param name="isInside">Whether a partner is in reach.</param>
/// <param name="onLeft">Called for each partner who is no longer in reach.</param>
public sealed class PipeSet<TPartner, TPipe>(
    IEntity owner, Func<TPartner, TPipe> open, Func<TPipe, TPartner?> partnerOf, Func<TPartner, bool> isInside, Action<TPartner>? onLeft = null)
    where TPartner : class, IEntity
    where TPipe : Entity
{
    private readonly List<TPipe> _pipes = [];

    public int Count => _pipes.Count;

    public List<TPipe>.Enumerator GetEnumerator() => _pipes.GetEnumerator();

    public bool Exists(Predicate<TPipe> condition) => _pipes.Exists(condition);

    public TPipe? Find(TPartner partner)
    {
        foreach (var pipe in _pipes)
        {
            if (partnerOf(pipe) == partner)
                return pipe;
        }
        return null;
    }

    /// <summary>Creates pipes to new partners in reach, and removes those to partners who have left it.</summary>
    public void Update()
    {
        for (var i = 0; i < _pipes.Count;)
        {
            var partner = partnerOf(_pipes[i]);
            if (partner is not null && isInside(partner))
            {
                i++;
                continue;
            }
            CloseAt(i);
            if (partner is not null)
                onLeft?.Invoke(partner);
        }
        foreach (var partner in owner.GetAll<TPartner>())
        {
            if (isInside(partner) && Find(partner) is null)
                _pipes.Add(open(partner));
        }
    }

    public void Close(TPartner partner)
    {
        if (Find(partner) is { } pipe)
            CloseAt(_pipes.IndexOf(pipe));
    }

    public void CloseAll()
    {
        foreach (var pipe in _pipes)
            pipe.DestroySelf();
        _pipes.Clear();
    }

    private void CloseAt(int index)
    {
        _pipes[index].DestroySelf();
        _pipes[index] = _pipes[^1];
        _pipes.RemoveAt(_pipes.Count - 1);
    }
}
