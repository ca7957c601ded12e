using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Monsters;

/// <summary>How far away the monster is: it goes with its strength. Below that the strike that gathers.</summary>
public sealed class FishingProgressView : BaseUpdatableView<MinigameModel>
{
    const float FollowPace = 7;
    const int Nearest = 15,
        Furthest = 30;
    const float FeetToAMetre = 3.28084f;

    /// <summary>On the water before it, clear of the light.</summary>
    static readonly Vector2 Beside = new(0, -176);
    const float LowestPlace = 60;

    public required Node panel;
    public required Bar bar;
    public required Bar strike;
    public required Label valueText;

    int initialDistance;
    bool isMetric;
    bool isPlaced;

    public override void OnModelUpdated()
    {
        var fish = Model.Status == MinigameStatus.FIGHTING ? Game.Instance.FishingManager.Scene.FishOnWater : null;
        panel.Active = fish is not null;
        isPlaced &= panel.Active;
        if (fish is not { } place)
            return;
        Follow(place);
        var left = Model.Moment.FishMaxHp > 0 ? Model.Moment.FishHp / Model.Moment.FishMaxHp : 1;
        bar.Value = left;
        strike.Node.Active = Model.Moment.StrikeCharge is not null;
        strike.Value = Model.Moment.StrikeCharge ?? 0;
        // It is never here before it is caught.
        valueText.Text = Phrasel.GetPhrasel(
            isMetric ? "monsters.metres" : "monsters.feet",
            $"{Math.Max(1, Math.Min(left, 1) * initialDistance):F0}"
        );
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        isMetric =
            Game.Instance.PlayerPreferencesManager.Preferences.MeasuremementSystem
            == PlayerPreferences.DEFAULT_MEASUREMENT_SYSTEM;
        var metres = Random.Shared.Next(Nearest, Furthest);
        initialDistance = isMetric ? metres : (int)(metres * FeetToAMetre);
        base.OnModelChanged(oldModel, newModel);
    }

    void Follow(Vector2 fish)
    {
        var room = Node.Rect;
        var half = panel.Size / 2;
        var goal = Vector2.Clamp(
            Node.FromScreen(fish) + Beside,
            room.Min + half + new Vector2(20, LowestPlace),
            room.Min + room.Size - half - new Vector2(20)
        );
        goal -= room.At(.5f, .5f);
        panel.AnchoredPosition = isPlaced
            ? Vector2.Lerp(panel.AnchoredPosition, goal, 1 - MathF.Exp(-FollowPace * Clock.Delta))
            : goal;
        isPlaced = true;
    }
}

/// <summary>The edge glows towards which one has to go, and the more, the nearer the line is to breaking.</summary>
public sealed class GameplayFeedbackView : BaseUpdatableView<MinigameModel>
{
    const float Pace = 8;

    public required CanvasGroup left;
    public required CanvasGroup right;

    float leftSeen,
        rightSeen;

    public override void OnModelUpdated()
    {
        var moment = Model.Status == MinigameStatus.FIGHTING ? Model.Moment.Own as MonsterMoment : null;
        var isOut = moment is { IsTired: false, State: ComboState.TooLow or ComboState.TooHigh };
        Show(left, ref leftSeen, isOut && moment!.Fish < moment.Aim);
        Show(right, ref rightSeen, isOut && moment!.Fish > moment.Aim);
    }

    void Show(CanvasGroup edge, ref float seen, bool warns)
    {
        seen +=
            ((warns ? .25f + .75f * Model.Moment.LineBreakProgress : 0) - seen) * (1 - MathF.Exp(-Pace * Clock.Delta));
        edge.Node.Active = seen > .02f;
        edge.Alpha = seen;
    }
}

/// <summary>A word when the monster is about to get away, and whenever it has lost a good part of its strength.</summary>
public sealed class PriseViewModel(float normalizedHpThreshold, string textId, bool increasing)
{
    public string TextId => textId;
    public bool Visited { get; private set; }

    public void Visit() => Visited = true;

    public bool IsReadyToShow(float normalizedHp) =>
        !Visited && (increasing ? normalizedHpThreshold < normalizedHp : normalizedHp < normalizedHpThreshold);
}

/// <inheritdoc cref="PriseViewModel"/>
public sealed class GameplayPriseViewModel
{
    readonly PriseViewModel[] prises =
    [
        new(.9f, "monsters_minigame_prise_1", increasing: true),
        new(.48f, "monsters_minigame_prise_2", increasing: false),
        new(.36f, "monsters_minigame_prise_3", increasing: false),
        new(.22f, "monsters_minigame_prise_4", increasing: false),
        new(.1f, "monsters_minigame_prise_5", increasing: false),
    ];

    /// <summary>Each of them once, and one at a time.</summary>
    public string? SetProgress(float normalizedHp)
    {
        var prise = Array.Find(prises, each => each.IsReadyToShow(normalizedHp));
        prise?.Visit();
        return prise?.TextId;
    }
}

/// <inheritdoc cref="PriseViewModel"/>
public sealed class GameplayPriseView : BaseUpdatableView<MinigameModel>
{
    public required ComboGratificationMessage message;

    GameplayPriseViewModel prise = new();

    public override void OnModelUpdated()
    {
        if (Model.Status != MinigameStatus.FIGHTING || Model.Moment.FishMaxHp <= 0)
            return;
        if (prise.SetProgress(Model.Moment.FishHp / Model.Moment.FishMaxHp) is { } text)
            message.ShowMessage(Phrasel.GetPhrasel(text), Skin.Sun);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        prise = new();
        message.Setup(newModel);
        base.OnModelChanged(oldModel, newModel);
    }
}
