using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>What there is to do in the stretch that is seen.</summary>
public enum BossHuntSectionState
{
    DEFAULT = 0,
    NO_SECTION = 1,
    LOCKED = 2,
    CURRENT = 3,
    COMPLETED = 4,
    ALL_COMPLETED = 5,
}

/// <summary>The name of the hunt, how long it goes on, and the player's tickets.</summary>
public sealed class BossHuntWindowHeaderElement : Component
{
    public required TkButton windowTitleButton;
    public required Label windowTitleTextContent;
    public required TimerTextCanvas durationTimerText;
    public required BossHuntTicketCurrencyElement ticketCurrencyElement;

    public OrderedDelegate OnBuyCurrency => ticketCurrencyElement.OnBuyCurrency;
    public OrderedDelegate OnWindowTitleClicked { get; } = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        windowTitleButton.OnClick.AddListener(OnWindowTitleClicked.Invoke);
    }

    public void Show(BossHuntModel hunt)
    {
        windowTitleTextContent.Text = hunt.Title;
        if (hunt.EndTimeModel is { } end)
            durationTimerText.Setup(end);
        ticketCurrencyElement.Setup(hunt.TicketResourceModel);
    }

    public static readonly Template<BossHuntWindowHeaderElement> Element = new(
        "hunt/header",
        ui =>
        {
            ui.Place(Centre(1700, 110));
            var plate = ui.Tile(Left(900).High(84).Along(10), Skin.Small);
            plate.Icon(Left(40).High(40).Along(24), "info");
            return new()
            {
                windowTitleButton = plate,
                windowTitleTextContent = plate.Text(Fill.Inset(80, 0, 260, 0), Skin.Text.Heading.ToLeft),
                durationTimerText = plate.Put(Countdowns.Text, Right(190).High(44).Along(-46)),
                ticketCurrencyElement = ui.Put(BossHuntTicketCurrencyElement.Element, Right(230).High(60)),
            };
        }
    );
}

/// <summary>How many tickets the player has, and the way to more.</summary>
public sealed class BossHuntTicketCurrencyElement : BaseUpdatableView<ResourceModel>
{
    public required Label amountText;
    public required LoadableImage iconContent;
    public required TkButton button;

    public OrderedDelegate OnBuyCurrency { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnBuyCurrency.Invoke);
    }

    public override void OnModelUpdated()
    {
        amountText.Text = $"{Model.Amount}";
        iconContent.Setup(IconOf(Model.Id));
    }

    /// <summary>Currencies of events have a picture of their own.</summary>
    public static ILoadEntry? IconOf(string resourceId) =>
        LiveContent
            .GetResourcePackElement(LiveContent.GetEventCurrency(resourceId)?.ResourceIconId ?? resourceId)
            ?.LargeIcon?.ToDefaultEntry();

    public static readonly Template<BossHuntTicketCurrencyElement> Element = new(
        "hunt/tickets",
        ui =>
        {
            ui.Place(Centre(230, 60));
            var pill = ui.Pill(Fill, "");
            return new()
            {
                amountText = pill.Value,
                iconContent = pill.Icon.Node.Add(new LoadableImage()),
                button = pill.Plus!,
            };
        }
    );
}

/// <summary>Who waits here.</summary>
public sealed class BossHuntBossNameElement : Component
{
    public required PhraselText nameText;
    public required Node newBoss;

    public void Show(BossHuntBossContentModel? boss, bool showName, bool isNew)
    {
        nameText.Setup(
            boss is not null && showName ? boss.NameId
            : boss is null ? ""
            : "hunt.unknown"
        );
        newBoss.Active = boss is not null && showName && isNew;
    }

    public static readonly Template<BossHuntBossNameElement> Element = new(
        "hunt/boss-name",
        ui =>
        {
            ui.Place(Centre(1300, 90));
            return new()
            {
                nameText = ui.Phrase(Fill.Inset(240, 0, 240, 0), Skin.Text.FishName.Edged()),
                newBoss = ui.Chip(Right(220).High(46), Skin.Red, "hunt.new").Node.Parent!,
            };
        }
    );
}

/// <summary>The bet and the way into the fight; elsewhere on the path what stands in the way.</summary>
public sealed class BossHuntFightWidgetElement : BaseUpdatableView<BossHuntPlayerStateModel>
{
    public required TkButton fightButton;
    public required TkButton prevBetButton;
    public required TkButton nextBetButton;
    public required TkButton goBackButton;
    public required LoadableImage resourceIcon;
    public required Label scoreMultiplierText;
    public required Label betAmountText;
    public required StateSwitch<BossHuntSectionState> sectionStateSwitch;

    public OrderedDelegate OnFight { get; } = new();
    public OrderedDelegate OnPrevBet { get; } = new();
    public OrderedDelegate OnNextBet { get; } = new();
    public OrderedDelegate OnGoBack { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(fightButton.OnClick, OnFight.Invoke);
        Listen(prevBetButton.OnClick, OnPrevBet.Invoke);
        Listen(nextBetButton.OnClick, OnNextBet.Invoke);
        Listen(goBackButton.OnClick, OnGoBack.Invoke);
    }

    public override void OnModelUpdated()
    {
        prevBetButton.Interactable = !Model.IsMinBet;
        nextBetButton.Interactable = !Model.IsMaxBet;
        fightButton.Interactable = Model.SelectedBet is not null;
        if (Model.SelectedBet is not { } bet)
            return;
        resourceIcon.Setup(BossHuntTicketCurrencyElement.IconOf(Model.BossHuntModel.TicketResourceModel.Id));
        scoreMultiplierText.Text = Phrasel.GetPhrasel("event_boss_hunt_multiplier", bet.ScoreMultiplier);
        betAmountText.Text = $"{bet.ResourceCost}";
    }

    public void SetSectionState(BossHuntSectionState state) => sectionStateSwitch.Switch(state);

    public static readonly Template<BossHuntFightWidgetElement> Element = new(
        "hunt/fight",
        ui =>
        {
            ui.Place(Centre(1000, 150));
            var bet = ui.Child(Fill, "Bet");
            var panel = bet.Panel(Left(560).High(112), Skin.Small);
            var price = panel.Child(Fill.Inset(110, 0, 110, 0));
            var done = ui.Child(Fill, "All done");
            done.Panel(Centre(860, 100), Skin.Small)
                .Phrase(Fill.Inset(30, 0, 30, 0), Skin.Text.Heading, "event_boss_hunt_finished");
            var elsewhere = ui.Child(Fill, "Elsewhere");
            var locked = elsewhere
                .Panel(Left(560).High(100), Skin.Small)
                .Phrase(Fill.Inset(30, 0, 30, 0), Skin.Text.Value, "hunt.locked");
            var caught = elsewhere
                .Panel(Left(560).High(100), Skin.Small)
                .Phrase(Fill.Inset(30, 0, 30, 0), Skin.Text.Value, "hunt.done");
            return new()
            {
                prevBetButton = panel.RoundButton(Left(80).High(80).Along(16), "minus"),
                nextBetButton = panel.RoundButton(Right(80).High(80).Along(-16), "plus"),
                resourceIcon = price.Image(Spot(.5f, .5f, 72, 72).Along(-40).Up(16)),
                betAmountText = price.Text(Spot(.5f, .5f, 80, 60).Along(36).Up(16), Skin.Text.Title.Sized(50).ToLeft),
                scoreMultiplierText = price.Text(Bottom(38).Up(6), Skin.Text.Small.In(Skin.Sun)),
                fightButton = bet.Button(Right(400).High(112), Skin.Red, "hunt.fight", "hook"),
                goBackButton = elsewhere.Button(Right(400).High(92), Skin.Blue, "hunt.back", "right"),
                sectionStateSwitch = ui.Add(new StateSwitch<BossHuntSectionState>())
                    .Show(bet, BossHuntSectionState.CURRENT)
                    .Show(
                        elsewhere,
                        BossHuntSectionState.LOCKED,
                        BossHuntSectionState.COMPLETED,
                        BossHuntSectionState.NO_SECTION
                    )
                    .Show(locked.Node.Parent!, BossHuntSectionState.LOCKED)
                    .Show(caught.Node.Parent!, BossHuntSectionState.COMPLETED)
                    .Show(done, BossHuntSectionState.ALL_COMPLETED),
            };
        }
    );
}
