using System.Numerics;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>What lies on one field of the disc.</summary>
public sealed class WheelOfFortuneSlotElementCanvas : BaseElement<WheelOfFortuneSlotModel>
{
    const float LargestIcon = .4f,
        IconWidth = 1.72f,
        IconPlace = .69f;

    static readonly Tone[] tones =
    [
        Skin.Blue,
        Skin.Green,
        Skin.Rarity("EPIC").Tone,
        Skin.Rarity("MYTHICAL").Tone,
        Skin.Gold,
        Skin.Red,
    ];

    public required Sector claimShadow;

    /// <summary>The reward, and what shines behind it.</summary>
    public required Node content;
    public required SimpleRewardElement packElement;

    [States("on", "off")]
    public required TarnhookStateSwitch isClaimedStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch jackpotStateSwitch;

    public OrderedDelegate<RewardData> OnRewardClicked { get; } = new();
    public SimpleRewardElement RewardElement => packElement;

    /// <summary>Neighbours of one kind are told apart by their shade.</summary>
    public Tone Tone
    {
        get
        {
            var tone = tones[(int)Model.Rarity];
            return Model.Index % 2 == 0 ? tone : new(tone.Body, Colour.Mix(tone.Body, tone.Deep, .4f), tone.Deep);
        }
    }

    protected override void OnModelChanged(WheelOfFortuneSlotModel? oldModel, WheelOfFortuneSlotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        SetupPart();
        UpdateClaimedState();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        packElement.RewardClicked.Add(OnRewardClicked.Invoke);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        packElement.RewardClicked.Remove(OnRewardClicked.Invoke);
    }

    /// <summary>What lies on the field goes around with it and stays upright: quite upright, or it would be painted anew.</summary>
    /// <param name="disc">How far the whole disc has turned.</param>
    public void GoAround(float disc)
    {
        float angle = disc - Model.PartAngle * Model.Index;
        claimShadow.Node.Euler = new(0, 0, angle);
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        content.AnchoredPosition = new Vector2(-sin, cos) * Model.PartRadius * IconPlace;
    }

    public void SetupClickEnabled(bool isEnabled) => packElement.SetClickable(isEnabled);

    /// <summary>The server says what was won while the wheel still turns, and nobody may see it there first.</summary>
    public void UpdateClaimedState() => isClaimedStateSwitch.Show(Model.IsClaimed);

    /// <summary>Half of the field, as far as it matters for its width.</summary>
    float CalcSizeAngle() => Math.Min(Model.PartAngle / 2, 90) * MathF.PI / 180;

    /// <summary>As large as a circle in the piece, but no larger than looks good.</summary>
    float CalcImageSize()
    {
        float sin = MathF.Sin(CalcSizeAngle());
        return Math.Min(Model.PartRadius * LargestIcon, IconWidth * Model.PartRadius * sin / (sin + 1));
    }

    void SetupPart()
    {
        claimShadow.Angle = Model.PartAngle;
        if (Model.RewardPackElement is { } reward)
            packElement.Setup(reward);
        float size = CalcImageSize();
        packElement.Node.SetSize(size, size);
        jackpotStateSwitch.Show(Model.IsJackpot);
    }

    public static readonly Template<WheelOfFortuneSlotElementCanvas> Field = new(
        "guests/wheel-field",
        ui =>
        {
            var content = ui.Child(Centre(230, 230), "Content");
            var rays = content.Rays(Fill, Skin.Gold.Light with { A = .8f });
            var thing = content.Child(Centre(100, 100), "Reward");
            thing.Add(new HitBox());
            var icon = thing.IconElement(Fill);
            var amount = thing.Text(Bottom(44).Wide(110).Up(-8).Along(26), Skin.Text.Value.Sized(34).Edged());
            var claimed = ui.Child(Fill, "Claimed").Add(new Sector { Colour = Skin.Ink with { A = .62f } });
            return new()
            {
                claimShadow = claimed,
                content = content,
                packElement = thing.Add(
                    new WheelRewardElement
                    {
                        icon = icon,
                        amountText = amount,
                        button = thing.Add(new TkButton { ClickSound = null }),
                    }
                ),
                isClaimedStateSwitch = ui.Switch("on", "off").Show(claimed, "on"),
                jackpotStateSwitch = ui.Child(Fill, "Jackpot").Switch("on", "off").Show(rays, "on"),
            };
        }
    );
}

/// <summary>What a field brings.</summary>
sealed class WheelRewardElement : SimpleRewardElement;

/// <summary>A shadow that sweeps over the disc after each stop and leaves only one field lit.</summary>
public sealed class WheelOfFortuneShadowerCanvas : Component
{
    const float Normal = .4f,
        Fast = .16f,
        Rest = .25f;

    public required Sector circlePartImageFill;

    float angle;

    public void Setup(int fields)
    {
        angle = 360 - 360f / fields;
        Reset();
    }

    public void Reset() => circlePartImageFill.Node.Active = false;

    /// <param name="finishAngle">How far the field stands from the pointer.</param>
    public async Task RunAnimation(float finishAngle, bool isFast, CancellationToken token)
    {
        circlePartImageFill.Node.Active = true;
        // The lit piece stands where the shadow is not, which grows from the far side.
        circlePartImageFill.Node.Euler = new(0, 0, 180 + finishAngle);
        await Sequence.RunAsync(
            this,
            token,
            Step.Value(0, angle, isFast ? Fast : Normal, at => circlePartImageFill.Angle = at, Curve.EaseInOut),
            Step.Wait(isFast ? 0 : Rest)
        );
    }
}
