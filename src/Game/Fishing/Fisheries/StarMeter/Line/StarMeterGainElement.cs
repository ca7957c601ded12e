using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The stars that a catch has won, as they fill the way to the next reward. A press leads to all of them.</summary>
public sealed class StarMeterGainElement : BaseElement<StarMeterModel>
{
    const float TimeForStar = .3f;
    const float LongestTime = 2;

    /// <summary>Whoever has reached a step is on the way to the next one.</summary>
    const float OnTheWay = .01f;

    public required Node star;
    public required Bar progress;
    public required Label starsText;
    public required RewardRow rewards;
    public required TkButton button;

    /// <summary>Whether a reward waits.</summary>
    public required ToggleStateSwitch claimStateSwitch;

    /// <summary>The step of the ladder that is shown.</summary>
    StarMeterThresholdModel? goal;
    bool isCounted;

    public OrderedDelegate goToStarMeterWindow { get; } = new();

    /// <summary>Comes in and counts up from the stars before the catch.</summary>
    public Step[] Show(int from)
    {
        (goal, isCounted) = (null, false);
        claimStateSwitch.Switch(false);
        ShowStars(from + OnTheWay);
        return
        [
            Step.Scale(Node, 1, .2f, Curve.OutBack),
            Step.Call(() => Sound.PlaySoundEffect(SoundName.LEVEL_UP_COUNTER)),
            Step.Value(
                from + OnTheWay,
                Model.Points,
                Math.Min(LongestTime, TimeForStar * (Model.Points - from)),
                ShowStars,
                Curve.EaseOut
            ),
            Step.Punch(star, .35f, .3f),
            Step.Call(OnCounted),
        ];
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        foreach (var step in Model.Thresholds)
            ModelObserver.Observe(step, ShowClaim);
        foreach (var fish in Model.Fish)
            ModelObserver.Observe(fish, ShowClaim);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, goToStarMeterWindow.Invoke);
    }

    void ShowStars(float stars)
    {
        var next = Model.Thresholds.FirstOrDefault(step => step.StarsRequired >= stars) ?? Model.Thresholds[^1];
        if (next != goal && goal is not null)
            Sound.PlaySoundEffect(SoundName.ACHIEVEMENT_COMPLETE);
        ShowStep(next, stars);
    }

    void ShowStep(StarMeterThresholdModel step, float stars)
    {
        if (step != goal)
            rewards.Setup(ModelHandlers.PackModelHandlerInstance.Convert(step.Reward));
        goal = step;
        progress.Value = stars / step.StarsRequired;
        starsText.Text = $"{(int)stars}/{step.StarsRequired}";
    }

    void OnCounted()
    {
        isCounted = true;
        ShowClaim();
        if (!claimStateSwitch.IsOn)
            return;
        Sound.PlaySoundEffect(SoundName.ACHIEVEMENT_COMPLETE);
        Sequence.Run(button, Step.Punch(button, .06f, .3f));
    }

    /// <summary>
    /// The last reward that waits is shown in place of the next one, until all are taken; then the way goes on. Cards for
    /// a greater fish wait just so.
    /// </summary>
    void ShowClaim()
    {
        if (!isCounted)
            return;
        var waiting = Model.Thresholds.LastOrDefault(step => step.NeedClaim);
        // In a match nobody takes them.
        var cards =
            waiting is null && button.On
                ? Model.Fish.Select(fish => fish.Waiting).OfType<RewardContentModel>().ToList()
                : [];
        claimStateSwitch.Switch(waiting is not null || cards.Count > 0);
        if (waiting is not null)
        {
            ShowStep(waiting, waiting.StarsRequired);
            // The fish has a button of its own, which leaves these where they are.
            if (button.On)
                starsText.Text = Phrasel.GetPhrasel("stars.take");
            return;
        }
        goal = null;
        if (cards.Count > 0)
        {
            rewards.Setup(ModelHandlers.PackModelHandlerInstance.Convert(RewardContentModel.Combine(cards)));
            progress.Value = 1;
            starsText.Text = Phrasel.GetPhrasel("stars.take");
            return;
        }
        ShowStars(Model.Points + OnTheWay);
    }
}

/// <summary>How the stars of a catch look; 88 high.</summary>
static class StarMeterGainLayout
{
    static readonly PanelLook plain = Skin.Tile with { Radius = 28 };
    static readonly PanelLook golden = plain with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };

    public static readonly Template<StarMeterGainElement> Strip = new(
        "stars/gain",
        ui =>
        {
            var tile = ui.Tile(Fill, plain);
            var bar = tile.Bar(Left(330).High(36).Along(104), Skin.Gold);
            var things = tile.Child(Right(340).Turn(1, .5f).High(104).Along(-98), "Rewards");
            things.Scale = new(.78f);
            things.Add(new PackLayout { Align = new(1, .5f), elementSeparation = 10 });
            return new()
            {
                star = tile.Icon(Left(78).High(78).Along(14), "star"),
                progress = bar,
                starsText = bar.Text(Fill, Skin.Text.Value.Sized(30).Edged()),
                rewards = things.Add(new RewardRow(RewardRow.Plain)),
                button = tile,
                claimStateSwitch = ui.Add(new ToggleStateSwitch())
                    .Set(
                        tile.Get<TileFace>()!,
                        face => face.Look,
                        (face, look) => face.Look = look,
                        null,
                        plain,
                        (Toggle.ON, golden)
                    )
                    .Show(tile.Icon(Right(62).High(62).Along(-18), "gift"), Toggle.ON),
            };
        }
    );
}
