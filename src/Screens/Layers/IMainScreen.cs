namespace Core.Client.UI;

/// <summary>A screen where <see cref="IUIManager.ToMainView"/> stops, even if there are others below it.</summary>
public interface IMainScreen;
