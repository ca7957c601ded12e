using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>Beside the bar of a fishing pass: stars that still count today, and the reward at its end.</summary>
public sealed class FishingPassView : BaseUpdatableView<BattlePassModel>
{
    public required CompositeRewardElement featuredReward;

    /// <summary>In its place, for a pass that has a picture of it.</summary>
    public required IconElementCanvas featuredRewardImage;

    /// <summary>What comes behind the last step; empty where nothing does.</summary>
    public required Label bonusRewardText;
    public required LoadableImage energyIcon;
    public required Label capacityValue;
    public required Bar capacityBar;
    public required TimerTextCanvas refillTimer;
    public required Node refill;

    /// <summary>In its place, while there is all the room of a day.</summary>
    public required Label about;

    [States("on", "off")]
    public required TarnhookStateSwitch hasCapacityStateSwitch;

    public static readonly Template<FishingPassView> Panel = new(
        "battle-pass/stars",
        ui =>
        {
            ui.Place(Centre(1920, MissionView.Height));
            var title = Skin.Text.Heading.Sized(36).ToLeft.Edged();
            var today = ui.Panel(Left(1080).Inset(36, 56, 0, 6), Skin.Sheet);
            today.Node.Euler = new(0, 0, .4f);
            var heading = ui.Phrase(Spot(0, 1, 1000, 50).Inset(40, 0, 0, 0), title, "pass.stars.today");
            var bar = today.Bar(Top(44).Inset(150, 50, 50, 0), Skin.Gold, isOnPaper: true);
            var refill = today.Child(Bottom(44).Inset(150, 0, 50, 0).Up(30), "Refill");
            var ink = Skin.Text.Value.Sized(30).ToLeft.In(Skin.OnPaper);
            var about = today.Text(Bottom(44).Inset(150, 0, 50, 0).Up(30), ink);
            var last = ui.Child(Right(720).Inset(0, 0, 36, 0), "Last");
            last.Phrase(Top(50).Inset(30, 0, 0, 0), title, "pass.stars.last");
            last.Rays(Spot(0, .5f, 420, 420).Along(-70).Up(-24));
            var own = last.IconElement(Spot(0, .5f, 180, 180).Along(40).Up(-24));
            return new()
            {
                energyIcon = today.Image(Left(96).High(96).Along(30)),
                capacityBar = bar,
                capacityValue = bar.Text(Fill, Skin.Text.Small.Edged()),
                refill = refill,
                about = about,
                refillTimer = refill
                    .Text(Fill, ink)
                    .Node.Add(
                        new TimerTextCanvas { includeSeconds = false, prefix = { normal = { appendixSpaces = 1 } } }
                    ),
                hasCapacityStateSwitch = ui.Switch("on", "off").Show(heading, "on").Show(bar, "on"),
                featuredReward = last.Put(RewardElements.Bare, Spot(0, .5f, 180, 200).Along(40).Up(-24)),
                featuredRewardImage = own,
                bonusRewardText = last.Text(
                    Fill.Inset(260, 70, 0, 30),
                    Skin.Text.Value.Sized(30).ToLeft.Edged() with
                    {
                        Wrap = true,
                    }
                ),
            };
        }
    );

    public OrderedDelegate<RewardData> FeaturedRewardClicked { get; } = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        featuredReward.RewardClicked.Add(FeaturedRewardClicked.Invoke);
    }

    public override void OnModelUpdated()
    {
        energyIcon.Setup(Model.Content.EnergyIcon.ToDefaultEntry());
        hasCapacityStateSwitch.Show(Model.HasCapacity);
        capacityBar.Value = 1 - (float)Model.Value / Math.Max(1, Model.Capacity);
        capacityValue.Text = Model.CapacityText;
        refill.Active = Model is { HasCapacity: true, NextFillUpIn: not null };
        about.Node.Active = !refill.Active;
        // Without a limit it is all that there is to say.
        about.Node.Place((Model.HasCapacity ? Bottom(44).Up(30) : Fill).Inset(150, 0, 50, 0));
        about.Text = Phrasel.GetPhrasel(Model.Content.FishingPassDescriptionPhrasel);
        refillTimer.Prefix = Model.IsFull ? "@pass.stars.full" : "@pass.stars.refill";
        if (Model.NextFillUpIn is { } full)
            refillTimer.Setup(full);
        var featured = Model.FeaturedThreshold?.Reward.FirstPackElement;
        var picture = Model.Content.FishingPassFeaturedThresholdImage;
        featuredRewardImage.Node.Active = picture is not null;
        if (picture is not null)
            featuredRewardImage.Setup(
                new(picture.ToDefaultEntry(), null, Model.Content.FeaturedThresholdImageIsAnimated)
            );
        bonusRewardText.Text = Model.BonusPrizeThreshold is { } bonus
            ? Phrasel
                .GetPhrasel("earn_bonus_rewards_for_each_n_stars_collected_for_fishing_pass")
                .Replace("{x}", $"{bonus.RequiredPoints}", StringComparison.Ordinal)
            : "";
        featuredReward.Node.Active = featured is not null && picture is null;
        if (featured is not null)
            featuredReward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(featured));
    }
}
