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

/// <summary>A tier as a card of metal: what it brings from then on, what it says welcome with, and how far it is.</summary>
public sealed class VipTierCardElement : BaseElement<VipTierPanelCardElementModel>
{
    /// <summary>Of what it says welcome with, this many things are seen at once.</summary>
    const int RewardsLimit = 2;
    const float RewardSize = .5f;

    public const float Width = 466,
        Height = 830;

    /// <summary>From the first tier on.</summary>
    static readonly string[] metals = ["bronze", "silver", "gold", "sea", "ruby", "tin"];

    public required MetalCard card;
    public required TkButton cardButton;
    public required TimerTextCanvas endVipTierTimer;
    public required IReadOnlyList<RewardElementWithAction> rewards;
    public required Node welcome;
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
            ui.Place(Centre(Width, Height));
            var rays = ui.Rays(Spot(.5f, 1, 900, 900).Up(60), Skin.Sun with { A = .3f });
            var card = ui.MetalCard(Spot(.5f, 1, MetalCard.Width, MetalCard.Height).Turn(.5f, .5f).Up(-36));
            var button = card.Node.Button(Fill, Colour.White with { A = 0 });
            var crown = card.Picture(Spot(0, 1, 120, 120).Inset(-44, -34, 0, 0), "rewards/vip");
            (crown.CatchesPointer, crown.Node.Euler) = (false, new(0, 0, 18));
            var welcome = ui.Child(Bottom(84), "Welcome");
            welcome.Add(new HorizontalGroup { Spacing = 4, Align = new(.5f, .5f) });
            var slots = new RewardElementWithAction[RewardsLimit];
            for (int i = 0; i < RewardsLimit; i++)
            {
                var place = welcome.Child(Centre(180 * RewardSize, 84), "Gift");
                slots[i] = place.Put(RewardElements.Bare, Centre(180, 200));
                slots[i].Node.Scale = new(RewardSize, RewardSize, 1);
            }
            var more = welcome.Button(Centre(84, 56), Skin.Blue);
            var claim = ui.Button(Bottom(84).Inset(40, 0, 40, 0), Skin.Gold, "vip.welcome", "gift");
            // Above the ribbon of a chest with a choice.
            var bar = ui.Bar(Bottom(34).Inset(50, 0, 50, 0).Up(106), Skin.Gold);
            var done = ui.Icon(Bottom(70).Wide(70).Up(6), "check");
            return new()
            {
                card = card,
                cardButton = button,
                endVipTierTimer = card.TimeLeft,
                rewards = slots,
                welcome = welcome,
                moreRewardsButton = more,
                moreRewardsText = more.Text(Fill, Skin.Text.Value.Sized(28).Edged()),
                claimRewardButton = claim,
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Edged()),
                // The own one lies in front, the others lean further and further.
                typeStateSwitch = ui.Switch("Current", "Next", "Shown", "Hidden")
                    .Show(rays, "Current")
                    .Show(crown, "Current")
                    .Change(
                        card.Node,
                        c => c.Euler.Z,
                        (c, lean) => c.Euler = new(0, 0, lean),
                        null,
                        0f,
                        ("Current", 2.2f),
                        ("Next", -1.4f),
                        ("Hidden", -3f)
                    )
                    .Change(
                        card.Node,
                        c => c.Scale.X,
                        (c, size) => c.Scale = new(size, size, 1),
                        null,
                        .94f,
                        ("Current", 1.04f)
                    ),
                claimedStateSwitch = ui.Switch("Claim", "Claimed", "Ahead", "None")
                    .Show(claim, "Claim")
                    .Show(done, "Claimed")
                    .Show(bar, "Ahead")
                    .Show(welcome, "Ahead", "None"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimRewardButton.OnClick, () => ClaimRewardClicked?.Invoke(Model.Model));
        Listen(moreRewardsButton.OnClick, () => MoreRewardsClicked?.Invoke(Model.Model));
        Listen(cardButton.OnClick, Explain);
        foreach (var reward in rewards)
            reward.RewardClicked.Add(OnReward);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        foreach (var reward in rewards)
            reward.RewardClicked.Remove(OnReward);
    }

    void Explain() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                cardButton,
                string.Join(
                    '\n',
                    Model.Model.Content!.LifetimeRewardsTranslations.Select(key => Phrasel.GetPhrasel(key))
                ),
                isPhraselText: false
            ),
            nonBlocking: true
        );

    void OnReward(RewardData reward) => RewardClicked?.Invoke(reward);

    protected override void OnModelChanged(
        VipTierPanelCardElementModel? oldModel,
        VipTierPanelCardElementModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.Model.Content is not { } tier)
            return;
        card.Show(
            metals[Math.Clamp(tier.Number - 1, 0, metals.Length - 1)],
            Phrasel.GetPhrasel(tier.TranslationId),
            [.. Gains(tier.LifetimeRewards)]
        );
        var things = tier.Reward?.UnsortedPackElementModels ?? [];
        foreach (var (index, slot) in rewards.Index())
        {
            slot.Node.Parent!.Active = index < things.Count;
            if (index < things.Count)
                slot.Setup(ModelHandlers.PackModelHandlerInstance.Convert(things[index]));
        }
        moreRewardsButton.Node.Active = things.Count > RewardsLimit;
        moreRewardsText.Text = $"+{things.Count - RewardsLimit}";
    }

    static IEnumerable<CardGain> Gains(VipTierLifetimeRewardContentModel brings)
    {
        foreach (
            var (share, icon, key) in new[]
            {
                (brings.BonusSC, "icons/coin", "vip.gain.coins"),
                (brings.BonusBuffs, "icons/helper-scent", "vip.gain.helpers"),
                (brings.BonusLures, "icons/lure", "vip.gain.cards"),
                (brings.BonusHC, "icons/pearl", "vip.gain.pearls"),
            }
        )
            if (share > 0)
                yield return new(
                    LoadEntry.CreateFromResource(icon),
                    Phrasel.Values.AddPercentConverter.Convert(
                        (share * 100).ToString("0.##", CultureInfo.CurrentCulture)
                    ),
                    Phrasel.GetPhrasel(key)
                );
        if (brings.MultiFishingMultipliers is { Count: > 0 } hooks && !Game.Instance.MultiFishingManager.Model.IsClosed)
            yield return new(
                LoadEntry.CreateFromResource("icons/fish"),
                hooks.Max().ToString(CultureInfo.CurrentCulture),
                Phrasel.GetPhrasel("vip.gain.fish")
            );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Model, Show);
        // Only that one hears of new points.
        ModelObserver.Observe(Model.Current, Show);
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
        card.Time.Node.Active = !isEnding;
        card.Time.Text = tier.Content?.Duration?.AsText() ?? Phrasel.GetPhrasel("vip.forEver");
        if (isEnding)
            endVipTierTimer.Setup(tier.TimeLeft!);
    }
}
