using System.Collections.ObjectModel;

namespace Core.Client.UI;

/// <summary>Models that a screen shows as a list. Clearing it disposes them; removing a single one doesn't.</summary>
public class ModelCollection<TModel>(IModelFactory<TModel> factory) : ObservableCollection<TModel>
    where TModel : class, IModel
{
    public TModel AddNew() => AddNew<object?>(null, null);

    /// <param name="data">What the model is to show.</param>
    /// <param name="initializer">Sets the model up before anybody hears of it.</param>
    public TModel AddNew<TData>(TData data, Action<TData, TModel>? initializer)
    {
        var model = factory.Create();
        initializer?.Invoke(data, model);
        Add(model);
        return model;
    }

    public void AddRange<TData>(IEnumerable<TData> collection, Action<TData, TModel>? initializer)
    {
        foreach (var data in collection)
            AddNew(data, initializer);
    }

    protected override void ClearItems()
    {
        // A query would have a dozen classes made for each kind of model, while the screen opens that shows them first.
        var initialized = new List<TModel>(Count);
        foreach (var model in this)
        {
            if (model.IsInitialized)
                initialized.Add(model);
        }
        base.ClearItems();
        foreach (var model in initialized)
            model.Dispose();
    }
}
