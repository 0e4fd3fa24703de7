namespace Engine.Tests.Scenes;

/// <summary>Logs the calls of its hooks, and can run code in them.</summary>
internal sealed class Probe : Component
{
    private readonly string _name = Next.Name;
    private readonly List<string> _log = Next.Log;
    private readonly (string Hook, Action<Probe> Script)[] _scripts = Next.Scripts;

    /// <summary>The values for the next probe. They can't be set afterwards, because its first hooks are called while it is being added.</summary>
    public static (string Name, List<string> Log, (string Hook, Action<Probe> Script)[] Scripts) Next { get; set; } = ("", [], []);

    protected internal override void Awake() => Note("Awake");

    protected internal override void OnEnable() => Note("Enable");

    protected internal override void Start() => Note("Start");

    protected internal override void Update() => Note("Update");

    protected internal override void LateUpdate() => Note("Late");

    protected internal override void OnDisable() => Note("Disable");

    protected internal override void OnDestroy() => Note("Destroy");

    private void Note(string hook)
    {
        _log.Add($"{_name}.{hook}");
        foreach (var (when, script) in _scripts)
        {
            if (when == hook)
                script(this);
        }
    }
}
