using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A rope ladder with a reward on each rung; the player climbs it with his points.</summary>
public sealed class BonanzaLadder : Component
{
    public const float Width = 320;

    const float Lowest = 36,
        Between = 170,
        Foot = 16;

    public required Node climber;
    public required IconElementCanvas face;

    /// <summary>So many rungs have all the room that they need; more lie closer together.</summary>
    const int Roomy = 5;

    readonly List<BonanzaThresholdElement> steps = [];
    float between = Between;

    public void Setup(IReadOnlyList<BonanzaRoundThresholdModel> thresholds)
    {
        steps.ForEach(step => step.Node.Destroy());
        steps.Clear();
        between = Between * Math.Min(1, (float)Roomy / Math.Max(1, thresholds.Count));
        foreach (var (index, threshold) in thresholds.Index())
        {
            var step = Node.Put(BonanzaThresholdElement.Step, Bottom(Between).Up(Lowest + index * between));
            step.Setup(threshold);
            step.glory.Active = index == thresholds.Count - 1;
            steps.Add(step);
        }
        climber.SiblingIndex = int.MaxValue;
        var player = Game.Instance.PlayerManager.Player.Profile;
        face.Setup(
            player.VanityItemAvatar is { } own
                ? new IconModelHandler().Convert(own)
                : new IconModelHandler().Convert(player.Avatar)
        );
    }

    public void Show(float sum)
    {
        float height = 0;
        int below = 0;
        foreach (var step in steps)
        {
            int needed = step.Model.MinFishingScore;
            height += Math.Clamp((sum - below) / Math.Max(1, needed - below), 0, 1);
            below = needed;
            step.Reach((int)sum);
        }
        climber.AnchoredPosition = climber.AnchoredPosition with
        {
            // Before the first rung he stands at its foot.
            Y = Math.Max(Foot, Lowest + 16 + (height - 1) * between),
        };
    }

    public static readonly Template<BonanzaLadder> Ladder = new(
        "guests/bonanza-ladder",
        ui =>
        {
            ui.Place(Centre(Width, 928));
            ui.Picture(Fill.Inset(18, -30, 18, -40), "guests/ladder-ropes").CatchesPointer = false;
            var ring = Skin.Tile with { Radius = 999, Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };
            var climber = ui.Panel(Spot(0, 0, 86, 86).Along(-50).Up(-16), ring);
            climber.CatchesPointer = false;
            return new() { climber = climber.Node, face = climber.IconElement(Fill.Inset(6, 6, 6, 6)) };
        }
    );
}

/// <summary>A step of the ladder: what it brings, and from how many points on.</summary>
public sealed class BonanzaThresholdElement : BaseElement<BonanzaRoundThresholdModel>
{
    const float Alone = 124,
        Largest = 84,
        Room = 250;

    static Engine.At PointsPlace => Spot(0, 0, 160, 56).Along(40);
    static Engine.At TickPlace => Spot(1, 0, 46, 46).Up(108);

    /// <summary>What the step brings stands here side by side.</summary>
    public required Node things;
    public required Label points;
    public required Node tick;
    public required Sequence reached;

    /// <summary>Light behind what stands at the top.</summary>
    public required Node glory;

    protected override void OnModelChanged(BonanzaRoundThresholdModel? oldModel, BonanzaRoundThresholdModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        points.Text = $"{newModel.MinFishingScore:N0}";
        foreach (var old in things.Children.ToList())
            old.Destroy();
        var rewards = newModel.PackElements;
        // One thing stands beside the points, several below them.
        bool isAlone = rewards.Count < 2;
        float size = isAlone ? Alone : Math.Min(Largest, Room / rewards.Count);
        points.Node.Place(PointsPlace.Up(isAlone ? 30 : 104));
        tick.Place(TickPlace.Along(isAlone ? -114 : -24));
        foreach (var (index, reward) in rewards.Index())
        {
            var tile = things.Put(Thing, Spot(1, 0, size, size).Along((index + 1 - rewards.Count) * size));
            if (!isAlone)
                tile.amountText!.Node.Place(Bottom(34));
            tile.Setup(reward);
            tile.RewardClicked.Add(tapped => Game.Instance.RewardManager.OnRewardClick(tapped, ControlAccess));
        }
    }

    /// <summary>Jumps once, when the points get there before the player's eyes.</summary>
    public void Reach(int sum)
    {
        bool isReached = sum >= Model.MinFishingScore;
        tick.Active = isReached;
        if (!isReached || Model.TresholdAchieved)
            return;
        Model.TresholdAchieved = true;
        Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
        reached.Play();
    }

    static readonly Template<WheelRewardElement> Thing = new(
        "guests/bonanza-thing",
        ui =>
        {
            ui.Place(Centre(Alone, Alone));
            ui.Add(new HitBox());
            return new()
            {
                icon = ui.IconElement(Fill),
                amountText = ui.Text(Bottom(40).Along(34), Skin.Text.Value.Sized(32).Edged()),
                button = ui.Add(new TkButton { ClickSound = null }),
            };
        }
    );

    public static readonly Template<BonanzaThresholdElement> Step = new(
        "guests/bonanza-step",
        ui =>
        {
            ui.Place(Centre(BonanzaLadder.Width, 170));
            ui.Picture(Bottom(32), "guests/ladder-rung").CatchesPointer = false;
            var glory = ui.Rays(Spot(1, 0, 230, 230).Along(29).Up(-27), Skin.Gold.Light);
            var things = ui.Child(Spot(1, 0, Alone, Alone).Along(-24).Up(26), "Rewards");
            var tick = ui.Icon(TickPlace, "check");
            return new()
            {
                things = things,
                points = ui.Text(PointsPlace, Skin.Text.Heading.Sized(40).ToLeft.Edged()),
                tick = tick,
                glory = glory.Node,
                reached = ui.Sequence(
                    Engine.Step.Scale(things, 1.25f, .14f, Curve.EaseOut),
                    Engine.Step.Scale(things, 1, .3f, Curve.OutBack)
                ),
            };
        }
    );
}
