using System.Collections;
using System.Collections.Specialized;

namespace Engine.Views;

/// <summary>Shows a list: creates a copy of a template for each item, in the order of the list.</summary>
public sealed class ItemsView : Component
{
    private readonly List<SceneObject> _children = [];
    private IEnumerable? _items;
    private bool _isShowingAll;
    private bool _isStale;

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

    /// <summary>The number of children that show items. They come before all other children.</summary>
    internal int Count => _children.Count;

    protected internal override void OnDestroy() => Items = null;

    private void OnItemsChanged(object? sender, NotifyCollectionChangedEventArgs change)
    {
        if (_isShowingAll)
        {
            _isStale = true;
            return;
        }
        try
        {
            Follow(change);
        }
        catch (Exception error)
        {
            // Logged instead of thrown: the code that changes the list isn't responsible for the view.
            EngineLog.Error(typeof(ItemsView), $"{this} can't show a change of its list", error);
        }
    }

    private void Follow(NotifyCollectionChangedEventArgs change)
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

    /// <summary>Shows all items again. Existing children are reused.</summary>
    private void ShowAll()
    {
        _isStale = _isShowingAll;
        if (_isShowingAll)
            return;
        _isShowingAll = true;
        try
        {
            // Showing an item may change the list. The limit prevents an endless loop.
            for (var round = 0; round == 0 || (_isStale && round < 10); round++)
            {
                _isStale = false;
                object?[] items = [.. _items ?? Array.Empty<object>()];
                while (_children.Count > items.Length)
                    RemoveAt(_children.Count - 1);
                for (var i = 0; i < items.Length && !_isStale; i++)
                {
                    if (i < _children.Count)
                        Show(i, items[i]);
                    else
                        Insert(i, items[i]);
                }
            }
        }
        finally
        {
            _isShowingAll = false;
        }
    }

    private void Insert(int index, object? item)
    {
        if (Template is null)
            return;
        var child = Template.Instantiate(Transform);
        child.Transform.SiblingIndex = index;
        _children.Insert(index, child);
        Show(index, item);
        // Skipped if a binding determines whether the item is visible.
        if (child.GetComponent<ViewBindings>() is not { DecidesActivity: true })
            child.SetActive(true);
    }

    private void Show(int index, object? item)
    {
        var child = _children[index];
        Binder.Disconnect(child);
        if (item is not null)
            Binder.Connect(child, item);
    }

    private void RemoveAt(int index)
    {
        var child = _children[index];
        _children.RemoveAt(index);
        // Parts that were never active don't get OnDestroy.
        Binder.Disconnect(child);
        // Not at the end of the frame, because the indexes of children and items must always match.
        child.DestroyNow();
    }
}
