using System.Collections;
using System.Collections.Specialized;

namespace Engine.Views;

/// <summary>Has a child for every item of a list, in its order, each a copy of the template that shows its item.</summary>
public sealed class ItemsView : Component
{
    private readonly List<SceneObject> _children = [];
    private IEnumerable? _items;

    public SceneObject? Template { get; set; }

    [Authored(false)]
    public IEnumerable? Items
    {
        get => _items;
        set
        {
            if (_items == value)
                return;
            if (_items is INotifyCollectionChanged before)
                before.CollectionChanged -= OnItemsChanged;
            _items = value;
            if (_items is INotifyCollectionChanged after)
                after.CollectionChanged += OnItemsChanged;
            ShowAll();
        }
    }

    protected internal override void OnDestroy() => Items = null;

    private void OnItemsChanged(object? sender, NotifyCollectionChangedEventArgs change)
    {
        switch (change.Action)
        {
            case NotifyCollectionChangedAction.Add:
                for (var i = 0; i < change.NewItems!.Count; i++)
                    Insert(change.NewStartingIndex + i, change.NewItems[i]);
                break;
            case NotifyCollectionChangedAction.Remove:
                for (var i = change.OldItems!.Count - 1; i >= 0; i--)
                    RemoveAt(change.OldStartingIndex + i);
                break;
            case NotifyCollectionChangedAction.Replace:
                for (var i = 0; i < change.NewItems!.Count; i++)
                    Show(change.NewStartingIndex + i, change.NewItems[i]);
                break;
            case NotifyCollectionChangedAction.Move:
                var moved = _children[change.OldStartingIndex];
                _children.RemoveAt(change.OldStartingIndex);
                _children.Insert(change.NewStartingIndex, moved);
                moved.Transform.SiblingIndex = change.NewStartingIndex;
                break;
            default:
                ShowAll();
                break;
        }
    }

    /// <summary>Children that are there already get the new items.</summary>
    private void ShowAll()
    {
        var count = 0;
        foreach (var item in _items ?? Array.Empty<object>())
        {
            if (count < _children.Count)
                Show(count, item);
            else
                Insert(count, item);
            count++;
        }
        while (_children.Count > count)
            RemoveAt(_children.Count - 1);
    }

    private void Insert(int index, object? item)
    {
        if (Template is null)
            return;
        var child = Template.Instantiate(Transform);
        child.Transform.SiblingIndex = index;
        _children.Insert(index, child);
        Show(index, item);
        // Unless its item decides.
        if (child.GetComponent<ViewBindings>() is not { DecidesActivity: true })
            child.SetActive(true);
    }

    private void Show(int index, object? item)
    {
        Binder.Disconnect(_children[index]);
        if (item is not null)
            Binder.Connect(_children[index], item);
    }

    private void RemoveAt(int index)
    {
        var child = _children[index];
        _children.RemoveAt(index);
        // At once, so that child and item have the same number at any time.
        child.DestroyNow();
    }
}
