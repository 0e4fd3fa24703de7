/*
 * Turns a message event into observable state and animates it. MainHUDMessageModel copies the
 * event into sub-models, one for each part with content, and MainHUDMessageViewModel binds a
 * sub-view-model to each of them and plays a single run of fading, scaling and turning. The
 * sub-view-models localize labels and load sprites, so the models hold only keys and names.
 * Initialize has to come before InitializeFromEvent, as in MainHUDMessageContainerModel. The
 * animation doesn't remove the message: the container does that on its own timer.
 */
using System.Numerics;
using Client.Profile.Badges;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Engine.Graphics;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Resources;
using Screens.Widgets.Tweens;

namespace Client.Hud.Messages;

public sealed partial class MainHUDMessageModel(ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<MainHUDMessageModel>(subModelFactory, log)
{
    [Observable] public partial MainHUDMessageEventType MessageType { get; private set; }

    [Observable] public partial MainHUDMessageContentSubModel? Title { get; private set; }

    [Observable] public partial MainHUDMessageContentSubModel? Body { get; private set; }

    [Observable] public partial MainHUDMessageContentSubModel? Avatar { get; private set; }

    [Observable] public partial MainHUDMessageContentSubModel? Right { get; private set; }

    [Observable] public partial MainHUDMessageContentSubModel? Left { get; private set; }

    [Observable] public partial MainHUDMessageImageOffsetSubModel? LeftWithOffset { get; private set; }

    [Observable] public partial bool IsLeaderMessage { get; private set; }

    [Observable] public partial UserBadgesSubModel? UserBadges { get; private set; }

    /// <summary>Whether the message isn't true any more.</summary>
    [Observable] public partial bool IsOver { get; set; }

    /// <summary>
    /// The event itself is kept so that the container's EndStates can ask whether it is about a
    /// status effect. It is null until InitializeFromEvent has run.
    /// </summary>
    public GameEventMainHUDMessage? Message { get; private set; }

    /// <summary>
    /// Can be called again with another event: Fill reuses the sub-models that exist, creates those
    /// that are missing and drops those without content.
    /// </summary>
    public void InitializeFromEvent(GameEventMainHUDMessage message)
    {
        ArgumentNullException.ThrowIfNull(message);
        Message = message;
        IsLeaderMessage = message.IsLeaderMessage;
        MessageType = message.MessageType;
        // The current sub-model goes in and the result is assigned back, which is what clears the
        // property after a disposal. The lambdas are static, so they capture nothing and get what
        // they need as arguments.
        Title = Fill(Title, message.Title, static (subModel, content) => subModel.InitializeFromMessageContent(content));
        Body = Fill(Body, message.Body, static (subModel, content) => subModel.InitializeFromMessageContent(content));
        Avatar = Fill(Avatar, message.Avatar, static (subModel, content) => subModel.InitializeFromMessageContent(content));
        Right = Fill(Right, message.Right, static (subModel, content) => subModel.InitializeFromMessageContent(content));
        Left = Fill(Left, message.Left, static (subModel, content) => subModel.InitializeFromMessageContent(content));
        LeftWithOffset = Fill(LeftWithOffset, message.LeftWithOffset, static (subModel, content) => subModel.InitializeFromMessageContent(content));
        UserBadges = Fill(UserBadges, message.UserBadges, static (subModel, content) => subModel.UpdateUserBadgesInfo(content));
    }

    /// <summary>Fills a part of the message. Parts without content are disposed.</summary>
    private TSubModel? Fill<TSubModel, TContent>(TSubModel? subModel, TContent? content, Action<TSubModel, TContent> fill)
        where TSubModel : class, ISubModel
        where TContent : class
    {
        if (content is null)
        {
            // Returning null after disposal matters, because otherwise the next call would fill a
            // sub-model that is already disposed.
            subModel?.Dispose();
            return null;
        }
        // Only a new sub-model is added to CompositeDisposable, which ties its life to this model.
        // Adding it on reuse would register it twice.
        subModel ??= CreateSubModel<TSubModel>().AddTo(CompositeDisposable);
        fill(subModel, content);
        return subModel;
    }
}

public sealed partial class MainHUDMessageContentSubModel(ILogger log) : SubModelBase<MainHUDMessageContentSubModel>(log)
{
    [Observable] public partial string Label { get; private set; } = "";

    [Observable] public partial bool IsName { get; private set; }

    [Observable] public partial SpriteInfo? Icon { get; private set; }

    /// <summary>
    /// IsName is assigned before Label, because the view model decides by IsName whether to
    /// localize. Whoever reacts to the new Label then already reads the matching flag.
    /// </summary>
    public void InitializeFromMessageContent(MainHUDMessageEventContent content)
    {
        ArgumentNullException.ThrowIfNull(content);
        (IsName, Label) = (content.IsName, content.Label);
        Icon = content.Icon;
    }
}

public sealed partial class MainHUDMessageImageOffsetSubModel(ILogger log) : SubModelBase<MainHUDMessageImageOffsetSubModel>(log)
{
    [Observable] public partial SpriteInfoWithOffset? Icon { get; private set; }

    public void InitializeFromMessageContent(SpriteInfoWithOffset spriteInfoWithOffset) => Icon = spriteInfoWithOffset;
}

/// <summary>Plays the animation of a message: it flies in, stays, and disappears.</summary>
public sealed partial class MainHUDMessageViewModel(
    ITweenManager tweenManager, MainHUDMessageModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ViewModelWithSubViewModelBase<MainHUDMessageModel, MainHUDMessageViewModel>(model, subViewModelFactory, log)
{
    /// <summary>
    /// 15 degrees in radians, about 0.262, as CreateFromAxisAngle expects.
    /// </summary>
    private const float Tilt = 15f * MathF.PI / 180f;

    /// <summary>
    /// Kept so that OnDispose can stop a run that hasn't finished. Its callbacks write to this view
    /// model.
    /// </summary>
    private ITweenChain? _animation;

    [Observable] public partial MainHUDMessageContentSubViewModel? Title { get; private set; }

    [Observable] public partial MainHUDMessageContentSubViewModel? Body { get; private set; }

    [Observable] public partial MainHUDMessageContentSubViewModel? Avatar { get; private set; }

    [Observable] public partial MainHUDMessageContentSubViewModel? Left { get; private set; }

    [Observable] public partial MainHUDMessageContentSubViewModel? Right { get; private set; }

    [Observable] public partial MainHUDMessageImageOffsetSubViewModel? LeftWithOffset { get; private set; }

    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; private set; }

    /// <summary>
    /// Purple gives "PurpleBackground". The string has to match the id of a group of backgrounds in
    /// the view.
    /// </summary>
    public string BackgroundsGroupId => $"{Model.MessageType}Background";

    public bool IsLeaderMessage => Model.IsLeaderMessage;

    public bool IsOver => Model.IsOver;

    [Observable] public partial float MessageAlpha { get; private set; }

    [Observable] public partial Vector3 MessageScale { get; private set; }

    [Observable] public partial Quaternion MessageRotation { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Each pair has to name the same part on both sides. A new part of the message needs a
        // line here besides its two properties and its Fill call in the model.
        BindSubViewModel(model => model.Title, viewModel => viewModel.Title);
        BindSubViewModel(model => model.Body, viewModel => viewModel.Body);
        BindSubViewModel(model => model.Avatar, viewModel => viewModel.Avatar);
        BindSubViewModel(model => model.Left, viewModel => viewModel.Left);
        BindSubViewModel(model => model.LeftWithOffset, viewModel => viewModel.LeftWithOffset);
        BindSubViewModel(model => model.Right, viewModel => viewModel.Right);
        BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
        // The three tweens start together, but turning takes 0.5 and the others 0.3, so the
        // message is opaque and at full size before it is upright.
        var appearing = tweenManager.BuildTweenChain()
            .Float(0f, 1f, 0.3f, alpha => MessageAlpha = alpha, Ease.EaseOutCubic)
            .Vector3(new Vector3(3f), Vector3.One, 0.3f, scale => MessageScale = scale, Ease.EaseOutCubic)
            .Quaternion(
                Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Tilt), Quaternion.Identity, 0.5f, rotation => MessageRotation = rotation, Ease.EaseOutCubic)
            .Parallel();
        // Scale starts at 1.15 although the message has been resting at 1, so it swells at once
        // before it shrinks to nothing.
        var disappearing = tweenManager.BuildTweenChain()
            .Float(1f, 0f, 0.3f, alpha => MessageAlpha = alpha, Ease.EaseInQuint)
            .Vector3(new Vector3(1.15f), Vector3.Zero, 0.3f, scale => MessageScale = scale, Ease.EaseInExpo)
            .Parallel();
        // With the longest tween of each group this takes 0.5 + 1.5 + 0.3 = 2.3, less than the 3.5
        // for which the container keeps the message. Longer times here need a longer
        // MessageSeconds there, or the end is cut off.
        _animation = tweenManager.BuildTweenChain().Other(appearing).Wait(1.5f).Other(disappearing).Sequence();
        _animation.Play();
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        _animation?.Dispose();
        _animation = null;
    }
}

public sealed partial class MainHUDMessageContentSubViewModel(
    ILocalizer localizer, IResourcesLocator resources, MainHUDMessageContentSubModel model, ILogger log)
    : SubViewModelBase<MainHUDMessageContentSubModel, MainHUDMessageContentSubViewModel>(model, log)
{
    /// <summary>
    /// A player called like a localization key keeps that name, because names skip the localizer.
    /// </summary>
    public string Label => Model.IsName ? Model.Label : localizer.LocalizeAndFormat(Model.Label);

    [Observable] public partial Sprite? Icon { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.CompositeDisposable.Follow(Model, content => content.Icon, icon =>
        {
            // A sprite name of length 0 gives no sprite and skips the lookup in the atlas.
            if (icon is not null)
                Icon = icon.Sprite.Length == 0 ? null : resources.GetSprite(icon.Atlas, icon.Sprite);
        });
    }
}

public sealed partial class MainHUDMessageImageOffsetSubViewModel(MainHUDMessageImageOffsetSubModel model, IResourcesLocator resources, ILogger log)
    : SubViewModelBase<MainHUDMessageImageOffsetSubModel, MainHUDMessageImageOffsetSubViewModel>(model, log)
{
    [Observable] public partial Sprite? Icon { get; private set; }

    [Observable] public partial Vector3 Offset { get; private set; }

    /// <summary>In degrees.</summary>
    [Observable] public partial Vector3 Rotation { get; private set; }

    [Observable] public partial Vector3 Scale { get; private set; } = Vector3.One;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // The picture and its placement come in one object, so they are updated together in this
        // callback.
        Model.CompositeDisposable.Follow(Model, content => content.Icon, icon =>
        {
            if (icon is null)
                return;
            Icon = icon.Sprite.Length == 0 ? null : resources.GetSprite(icon.Atlas, icon.Sprite);
            // The offset lies in the plane of the HUD, so Z stays 0, and the rotation below turns
            // the picture about Z only.
            Offset = new Vector3(icon.XOffset, icon.YOffset, 0f);
            Rotation = new Vector3(0f, 0f, icon.Rotation);
        });
    }
}
