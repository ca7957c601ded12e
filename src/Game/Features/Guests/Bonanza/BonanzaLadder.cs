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
        Foot = -24;

    public required Node climber;
    public required IconElementCanvas face;

    readonly List<BonanzaThresholdElement> steps = [];

    public void Setup(IReadOnlyList<BonanzaRoundThresholdModel> thresholds)
    {
        steps.ForEach(step => step.Node.Destroy());
        steps.Clear();
        foreach (var (index, threshold) in thresholds.Index())
        {
            var step = Node.Put(BonanzaThresholdElement.Step, Bottom(Between).Up(Lowest + index * Between));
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
            Y = Math.Max(Foot, Lowest + 16 + (height - 1) * Between),
        };
    }

    public static readonly Template<BonanzaLadder> Ladder = new(
        "guests/bonanza-ladder",
        ui =>
        {
            ui.Place(Centre(Width, 928));
            ui.Picture(Fill.Inset(18, -30, 18, -40), "guests/ladder-ropes").CatchesPointer = false;
            var ring = Skin.Tile with { Radius = 999, Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };
            var climber = ui.Panel(Spot(0, 0, 86, 86).Along(-30).Up(-16), ring);
            climber.CatchesPointer = false;
            return new() { climber = climber.Node, face = climber.IconElement(Fill.Inset(6, 6, 6, 6)) };
        }
    );
}

/// <summary>A step of the ladder: what it brings, and from how many points on.</summary>
public sealed class BonanzaThresholdElement : BaseElement<BonanzaRoundThresholdModel>
{
    public required SimpleRewardElement reward;
    public required Label points;
    public required Node tick;
    public required Sequence reached;

    /// <summary>Light behind what stands at the top.</summary>
    public required Node glory;

    protected override void OnModelChanged(BonanzaRoundThresholdModel? oldModel, BonanzaRoundThresholdModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        points.Text = $"{newModel.MinFishingScore:N0}";
        if (newModel.PackElement is { } element)
            reward.Setup(element);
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

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            reward.button!.OnClick,
            () => Game.Instance.RewardManager.OnRewardClick(new(reward, reward.Model), ControlAccess)
        );
    }

    public static readonly Template<BonanzaThresholdElement> Step = new(
        "guests/bonanza-step",
        ui =>
        {
            ui.Place(Centre(BonanzaLadder.Width, 170));
            ui.Picture(Bottom(32), "guests/ladder-rung").CatchesPointer = false;
            var glory = ui.Rays(Spot(1, 0, 230, 230).Along(29).Up(-27), Skin.Gold.Light);
            var tile = ui.Child(Spot(1, 0, 124, 124).Along(-24).Up(26), "Reward")
                .Add(new TkButton { ClickSound = null });
            tile.Node.Add(new HitBox());
            var tick = tile.Icon(Spot(0, 1, 46, 46).Up(4).Along(-12), "check");
            return new()
            {
                reward = tile.Node.Add(
                    new WheelRewardElement
                    {
                        icon = tile.IconElement(Fill),
                        amountText = tile.Text(Bottom(40).Along(34), Skin.Text.Value.Sized(32).Edged()),
                        button = tile,
                    }
                ),
                points = ui.Text(Spot(0, 0, 160, 56).Along(40).Up(30), Skin.Text.Heading.Sized(40).ToLeft.Edged()),
                tick = tick,
                glory = glory.Node,
                reached = ui.Sequence(
                    Engine.Step.Scale(tile, 1.25f, .14f, Curve.EaseOut),
                    Engine.Step.Scale(tile, 1, .3f, Curve.OutBack)
                ),
            };
        }
    );
}
