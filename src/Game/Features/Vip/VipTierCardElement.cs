using System.Globalization;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vip;

/// <summary>A tier, seen from the one that the player has.</summary>
public sealed record VipTierPanelCardElementModel(VipTierModel Current, VipTierModel Model) : IModel
{
    public string State =>
        Model == Current ? "Current"
        : Model.Number == Current.Number + 1 ? "Next"
        : Model.Number < Current.Number ? "Shown"
        : "Hidden";
}

/// <summary>A tier: what it says welcome with, what it brings from then on, and how far it is.</summary>
public sealed class VipTierCardElement : BaseElement<VipTierPanelCardElementModel>
{
    /// <summary>Of what it says welcome with, this many things are seen at once.</summary>
    const int RewardsLimit = 4;
    const float RewardSize = .74f;

    static readonly PanelLook Golden = Skin.Tile with { Top = Skin.Gold.Body, Bottom = Skin.Gold.Deep };

    public required Label tierNumber;
    public required PhraselText tierName;
    public required Label accessText;
    public required TimerTextCanvas endVipTierTimer;
    public required Label properties;
    public required IReadOnlyList<RewardElementWithAction> rewards;
    public required TkButton moreRewardsButton;
    public required Label moreRewardsText;
    public required TkButton claimRewardButton;
    public required Bar progressBar;
    public required Label progressText;

    [States("Current", "Next", "Shown", "Hidden")]
    public required TarnhookStateSwitch typeStateSwitch;

    /// <summary>What stands at the lower edge, and whether the rewards are still to be had.</summary>
    [States("Claim", "Claimed", "Ahead", "None")]
    public required TarnhookStateSwitch claimedStateSwitch;

    public Action<VipTierModel>? ClaimRewardClicked { get; set; }
    public Action<VipTierModel>? MoreRewardsClicked { get; set; }
    public Action<RewardData>? RewardClicked { get; set; }

    /// <summary>Where it only tells.</summary>
    public bool AllowClaim { get; set; } = true;

    public static readonly Template<VipTierCardElement> Card = new(
        "vip/card",
        ui =>
        {
            ui.Place(Centre(410, 820));
            var plate = ui.Panel(Fill.Inset(6, 6, 6, 6), Skin.Panel with { Nets = false, Shadow = 4 });
            var glow = plate.Panel(Top(146).Inset(5, 5, 5, 0), Golden).Node;
            plate.Picture(Spot(0, 1, 112, 112).Inset(18, 22, 0, 0), "rewards/vip");
            var access = plate.Child(Top(40).Inset(142, 98, 16, 0), "Access");
            var slots = new RewardElementWithAction[RewardsLimit];
            for (int i = 0; i < RewardsLimit; i++)
            {
                slots[i] = plate.Put(
                    RewardElements.Element,
                    Spot(.5f, 1, 180, 200).Along(i % 2 == 0 ? -76 : 76).Up(-276 - i / 2 * 158)
                );
                slots[i].Node.Scale = new(RewardSize, RewardSize, 1);
            }
            var more = plate.Button(Spot(1, 1, 92, 62).Inset(0, 630, 22, 0), Skin.Blue);
            var below = Bottom(78).Inset(28, 0, 28, 0).Up(20);
            var claim = plate.Button(below, Skin.Gold, "claim");
            var ahead = plate.Child(below, "Ahead");
            var bar = ahead.Bar(Fill.Inset(0, 22, 0, 18), Skin.Gold);
            var done = plate.Icon(Bottom(62).Wide(62).Up(26), "check");
            return new()
            {
                tierNumber = plate.Text(Spot(0, 1, 112, 40).Inset(18, 94, 0, 0), Skin.Text.Value.Sized(34).Edged()),
                tierName = plate
                    .Text(Top(80).Inset(142, 18, 16, 0), Skin.Text.Heading.Sized(36).ToLeft with { Wrap = true })
                    .Node.Add(new PhraselText()),
                accessText = access.Text(Fill, Skin.Text.Small.Sized(26).ToLeft),
                endVipTierTimer = access.Put(Countdowns.Text, Fill),
                properties = plate.Text(
                    Top(130).Inset(26, 162, 20, 0),
                    Skin.Text.Body.Sized(27).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                rewards = slots,
                moreRewardsButton = more,
                moreRewardsText = more.Text(Fill, Skin.Text.Value.Sized(30).Edged()),
                claimRewardButton = claim,
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Edged()),
                typeStateSwitch = ui.Switch("Current", "Next", "Shown", "Hidden").Show(glow, "Current"),
                claimedStateSwitch = ui.Switch("Claim", "Claimed", "Ahead", "None")
                    .Show(claim, "Claim")
                    .Show(done, "Claimed")
                    .Show(ahead, "Ahead"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimRewardButton.OnClick, () => ClaimRewardClicked?.Invoke(Model.Model));
        Listen(moreRewardsButton.OnClick, () => MoreRewardsClicked?.Invoke(Model.Model));
        foreach (var reward in rewards)
            reward.RewardClicked.Add(OnReward);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        foreach (var reward in rewards)
            reward.RewardClicked.Remove(OnReward);
    }

    void OnReward(RewardData reward) => RewardClicked?.Invoke(reward);

    protected override void OnModelChanged(
        VipTierPanelCardElementModel? oldModel,
        VipTierPanelCardElementModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.Model.Content is not { } tier)
            return;
        tierNumber.Text = tier.Number.ToString(CultureInfo.InvariantCulture);
        tierName.Setup(tier.TranslationId);
        properties.Text = string.Join('\n', tier.LifetimeRewardsTranslations.Select(key => Phrasel.GetPhrasel(key)));
        var things = tier.Reward?.UnsortedPackElementModels ?? [];
        foreach (var (index, slot) in rewards.Index())
        {
            slot.Node.Active = index < things.Count;
            if (slot.Node.Active)
                slot.Setup(ModelHandlers.PackModelHandlerInstance.Convert(things[index]));
        }
        moreRewardsButton.Node.Active = things.Count > RewardsLimit;
        moreRewardsText.Text = $"+{things.Count - RewardsLimit}";
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Model, Show);
    }

    void Show()
    {
        var tier = Model.Model;
        typeStateSwitch.ChangeState(Model.State);
        claimedStateSwitch.ChangeState(
            !AllowClaim ? "None"
            : tier.HasRewardToClaim ? "Claim"
            : tier.IsAchieved ? "Claimed"
            : "Ahead"
        );
        progressBar.Value = Math.Clamp((float)tier.Points / Math.Max(1, tier.MinPoints), 0, 1);
        progressText.Text = $"{tier.Points:N0} / {tier.MinPoints:N0}";
        var isEnding = tier is { IsCurrent: true, TimeLeft: not null };
        endVipTierTimer.Node.Active = isEnding;
        accessText.Node.Active = !isEnding;
        accessText.Text = tier.Content?.Duration is { } duration
            ? duration.AsText(includeSeconds: false, includeFinalSeconds: true)
            : Phrasel.GetPhrasel("vip.forEver");
        if (isEnding)
            endVipTierTimer.Setup(tier.TimeLeft!);
    }
}
