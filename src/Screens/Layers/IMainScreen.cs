namespace Core.Client.UI;

/// <summary>A screen that others lead back to though it isn't the lowest one: <see cref="IUIManager.ToMainView"/> stops there.</summary>
public interface IMainScreen;
