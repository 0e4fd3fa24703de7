namespace Core.Client.Vellum;

/// <summary>The base of components of the interface.</summary>
public abstract class UITankoBase : TankoBase;
