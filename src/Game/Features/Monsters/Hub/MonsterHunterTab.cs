using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>The hunter's page: what was caught last, the bet, and the way into a hunt.</summary>
public sealed class MonsterHunterController : BaseController<MonsterHunterTabView, MonsterSpotModel, MonstersContext>
{
    readonly UpdatableModel<string?> suggestedVoucher = new(null);
    readonly SelectableCurrencyPanelController currencyPanelController;
    readonly GenericPriceManipulatorController priceManipulationController = new();
    readonly GenericThresholdCashbackController cashbackController = new();
    GenericPriceManipulatorModel bet = null!;

    public MonsterHunterController() => currencyPanelController = new(suggestedVoucher);

    MonstersManager Monsters => Context.Game.MonstersManager;
    ResourcesModel Wallet => Context.Game.PlayerManager.Player.Resources;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(cashbackController, View.cashbackPanelView, Model.CashBackModel);
        bet = new(Model.Content.AllowedBetsMultipliers, Model.Content.Shortcut);
        var vouchers = Model.Content.FishingVouchers.Select(voucher => Wallet.GetOrCreateResource(voucher.ResourceId));
        var usable = vouchers.ToLookup(IsAvailable);
        if (usable[true].FirstOrDefault() is { } first)
            Bet(first);
        SetupChild(priceManipulationController, View.priceManipulatorView, bet);
        SetupChild(currencyPanelController, View.currencyPanelView, new([.. usable[true]], [.. usable[false]]));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        ModelObserver.Observe(Model.AllMonstersModel, Show);
        ModelObserver.Observe(Model.AvailabilityModel.Status, _ => Show());
        ModelObserver.Observe(Context.CurrentlySelectedMonster, OnSelectedMonsterChange);
        ModelObserver.Observe(currencyPanelController.SelectedResource, OnSelectedChange);
        foreach (var voucher in Model.Content.FishingVouchers)
            ModelObserver.Observe(Wallet.GetOrCreateResource(voucher.ResourceId), Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.playButton.OnClick, OnPlayClicked);
        Dispatcher.RegisterEvent(cashbackController.RequestRewardClaim, RequestCashbackRewardClaim);
        Dispatcher.RegisterEvent(currencyPanelController.OnSelectedCurrencyChanged, TryChangeSelectedVoucher);
    }

    /// <summary>Whoever looks at a monster has the ticket at hand that brings it.</summary>
    void OnSelectedMonsterChange(MonsterModel? monster)
    {
        suggestedVoucher.Value = Model
            .Content.FishingVouchers.FirstOrDefault(voucher => voucher.Id == monster?.SuggestedVoucherId)
            ?.ResourceId;
        Show();
    }

    void OnSelectedChange(ResourceModel? voucher)
    {
        if (voucher is not null && bet.Currency != voucher)
            Bet(voucher);
    }

    bool IsAvailable(ResourceModel resource) =>
        // Before the first answer nobody knows, and nothing is locked.
        Model.VoucherAvailabilityModel.AvailableVouchers.Count == 0
        || Model.Content.FishingVouchers.Any(voucher =>
            voucher.ResourceId == resource.Id && Model.VoucherAvailabilityModel.AvailableVouchers.Contains(voucher.Id)
        );

    void TryChangeSelectedVoucher((ResourceModel? Resource, Action<bool, string> Answer) wish)
    {
        if (wish.Resource is null)
            return;
        var isAvailable = IsAvailable(wish.Resource);
        wish.Answer(isAvailable, isAvailable ? "" : "monster_rarity_not_found");
        if (isAvailable && bet.Currency != wish.Resource)
            Bet(wish.Resource);
    }

    /// <summary>As much as last time, if there is so much.</summary>
    void Bet(ResourceModel resource)
    {
        bet.ElementName.Value = Least(resource);
        bet.Update(resource);
        bet.RestoreMultiplier(
            Math.Clamp(resource.Amount, 1, Math.Max(1, Model.VoucherAvailabilityModel.LastVoucherBet))
        );
    }

    /// <summary>Where there are several kinds of tickets: what this one brings at least.</summary>
    string Least(ResourceModel ticket) =>
        Model.Content.FishingVouchers is { Count: > 1 } kinds
        && kinds.First(each => each.ResourceId == ticket.Id) is { MinimalRequiredRarity: { } rarity }
            ? Phrasel.GetPhrasel(
                "monsters.atLeast",
                Phrasel.GetPhrasel(LiveContent.GetFishRarity(rarity).RarityNamePhraselId)
            )
            : "";

    /// <summary>One that does not come yet can't be hunted: whoever looks at it sees why.</summary>
    bool CanHunt =>
        Model.AvailabilityModel.Status.Value == MonsterSpotStatus.ACTIVE
        && Context.CurrentlySelectedMonster.Value is not { LockModel.HasLock: true };

    void Show() => View.Show(Model, CanHunt);

    async Task OnPlayClicked()
    {
        if (!CanHunt)
            return;
        var (voucher, amount) = priceManipulationController.GetPriceData();
        if (voucher is null || voucher.Amount < amount)
        {
            Context.OpenMissing(voucher?.Id ?? Model.Content.FishingVouchers[0].ResourceId);
            return;
        }
        await Context.ExplainFight(Model.Content);
        Context.MinigameStarted.Invoke();
        Monsters.RunMinigame(new(Model.Id, Model.Content.MinigameFisheryId, voucher.Id, amount));
    }

    async Task RequestCashbackRewardClaim(GenericThresholdCashbackModel cashback)
    {
        if (cashback.NextCashbackReward is not { } next)
            return;
        var reward = await Monsters.ClaimCashBackReward(next, Model.Id);
        cashback.Claim(next);
        MainThread.Forget(Monsters.RefreshMonsterSpots(Model.Id));
        await Context.Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
    }
}

/// <inheritdoc cref="MonsterHunterController"/>
public sealed class MonsterHunterTabView : BaseView<MonsterSpotModel>
{
    public required PhraselText fisheryName;
    public required Label caughtMonstersText;
    public required ModelDisplay monster;
    public required TkButton playButton;
    public required Node hunting;
    public required Label over;

    /// <summary>When they come back.</summary>
    public required Node next;
    public required GenericThresholdCashbackView cashbackPanelView;
    public required CurrencyPanelView currencyPanelView;
    public required GenericPriceManipulatorView priceManipulatorView;

    string shown = "";

    public void Show(MonsterSpotModel spot, bool canHunt)
    {
        var monsters = spot.AllMonstersModel;
        var isOver = spot.AvailabilityModel.Status.Value != MonsterSpotStatus.ACTIVE;
        fisheryName.Setup(LiveContent.GetFishery(spot.Id)!.NoNumberTranslationId);
        caughtMonstersText.Text = Phrasel.GetPhrasel("monsters.caughtOf", monsters.Caught, monsters.Count);
        hunting.Active = !isOver;
        over.Node.Active = isOver;
        over.Text = Phrasel.GetPhrasel(
            spot.AvailabilityModel.Status.Value == MonsterSpotStatus.APPROACHING ? "monsters.soon" : "monsters.over"
        );
        cashbackPanelView.Node.Active = spot.CashBackModel.RewardModels.Count > 0;
        next.Active = spot.AvailabilityModel.Status.Value == MonsterSpotStatus.FINISHED;
        playButton.Interactable = canHunt;
        // The rarest one that the player has, else that which comes first.
        var hero =
            monsters.Monsters.Values.LastOrDefault(each => each.Caught) ?? monsters.Monsters.Values.FirstOrDefault();
        if (hero is null || hero.FishModel.Path == shown)
            return;
        shown = hero.FishModel.Path;
        monster.Show(hero.Content, hero.FishModel);
    }

    public static readonly Template<MonsterHunterTabView> Page = new(
        "monsters/hunter",
        ui =>
        {
            ui.Place(Centre(950, 900));
            ui.Rays(Centre(860, 860).Up(30), Colour.Hex("#BDEBF5") with { A = .22f });
            var monster = ui.Child(Centre(800, 470).Up(40), "Monster").Add(new ModelDisplay());
            var name = ui.Phrase(Top(84).Inset(24, 0, 120, 0).Up(-10), Skin.Text.Title.Sized(84).ToLeft.Edged());
            var hunting = ui.Child(Bottom(250), "Hunt");
            var (hunt, stake) = Stake(hunting, "monsters.hunt");
            return new()
            {
                fisheryName = name,
                caughtMonstersText = ui.Text(
                    Top(46).Inset(28, 0, 120, 0).Up(-94),
                    Skin.Text.Value.Sized(36).ToLeft.Edged()
                ),
                monster = monster,
                playButton = hunt,
                hunting = hunting,
                over = ui.Text(Bottom(80).Up(70), Skin.Text.Title.Sized(52).Edged()),
                next = ui.Phrase(Bottom(44).Up(30), Skin.Text.Value.Sized(34).Edged(), "monsters.over.next").Node,
                cashbackPanelView = ui.Put(
                    GenericThresholdCashbackView.Panel,
                    Spot(0, 0, 420, 130).Inset(30, 0, 0, 190)
                ),
                currencyPanelView = ui.Put(SelectableWalletElementView.Panel, Spot(1, 0, 400, 64).Inset(0, 0, 60, 210)),
                priceManipulatorView = stake,
            };
        }
    );

    /// <summary>The button that begins a fight, with its bet on it.</summary>
    internal static (TkButton Hunt, GenericPriceManipulatorView Bet) Stake(Node place, string key)
    {
        var hunt = place.Button(Bottom(118).Wide(560).Up(52), Skin.Red);
        hunt.AsMain();
        var (ticket, amount) = Prices.Row(hunt, key, Skin.Text.Button.Sized(56).Edged(Skin.Red.Deep));
        var room = ticket.Get<LayoutItem>()!;
        var usual = room.Preferred;
        var bet = new GenericPriceManipulatorView
        {
            subtractsButton = place.RoundButton(Spot(0, 0, 84, 84).Inset(86, 0, 0, 70), "minus"),
            addButton = place.RoundButton(Spot(1, 0, 84, 84).Inset(0, 0, 86, 70), "plus"),
            resourceIcon = ticket,
            resourceAmount = amount,
            elementTextName = place.Text(Bottom(38).Up(172), Skin.Text.Value.Sized(30).Edged()),
            multiplierDescriptionText = place.Text(Bottom(42), Skin.Text.Small.Sized(30).Edged()),
            bumpAnimationController = place.Sequence(
                Step.Scale(amount, 1.3f, .1f, Curve.EaseOut),
                Step.Scale(amount, 1, .2f, Curve.OutBack)
            ),
            showPanelStateSwitch = place.Child().Switch("on", "off").Tint(amount, Colour.White, ("off", Skin.Hot)),
            // Who dares more sees a larger ticket.
            superBetStateSwitch = place
                .Child()
                .Switch("bet_tier_0", "bet_tier_1", "bet_tier_2", "bet_tier_3")
                .Change(
                    room,
                    r => r.Preferred,
                    (r, size) => r.Preferred = size,
                    Blends.Pair,
                    usual,
                    ("bet_tier_1", usual * 1.15f),
                    ("bet_tier_2", usual * 1.3f),
                    ("bet_tier_3", usual * 1.45f)
                )
                .Blend(.14f, Curve.EaseOut),
        };
        return (hunt, place.Add(bet));
    }
}

/// <summary>What comes back for the tickets that were bet.</summary>
public sealed class GenericThresholdCashbackController
    : BaseController<GenericThresholdCashbackView, GenericThresholdCashbackModel, MonstersContext>
{
    public OrderedDelegate<GenericThresholdCashbackModel> RequestRewardClaim { get; } = new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdatePanel);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, () => RequestRewardClaim.Invoke(Model));
        Dispatcher.RegisterEvent(View.reward.RewardClicked, OnRewardClicked);
    }

    /// <summary>What can be taken is taken, all else explained.</summary>
    void OnRewardClicked(RewardData reward)
    {
        if (Model.GetAmountNotification() > 0)
            RequestRewardClaim.Invoke(Model);
        else
            Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);
    }

    void UpdatePanel() => View.Show(Model);
}

/// <inheritdoc cref="GenericThresholdCashbackController"/>
public sealed class GenericThresholdCashbackView : BaseView<GenericThresholdCashbackModel>
{
    public required RewardElementWithAction reward;
    public required Label title;
    public required Bar progressBar;
    public required Label cashBackProgressText;
    public required TkButton claimButton;

    [States("on", "off")]
    public required TarnhookStateSwitch allRewardsClaimedStateSwitch;

    public void Show(GenericThresholdCashbackModel cashback)
    {
        if (cashback.NextCashbackReward is not { } next)
            return;
        if (LiveContent.GetReward(next.RewardId)?.FirstPackElement is { } element)
            reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(element));
        title.Text = Phrasel.GetPhrasel("monsters.cashback", next.RequiredPoints);
        cashBackProgressText.Text = Phrasel.GetPhrasel("monsters.of", next.AchievedPoints, next.RequiredPoints);
        progressBar.Value = (float)next.AchievedPoints / next.RequiredPoints;
        claimButton.Node.Active = next is { ReadyToClaim: true, IsClaimed: false };
        // It lies behind the button.
        progressBar.Node.Active = !claimButton.Node.Active;
        allRewardsClaimedStateSwitch.Show(next.IsClaimed);
    }

    public static readonly Template<GenericThresholdCashbackView> Panel = new(
        "monsters/cashback",
        ui =>
        {
            ui.Place(Centre(420, 130));
            var reward = ui.Put(RewardElements.Bare, Spot(0, .5f, 180, 200).Along(-22));
            reward.Node.Scale = new(.72f);
            var bar = ui.Bar(Spot(0, 0, 270, 40).Inset(146, 0, 0, 22), Skin.Gold);
            var tick = ui.Icon(Spot(0, 0, 54, 54).Inset(96, 0, 0, 4), "check");
            return new()
            {
                reward = reward,
                title = ui.Text(Spot(0, 1, 270, 44).Inset(150, 20, 0, 0), Skin.Text.Value.Sized(30).ToLeft.Edged()),
                progressBar = bar,
                cashBackProgressText = bar.Text(Fill, Skin.Text.Value.Sized(28).Edged()),
                claimButton = ui.Button(Spot(0, 0, 270, 64).Inset(146, 0, 0, 8), Skin.Gold, "claim"),
                allRewardsClaimedStateSwitch = ui.Switch("on", "off").Show(tick, "on"),
            };
        }
    );
}
