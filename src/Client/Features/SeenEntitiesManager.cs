using Core.Rx;
using Core.Rx.IoC;

namespace Client.Features;

/// <summary>The kinds of things that can be marked as new.</summary>
public enum Category
{
    All = 0,
    DailyQuest = 1,
    SeasonQuest = 2,
    Task = 3,
    CustomizationItem = 4,
    GameMode = 5,
    Character = 6,
    Championship = 7,
}

public static class CategoryExtensions
{
    public static bool IsQuest(this Category category) => category is Category.All or Category.DailyQuest or Category.SeasonQuest or Category.Task;
}

/// <summary>Tells whether the player has seen something.</summary>
public interface ISeenEntityInfo : IReactiveObject<ISeenEntityInfo>
{
    Category Category { get; }

    int Id { get; }

    bool WasSeen { get; }
}

/// <summary>Stores on this machine what the player has seen. Everything else counts as new.</summary>
public interface ISeenEntitiesManager : IDisposable
{
    /// <summary>Emits the category that has changed. The observable is replaced by <see cref="Initialize"/>.</summary>
    IObservable<Category> OnSeenInfoChanged { get; }

    void Initialize();

    bool WasSeen(Category category, int id);

    /// <summary>Returns an object that can be observed.</summary>
    ISeenEntityInfo GetSeenEntityInfo(Category category, int id);

    void MarkAsSeen(Category category, int id);

    /// <summary>Marks everything in a category as new.</summary>
    void Reset(Category category);

    /// <summary>Removes a category. Objects that were returned for it are no longer updated.</summary>
    void Delete(Category category);
}

public sealed partial class SeenEntityInfo(Category category, int id) : ReactiveObject<ISeenEntityInfo>, ISeenEntityInfo
{
    public Category Category => category;

    public int Id => id;

    [Observable] public partial bool WasSeen { get; private set; }

    public void Set(bool wasSeen) => WasSeen = wasSeen;
}

/// <inheritdoc cref="ISeenEntitiesManager"/>
public sealed class SeenEntitiesManager(ISeenEntitiesIO storage) : ISeenEntitiesManager
{
    private OrderedDictionary<Category, OrderedDictionary<int, SeenEntityInfo>> _infos = [];
    private ISubject<Category> _changes = RxExtensions.CreateSubject<Category>();

    public IObservable<Category> OnSeenInfoChanged => _changes;

    public void Initialize()
    {
        _changes = RxExtensions.CreateSubject<Category>();
        _infos = storage.ReadAllSeenInfo();
    }

    public bool WasSeen(Category category, int id) => _infos.TryGetValue(category, out var infos) && infos.TryGetValue(id, out var info) && info.WasSeen;

    public ISeenEntityInfo GetSeenEntityInfo(Category category, int id) => GetInfo(category, id);

    public void MarkAsSeen(Category category, int id)
    {
        var info = GetInfo(category, id);
        if (info.WasSeen)
            return;
        info.Set(true);
        Publish(category);
    }

    public void Reset(Category category)
    {
        foreach (var info in _infos.TryGetValue(category, out var infos) ? infos.Values.ToArray() : [])
            info.Set(false);
        Publish(category);
    }

    public void Delete(Category category)
    {
        _infos[category] = [];
        Publish(category);
    }

    public void Dispose()
    {
        _changes.Dispose();
        storage.WriteAllSeenInfo(_infos);
        _infos = [];
    }

    private SeenEntityInfo GetInfo(Category category, int id)
    {
        if (!_infos.TryGetValue(category, out var infos))
            _infos[category] = infos = [];
        return infos.TryGetValue(id, out var info) ? info : infos[id] = new SeenEntityInfo(category, id);
    }

    private void Publish(Category category)
    {
        storage.WriteAllSeenInfo(_infos);
        _changes.OnNext(category);
    }
}
