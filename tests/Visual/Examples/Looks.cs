/*
 * Drives all widgets from one counter, LooksModel.Step. LooksViewModel derives its other values
 * from remainders of that counter, so they repeat after two to five steps. Next raises the
 * counter, and the Steps component triggers it by clicking the button named "Next" every 1.5
 * seconds.
 */
using System.Globalization;
using Autofac;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Reactive;
using Engine;
using Engine.Coroutines;
using Engine.Ui;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Widgets.Tweens;

namespace Visual.Examples;

/// <summary>Widgets that change the appearance, the order or the state of others. "Next" takes all of them to their next step.</summary>
public sealed class LooksScene : VisualScene
{
    /// <summary>
    /// The default of 1 comes before the first automatic click, so the picture shows the initial
    /// step.
    /// </summary>
    public override float PictureTime => Detail is null ? 1f : float.Parse(Detail, CultureInfo.InvariantCulture);

    public override void Register(ContainerBuilder builder)
    {
        builder.Register(static _ => new VellumCoroutineManager(null, 16, 600, NullLogger.Instance)).As<ICoroutineManager>().SingleInstance();
        builder.RegisterType<TweenManager>().As<ITweenManager>().SingleInstance();
    }

    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<LooksViewModel>();
        // The button is searched among the children of the canvas, so the view has to be shown
        // before.
        PressNext(stage.Canvas);
    }

    /// <summary>Presses the button at intervals, for pictures of later steps.</summary>
    internal static void PressNext(Canvas canvas) => new SceneObject("Steps").AddComponent<Steps>().Button =
        canvas.SceneObject.GetComponentsInChildren<Button>().Find(static button => button.SceneObject.Name == "Next");

    private sealed class Steps : Component
    {
        private float _time = 1.5f;

        /// <summary>
        /// May be null; the timer then runs on without clicking anything.
        /// </summary>
        public Button? Button { get; set; }

        protected internal override void Update()
        {
            _time -= Time.DeltaTime;
            if (_time > 0f)
                return;
            // Restarts with the full interval instead of adding it, so a long frame causes one
            // click, not several.
            _time = 1.5f;
            Button?.Click.Invoke();
        }
    }
}

public sealed partial class LooksModel(ILogger log) : ModelBase<LooksModel>(log)
{
    /// <summary>
    /// Starts at 1, which gives "Front", one star and an Amount of 0.25.
    /// </summary>
    [Observable] public partial int Step { get; set; } = 1;
}

public sealed partial class LooksViewModel(LooksModel model, ILogger log) : ViewModelBase<LooksModel, LooksViewModel>(model, log)
{
    /// <summary>
    /// Each entry is an arrangement of 0 to 2, chosen by Step % 3: step 1 gives 2, 0, 1 and step 3
    /// gives 0, 1, 2.
    /// </summary>
    private static readonly int[][] Orders = [[0, 1, 2], [2, 0, 1], [1, 2, 0]];

    public int Step => Model.Step;

    public bool IsOdd => Model.Step % 2 == 1;

    /// <summary>The share of the cooldown that remains until the perk is ready.</summary>
    public float Covered => Model.Step % 4 / 3f;

    /// <summary>
    /// Runs from 0 to 1 in quarters and starts over: step 7 gives 2 / 4 = 0.5. The float divisor
    /// prevents an integer division.
    /// </summary>
    public float Amount => Model.Step % 5 / 4f;

    public int Stars => Model.Step % 4;

    public string Side => IsOdd ? "Front" : "Back";

    public int[] Order => Orders[Model.Step % 3];

    public void Next() => Model.Step++;
}
