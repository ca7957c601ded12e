/*
 * Turns the disc of a wheel and brings it to rest on the fields that the server names. The
 * controller copies a wheel into the view model that it shares with the view and notifies it,
 * whereupon the view lays out its elements and puts the disc at its cached angle.
 * StartSpinAnimations then runs the Spin routine, which looks each frame whether FinishSpin or
 * Abort has left its word, so either must come after the start. Landings go back through the
 * view's delegates to the controller, which passes them on and caches the resting angle.
 */
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>How a wheel turns.</summary>
/// <param name="MinimumSpinTime">Seconds before it begins to slow down, however soon the answer comes.</param>
/// <param name="Speed">At its fastest, in degrees a second.</param>
/// <param name="BaseTime">Seconds to come to rest.</param>
/// <param name="DelayAfterEachSpin">Seconds in which nothing turns.</param>
public sealed record WheelOfFortuneAnimationParameters(
    float MinimumSpinTime,
    float Speed,
    float BaseTime,
    float DelayAfterEachSpin
);

/// <summary>What the disc shows, and where each wheel has come to rest.</summary>
public sealed class WheelOfFortuneSpinMechanismViewModel : UpdatableModel
{
    public float AnglePerPart { get; private set; }
    public List<WheelOfFortuneFieldModel> Fields { get; private set; } = [];
    public SingleWheelOfFortuneModel? currentWheel { get; private set; }
    /// <summary>
    /// Keyed by wheel id. The controller writes an angle when the disc rests and the view reads it
    /// in SetupComponents; a wheel without an entry starts at 0.
    /// </summary>
    public Dictionary<string, float> cachedWheelRotations { get; } = [];
    public bool EnableFastAnimations { get; set; }
    public string? CurrentWheelId => currentWheel?.WheelId;

    /// <summary>
    /// Takes over the wheel's own list of fields, so later changes to their claimed state show here
    /// too. It does not notify; the caller must.
    /// </summary>
    public void UpdateFromModel(SingleWheelOfFortuneModel wheel) =>
        (AnglePerPart, Fields, currentWheel) = (wheel.AnglePerPart, wheel.Fields, wheel);
}

/// <summary>The turning disc. It starts at once, and stops on each field that the server names, one after the other.</summary>
public sealed class WheelOfFortuneSpinMechanismView : BaseView<WheelOfFortuneSpinMechanismViewModel>
{
    /// <summary>Not on an edge, where nobody could tell which field it is.</summary>
    const float LandingRange = .36f;
    /// <summary>
    /// Seconds the disc runs free again before it brakes for the second and each later field.
    /// WheelMotion.Run gets the same number at every step.
    /// </summary>
    const float Gather = .45f;
    const int ManySpins = 24;

    /// <summary>
    /// In a long series a field costs Gather, BaseTime and the delay, besides the shadow's
    /// animation: .45 + 1.2 + .2 = 1.85 seconds with the multi set, but .45 + .5 + .05 = 1 second
    /// with the superfast one.
    /// </summary>
    static readonly WheelOfFortuneAnimationParameters singleSpinAnimationParameters = new(.9f, 820, 2, .1f),
        multiSpinAnimationParameters = new(.5f, 900, 1.2f, .2f),
        fastSpinAnimationParameters = new(.4f, 900, 1.3f, .1f),
        superFastAnimationParameter = new(.2f, 1800, .5f, .05f);

    public required WheelFace spinningElement;

    /// <summary>Over it, as wide as it is: what lies on the fields.</summary>
    public required Node contents;
    public required WheelOfFortuneShadowerCanvas wheelOfFortuneShadower;
    public required TkButton skipAnimationsButton;

    [States("on", "off")]
    public required TarnhookStateSwitch showSkipAnimationButtonStateSwitch;
    public required WheelLights lights;
    public required WheelPointer pointer;

    /// <summary>Behind the wheel, when something great has come.</summary>
    public required Sequence glory;

    /// <summary>
    /// A pool that only grows. The first Model.Fields.Count elements are in use, and the rest are
    /// switched off.
    /// </summary>
    readonly List<WheelOfFortuneSlotElementCanvas> activeElements = [];
    readonly WheelMotion motion = new();
    Routine? spinning;
    /// <summary>
    /// Null while the answer is awaited. An empty list is an answer too, one without a field to
    /// stop on.
    /// </summary>
    List<int>? remainingFieldsToClaim;
    Action? onSpinsEnded;
    int currentSpinLoopFieldCount;
    /// <summary>
    /// Set by the button and read by Spin only after a landing, so the disc never halts between
    /// fields.
    /// </summary>
    bool skipAnimationsAfterNextSpin;

    /// <summary>The last one that went by the pointer: one hears how fast the wheel still is.</summary>
    int peg;
    bool isAborted;

    public OrderedDelegate<RewardData> OnRewardClicked { get; } = new();

    /// <summary>The disc has come to rest for good.</summary>
    public OrderedDelegate OnRewardShowing { get; } = new();

    /// <summary>The fields that nobody has shown, and their wheel.</summary>
    public OrderedDelegate<List<int>, SingleWheelOfFortuneModel> skipAnimations { get; } = new();

    /// <summary>The field, and the number of the spin from 1 on.</summary>
    public OrderedDelegate<int, int, SingleWheelOfFortuneModel> onSpinningStoppedOnField { get; } = new();
    public float CurrentWheelRotation => motion.Angle % 360;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, SetupComponents);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(skipAnimationsButton.OnClick, EnableSkipAnimations);
    }

    /// <summary>
    /// Runs on each notification of the model. It stops a spin under way and puts the disc back at
    /// the cached angle, so notify only when the disc may jump.
    /// </summary>
    void SetupComponents()
    {
        spinning?.Stop();
        skipAnimationsAfterNextSpin = false;
        lights.Chase(false);
        showSkipAnimationButtonStateSwitch.ChangeState(TarnhookStateSwitch.Off);
        motion.Place(Model.cachedWheelRotations.GetValueOrDefault(Model.CurrentWheelId ?? ""));
        while (activeElements.Count < Model.Fields.Count)
        {
            var added = WheelOfFortuneSlotElementCanvas.Field.Make(contents);
            // Hooked up once, when the element is made; doing it in the loop below would report a
            // click once more after every setup.
            added.OnRewardClicked.Add(OnRewardClicked.Invoke);
            activeElements.Add(added);
        }
        foreach (var (index, element) in activeElements.Index())
        {
            element.Node.Active = index < Model.Fields.Count;
            if (element.Node.Active)
                element.Setup(new(Model.Fields[index], Model.AnglePerPart, contents.Size.X));
        }
        spinningElement.Show([.. activeElements.Take(Model.Fields.Count).Select(element => element.Tone)]);
        wheelOfFortuneShadower.Setup(Model.Fields.Count);
        SetupTooltipsEnabled(true);
        // A delta of 0 draws the new angle without a peg sound.
        Turn(0);
    }

    /// <summary>
    /// Redraws the claimed state alone, without SetupComponents, so a running spin goes on.
    /// </summary>
    public void RefreshSlots() => activeElements.ForEach(element => element.UpdateClaimedState());

    /// <summary>
    /// Throws when no element has this index.
    /// </summary>
    public BaseRewardElement GetRewardElementByIdx(int idx) =>
        activeElements.First(element => element.Model.Index == idx).RewardElement;

    void SetupTooltipsEnabled(bool isEnabled) => activeElements.ForEach(each => each.SetupClickEnabled(isEnabled));

    void Turn(float delta)
    {
        spinningElement.Node.Euler = new(0, 0, motion.Angle);
        foreach (var element in activeElements.Take(Model.Fields.Count))
            element.GoAround(motion.Angle);
        float part = Model.AnglePerPart;
        // Field 0 lies centred at angle 0, so the edges are half a part off. With parts of 45
        // degrees, 22 gives 0 and 23 gives 1, and that change is the click.
        int passed = part > 0 ? (int)MathF.Floor((motion.Angle + part / 2) / part) : 0;
        if (passed != peg && delta > 0 && !Model.EnableFastAnimations)
            Sound.PlaySmall("wheel-peg");
        // Kept up to date even when silent, so that a jump to another angle makes no late click.
        peg = passed;
        // The place runs from 0 to 1 between two edges: angle 0 gives .5, the middle of a field,
        // and with parts of 45 degrees 33.75 gives 56.25 % 45 / 45 = .25.
        pointer.Follow((motion.Angle + part / 2) % part / part, motion.Speed, delta);
    }

    /// <summary>
    /// Goes by the number of fields asked for at the start, not by the number answered. 24 or more
    /// are superfast, 10 take the multi set whether fast animations are on or not, and only a
    /// single spin heeds that switch.
    /// </summary>
    WheelOfFortuneAnimationParameters ResolveCurrentAnimationParameters() =>
        currentSpinLoopFieldCount switch
        {
            >= ManySpins => superFastAnimationParameter,
            1 when Model.EnableFastAnimations => fastSpinAnimationParameters,
            1 => singleSpinAnimationParameters,
            _ => multiSpinAnimationParameters,
        };

    /// <param name="singleSpinAnimationTimeClamp">The longest that one spin may slow down.</param>
    public void StartSpinAnimations(
        int fieldsCount,
        Action? onAllSpinsEnded,
        Action? onSingleSpinStarted,
        float singleSpinAnimationTimeClamp,
        Action? onMinimumSpinAnimElapsed
    )
    {
        (onSpinsEnded, currentSpinLoopFieldCount, isAborted) = (onAllSpinsEnded, fieldsCount, false);
        // Drops what an earlier spin left. A FinishSpin called before this point would be lost,
        // and the disc would turn on.
        remainingFieldsToClaim = null;
        // A threshold of 0, or no wheel, never shows the button. With a threshold of 5, a series
        // of 10 shows it and one of 4 does not.
        if (Model.currentWheel?.SkipAnimationsMultispinThreshold is > 0 and var least && fieldsCount >= least)
            showSkipAnimationButtonStateSwitch.ChangeState(TarnhookStateSwitch.On);
        SetupTooltipsEnabled(false);
        lights.Chase(true);
        spinning?.Stop();
        spinning = this.Run(stopped =>
            Spin(onSingleSpinStarted, singleSpinAnimationTimeClamp, onMinimumSpinAnimElapsed, stopped)
        );
    }

    /// <summary>Where it stops, in the order of the server.</summary>
    public void FinishSpin(IEnumerable<int> fieldId) => remainingFieldsToClaim = [.. fieldId];

    /// <summary>No answer will come: the wheel rolls to a stop, and nobody has won anything.</summary>
    public void Abort() => isAborted = true;

    void EnableSkipAnimations()
    {
        showSkipAnimationButtonStateSwitch.ChangeState(TarnhookStateSwitch.Off);
        skipAnimationsAfterNextSpin = true;
    }

    /// <summary>
    /// Free run, then for each field a braking, a celebration and a report. The clamp caps both the
    /// minimum run and each braking: with .5, a single spin runs free for .5 seconds instead of .9.
    /// </summary>
    async Task Spin(Action? onStarted, float clamp, Action? onMinimumElapsed, CancellationToken token)
    {
        var parameters = ResolveCurrentAnimationParameters();
        float atLeast = Math.Min(parameters.MinimumSpinTime, clamp);
        onStarted?.Invoke();
        // Goes on while there is neither answer nor abort, and in any case until the minimum time
        // is over; && binds before ||.
        for (float time = 0; remainingFieldsToClaim is null && !isAborted || time < atLeast; time += Clock.Delta)
            await Run(parameters);
        // Called when the free run is over, thus after the answer as well, not at the minimum time
        // alone.
        onMinimumElapsed?.Invoke();
        // Reached after Abort or an empty answer. If both Abort and a list with fields have come,
        // the list wins. No landing is reported, but End still runs, so the caller hears that it
        // is over.
        if (remainingFieldsToClaim is not { Count: > 0 } fields)
        {
            await Stop(motion.Angle, Math.Min(parameters.BaseTime, clamp));
            End();
            return;
        }
        // Walks over a copy, because the loop removes from the list itself, and changing a list
        // while walking over it throws.
        foreach (var (index, field) in fields.ToArray().Index())
        {
            // The first field has had its free run above; the later ones must gather speed again,
            // and each counts as a newly started spin.
            if (index > 0)
            {
                onStarted?.Invoke();
                lights.Chase(true);
                for (float time = 0; time < Gather; time += Clock.Delta)
                    await Run(parameters);
            }
            // Up to .36 of a part to either side. With parts of 45 degrees that is 16.2, well
            // short of the edge at 22.5.
            float aside = (Random.Shared.NextSingle() * 2 - 1) * LandingRange * Model.AnglePerPart;
            await Stop(Model.AnglePerPart * field + aside, Math.Min(parameters.BaseTime, clamp));
            Celebrate(Model.Fields[field].Rarity);
            bool isFast = Model.EnableFastAnimations || currentSpinLoopFieldCount > 1;
            await wheelOfFortuneShadower.RunAnimation(aside, isFast, token);
            // A stop that came during the shadow's animation ends the routine here, before anyone
            // hears of the field.
            token.ThrowIfCancellationRequested();
            wheelOfFortuneShadower.Reset();
            // The field just reached is still in the list and is not reported by itself. With 2, 5
            // and 7 and a skip during the first spin, all three are handed over.
            if (skipAnimationsAfterNextSpin)
            {
                skipAnimations.Invoke(fields, Model.currentWheel!);
                break;
            }
            onSpinningStoppedOnField.Invoke(field, index + 1, Model.currentWheel!);
            // Takes out one entry only, so a field that was won twice keeps its second turn.
            fields.Remove(field);
            await Frames.Seconds(parameters.DelayAfterEachSpin, ct: token);
        }
        End();
    }

    async Task Run(WheelOfFortuneAnimationParameters parameters)
    {
        motion.Run(Clock.Delta, parameters.Speed, Gather);
        Turn(Clock.Delta);
        await Frames.Next();
    }

    /// <summary>
    /// Draws after each step, the last one included, so the disc is seen exactly where the motion
    /// ended.
    /// </summary>
    async Task Stop(float target, float within)
    {
        motion.Brake(target, within);
        bool isTurning;
        do
        {
            isTurning = motion.Slow(Clock.Delta);
            Turn(Clock.Delta);
            await Frames.Next();
        } while (isTurning);
    }

    /// <summary>
    /// Compares by the order of WheelFieldType, so moving its members changes lamps and sounds. The
    /// highest step must be asked first, or every rare field would get 6 flashes.
    /// </summary>
    void Celebrate(WheelFieldType rarity)
    {
        lights.Flash(
            rarity >= WheelFieldType.MYTHICAL ? 12
            : rarity >= WheelFieldType.RARE ? 6
            : 3
        );
        if (rarity < WheelFieldType.LEGENDARY)
        {
            Sound.PlaySoundEffect(SoundName.SPIN_WHEEL_END);
            return;
        }
        Sound.PlaySoundEffect(SoundName.PRICE_FANFARE);
        glory.Play();
    }

    void End()
    {
        // Comes before onSpinsEnded, because the controller caches the angle here. Were the caller
        // to set up the wheel again first, the disc would jump back to its old place.
        OnRewardShowing.Invoke();
        SetupTooltipsEnabled(true);
        (remainingFieldsToClaim, skipAnimationsAfterNextSpin) = (null, false);
        showSkipAnimationButtonStateSwitch.ChangeState(TarnhookStateSwitch.Off);
        lights.Chase(false);
        onSpinsEnded?.Invoke();
    }
}

/// <inheritdoc cref="WheelOfFortuneSpinMechanismView"/>
public sealed class WheelOfFortuneSpinMechanismController
    : BaseController<
        WheelOfFortuneSpinMechanismView,
        WheelOfFortuneSpinMechanismViewModel,
        WheelOfFortuneSpinMechanismViewModel,
        WheelOfFortuneContext
    >
{
    public OrderedDelegate<int, int, SingleWheelOfFortuneModel> OnSingleSpinStoppedOnField { get; } = new();
    public OrderedDelegate<List<int>, SingleWheelOfFortuneModel> SkipAnimationsAndClaimRemainingRewards { get; } =
        new();

    /// <summary>
    /// Hands out the same instance, so what the controller writes into the model is what the view
    /// reads.
    /// </summary>
    protected override WheelOfFortuneSpinMechanismViewModel CreateViewModel() => Model;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnRewardClicked, OnRewardClick);
        LifeTimeDispatcher.RegisterEvent(View.OnRewardShowing, OnWheelSlotRewardShowing);
        LifeTimeDispatcher.RegisterEvent(View.onSpinningStoppedOnField, OnSpinningStoppedOnField);
        LifeTimeDispatcher.RegisterEvent(View.skipAnimations, SkipAnimationsAndClaimRemainingRewards.Invoke);
    }

    public void UpdateSpinsViewModel(SingleWheelOfFortuneModel wheel)
    {
        Model.UpdateFromModel(wheel);
        Model.NotifyChanged();
    }

    /// <summary>
    /// Does not notify, so a running spin is not cut off. Its timings were chosen at the start and
    /// stay; the peg sound and the shadow follow the new value at once.
    /// </summary>
    public void SetFastAnimations(bool value) => Model.EnableFastAnimations = value;

    public void StartSpinAnimations(
        int fieldsCount,
        Action onSpinsEnded,
        Action onSingleSpinStarted,
        float singleSpinAnimationTimeClamp
    )
    {
        View.StartSpinAnimations(
            fieldsCount,
            onSpinsEnded,
            onSingleSpinStarted,
            singleSpinAnimationTimeClamp,
            onMinimumSpinAnimElapsed: null
        );
    }

    public void FinishSpin(IEnumerable<int> fieldId) => View.FinishSpin(fieldId);

    public void Abort() => View.Abort();

    public void RefreshSlots() => View.RefreshSlots();

    public BaseRewardElement GetRewardElementByIdx(int idx) => View.GetRewardElementByIdx(idx);

    void OnWheelSlotRewardShowing()
    {
        if (Model.CurrentWheelId is { } id)
            Model.cachedWheelRotations[id] = View.CurrentWheelRotation;
    }

    void OnSpinningStoppedOnField(int fieldIndex, int fieldNumber, SingleWheelOfFortuneModel wof)
    {
        // The sound of the landing must end before that of the showing begins, or the two would
        // overlap.
        Sound.StopSoundEffect(SoundName.SPIN_WHEEL_END);
        Sound.PlaySoundEffect(SoundName.SPIN_WHEEL_SHOWING);
        OnSingleSpinStoppedOnField.Invoke(fieldIndex, fieldNumber, wof);
    }

    void OnRewardClick(RewardData data) => Context.Game.RewardManager.OnRewardClick(data, View.ControlAccess);
}
