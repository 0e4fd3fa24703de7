using System.Collections.ObjectModel;

namespace Core.Client.UI;

/// <summary>A list of models on a screen. Clearing it disposes the models; removing a single one doesn't.</summary>
public class ModelCollection<TModel>(IModelFactory<TModel> factory) : ObservableCollection<TModel>
    where TModel : class, IModel
{
    public TModel AddNew() => AddNew<object?>(null, null);

    /// <param name="data">The data for the initializer.</param>
    /// <param name="initializer">Sets up the model before it is added.</param>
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
        // No LINQ: the runtime would have to create a dozen generic types for each type of model, while its first screen opens.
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
