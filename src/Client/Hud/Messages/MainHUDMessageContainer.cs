/*
 * Queues message events and shows them through a collection that holds at most one model. Show
 * sorts an event into the waiting list and restarts the ShowAll coroutine, which empties the
 * collection, takes the first event and waits before the next round. The view model only mirrors
 * the collection.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Hud.Messages;

/// <summary>Shows one message at a time. A new message replaces the current one.</summary>
public sealed class MainHUDMessageContainerModel(ModelCollection<MainHUDMessageModel> messages, ICoroutineManager coroutineManager, ILogger log)
    : ModelBase<MainHUDMessageContainerModel>(log)
{
    private const float MessageSeconds = 3.5f;

    /// <summary>
    /// Marks this container's coroutine, so that Show and OnDispose can stop it without touching
    /// others.
    /// </summary>
    private readonly ulong _waitCoroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Sorted by ascending Priority, and by arrival among equals. ShowAll relies on this when it
    /// takes index 0.
    /// </summary>
    private readonly List<GameEventMainHUDMessage> _messagesRaw = [];

    public ModelCollection<MainHUDMessageModel> Messages { get; } = messages;

    /// <summary>Ends messages about status effects, which don't matter any more when the player has died.</summary>
    public void EndStates()
    {
        // The |= keeps a message over once it has been marked.
        foreach (var message in Messages)
            message.IsOver |= message.Message is { IsAboutState: true };
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        CompositeDisposable.Subscribe<GameEventMainHUDMessage>(Show, GameEventQueue.Immediately);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // Stops the loop before the collection is emptied, so that it can't add another message
        // afterwards.
        coroutineManager.KillCoroutines(_waitCoroutineTag);
        Messages.Clear();
    }

    private void Show(GameEventMainHUDMessage message)
    {
        // Finds the first event with a strictly higher number, so equals stay in order: a new 10
        // in 10, 100 goes between them, and with no higher number it goes last.
        var index = _messagesRaw.FindIndex(pending => pending.Priority > message.Priority);
        _messagesRaw.Insert(index < 0 ? _messagesRaw.Count : index, message);
        // The old loop has to stop first, or two loops would clear and fill the same collection.
        coroutineManager.KillCoroutines(_waitCoroutineTag);
        coroutineManager.RunCoroutine(ShowAll(), _waitCoroutineTag);
    }

    private IEnumerator<YieldData> ShowAll()
    {
        while (true)
        {
            // Clearing before the check also removes the last message once its time is up.
            Messages.Clear();
            if (_messagesRaw.Count == 0)
                yield break;
            var next = _messagesRaw[0];
            _messagesRaw.RemoveAt(0);
            Messages.AddNew(next, static (message, model) =>
            {
                model.Initialize();
                model.InitializeFromEvent(message);
            });
            yield return MessageSeconds;
        }
    }
}

public sealed class MainHUDMessageContainerViewModel(
    ViewModelCollection<MainHUDMessageViewModel, MainHUDMessageModel> messages, MainHUDMessageContainerModel model, ILogger log)
    : ViewModelBase<MainHUDMessageContainerModel, MainHUDMessageContainerViewModel>(model, log)
{
    public ViewModelCollection<MainHUDMessageViewModel, MainHUDMessageModel> Messages { get; } = messages;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Messages.Bind(Model.Messages);
    }

    protected override void OnDispose()
    {
        Messages.Unbind();
        base.OnDispose();
    }
}
