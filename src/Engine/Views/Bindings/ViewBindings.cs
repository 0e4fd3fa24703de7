/*
 * Keeps one object in step with a source. Connect turns each rule into either a listener on a UI
 * event (Listen) or a Binding from source to target (Follow), and then shows all bindings once.
 * After that, PropertyChanged of the source drives OnSourceChanged, which shows the bindings of
 * the changed member again. Disconnect works from _listeners and _bindings, so whatever Connect
 * attaches must be recorded there.
 */
using System.ComponentModel;
using System.Reflection;
using Engine.Properties;
using Engine.Ui;

namespace Engine.Views;

/// <summary>The bindings of one object in a view.</summary>
internal sealed class ViewBindings : Component
{
    private static readonly Property ActiveProperty = MemberTable.Of(typeof(Switch)).FindProperty(nameof(Switch.IsActive))!;

    private readonly List<Binding> _bindings = [];
    private readonly List<(UiEvent Event, Action Listener)> _listeners = [];
    /// <summary>
    /// Null while nothing is connected.
    /// </summary>
    private object? _source;

    [Authored]
    internal List<BindingRule> Rules { get; } = [];

    /// <summary>Whether a binding determines if the object is active.</summary>
    public bool DecidesActivity => Rules.Exists(static rule => rule.Target is null);

    public void Connect(object source)
    {
        // Compares references: another instance is connected anew even if it equals the old one.
        if (_source == source)
            return;
        Disconnect();
        _source = source;
        foreach (var rule in Rules)
        {
            if (rule.Link == ViewLink.Calls)
                Listen(source, rule);
            else
                Follow(source, rule);
        }
        // With nothing but event rules there is no value to refresh, so no subscription is needed.
        if (source is INotifyPropertyChanged notifier && _bindings.Count > 0)
            notifier.PropertyChanged += OnSourceChanged;
        // By index: showing a value may change the bindings.
        for (var i = 0; i < _bindings.Count; i++)
            _bindings[i].Show();
    }

    public void Disconnect()
    {
        if (_source is INotifyPropertyChanged notifier)
            notifier.PropertyChanged -= OnSourceChanged;
        foreach (var (control, listener) in _listeners)
            control.RemoveListener(listener);
        _listeners.Clear();
        // Also ends a loop over the bindings that is still running in Connect or OnSourceChanged,
        // because both read Count in each round.
        _bindings.Clear();
        _source = null;
    }

    protected internal override void OnDestroy() => Disconnect();

    private void Follow(object source, BindingRule rule)
    {
        // A rule without a target is about the object itself, so its active state is wrapped to
        // look like a property.
        object target = rule.Target is null ? new Switch(SceneObject) : rule.Target;
        var to = rule.Target is null ? ActiveProperty : MemberTable.Of(rule.Target.GetType()).FindProperty(rule.Key);
        var from = MemberTable.Of(source.GetType()).FindProperty(rule.Member);
        if (from is null || to is null || BindingConverters.Find(from.Type, to.Type, rule.Adapter, rule.Option) is not { } convert)
        {
            // Logged, not thrown, so that the other rules are still connected.
            EngineLog.Error(typeof(ViewBindings), $"{this} can't bind {rule.Key} to {rule.Member} of {source.GetType().Name}.");
            return;
        }
        _bindings.Add(Binding.Create(source, from, target, to, convert));
        if (rule.Link != ViewLink.Shares)
            return;

        // The way back is the same kind of binding with its ends swapped and without adapter or
        // option. The lookups here expect a change event and a converter, which ViewBuilder.Check
        // demands for shared bindings.
        var back = Binding.Create(target, to, source, from, BindingConverters.Find(to.Type, from.Type)!);
        var eventName = rule.Target!.GetType().GetProperty(rule.Key)!.GetCustomAttribute<ChangeEventAttribute>()!.EventName;
        Add((UiEvent)MemberTable.Of(rule.Target.GetType()).FindProperty(eventName)!.GetValue(rule.Target)!, back.Show);
    }

    private void Listen(object source, BindingRule rule)
    {
        var receiver = rule.Receiver is null ? source : ViewTypes.FindReceiver(rule.Receiver, rule.Member);
        var method = receiver is null ? null : MemberTable.Of(receiver.GetType()).FindMethod(rule.Member);
        // A missing receiver ends here too, because the method is null then.
        if (method is null || MemberTable.Of(rule.Target!.GetType()).FindProperty(rule.Key)?.GetValue(rule.Target) is not UiEvent control)
            EngineLog.Error(typeof(ViewBindings), $"{this} can't bind the event {rule.Key} to the method {rule.Member} of {receiver?.GetType().Name}.");
        else
            Add(control, new Call(receiver!, method).Invoke);
    }

    private void Add(UiEvent control, Action listener)
    {
        control.AddListener(listener);
        _listeners.Add((control, listener));
    }

    private void OnSourceChanged(object? sender, PropertyChangedEventArgs change)
    {
        // By index, because showing a value may change the list, as in Connect.
        for (var i = 0; i < _bindings.Count; i++)
        {
            if (_bindings[i].Member == change.PropertyName)
                _bindings[i].Show();
        }
    }

    /// <summary>Creates the delegate for a method on its first call: that is expensive, and most buttons are never clicked.</summary>
    private sealed class Call(object receiver, MethodInfo method)
    {
        private Action? _call;

        public void Invoke()
        {
            // An Action can only be created directly for a void method. Others are called by
            // reflection, and their result is dropped.
            _call ??= method.ReturnType == typeof(void) ? method.CreateDelegate<Action>(receiver) : () => method.Invoke(receiver, null);
            _call();
        }
    }

    /// <summary>Makes the active state of an object available as a property for bindings.</summary>
    private sealed class Switch(SceneObject target)
    {
        public bool IsActive
        {
            get => target.IsActiveSelf;
            set => target.SetActive(value);
        }

        public override string ToString() => target.ToString();
    }
}
