using Tarnhook.Content;
using Tarnhook.Features.Village;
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

/// <summary>How long the hunt goes on, and the player's tickets. Its boss has his name beside him.</summary>
public sealed class BossHuntWindowHeaderElement : Component
{
    public required TkButton helpButton;
    public required Label windowTitleTextContent;
    public required TimerTextCanvas durationTimerText;
    public required BossHuntTicketCurrencyElement ticketCurrencyElement;

    public OrderedDelegate OnBuyCurrency => ticketCurrencyElement.OnBuyCurrency;
    public OrderedDelegate OnWindowTitleClicked { get; } = new();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        helpButton.OnClick.AddListener(OnWindowTitleClicked.Invoke);
    }

    public void Show(BossHuntModel hunt)
    {
        windowTitleTextContent.Text = Phrasel.GetPhrasel("hunt.help");
        durationTimerText.Node.Active = hunt.EndTimeModel is not null;
        if (hunt.EndTimeModel is { } end)
            durationTimerText.Setup(end);
        ticketCurrencyElement.Setup(hunt.TicketResourceModel);
    }

    public static readonly Template<BossHuntWindowHeaderElement> Element = new(
        "hunt/header",
        ui =>
        {
            ui.Place(Centre(1700, 80));
            // One behind the other, as long as the title may be.
            var row = ui.Child(Fill.Inset(0, 0, 250, 0), "Title");
            row.Add(
                new HorizontalGroup
                {
                    Spacing = 26,
                    Align = new(0, .5f),
                    ControlWidth = true,
                }
            );
            var title = row.Text(Left(700).High(80), Skin.Text.Title.ToLeft.Edged());
            var time = row.Put(Countdowns.Edged, Centre(210, 40));
            time.Node.Add(new LayoutItem { Preferred = new(170, -1) });
            // The place to press is larger than the sign.
            var help = row.Button(Centre(80, 80), Colour.White with { A = 0 });
            help.Node.Add(new LayoutItem { Preferred = new(80, -1) });
            help.Icon(Centre(54, 54), "info");
            return new()
            {
                helpButton = help,
                windowTitleTextContent = title,
                durationTimerText = time,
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
    public required ResourceAnimationTarget animationTarget;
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
        animationTarget.Ids.Add(Model.Id);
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
                animationTarget = pill.Icon.Node.Add(new ResourceAnimationTarget()),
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
        newBoss.Active = boss is not null && isNew;
    }

    public static readonly Template<BossHuntBossNameElement> Element = new(
        "hunt/boss-name",
        ui =>
        {
            ui.Place(Centre(700, 170));
            return new()
            {
                nameText = ui.Phrase(Top(100), Skin.Text.FishName.ToLeft.Edged()),
                newBoss = ui.Chip(Spot(0, 0, 230, 54), Skin.Red, "hunt.new").Node.Parent!,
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
    public required Label bossHuntCompleteText;
    public required Node othersBite;
    public required PhraselText passedText;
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
        othersBite.Active = Model.BossHuntModel.OthersBite;
        bossHuntCompleteText.Text = $"{Phrasel.GetPhrasel("event_boss_hunt_finished")} <sprite name=check>";
        prevBetButton.Interactable = !Model.IsMinBet;
        nextBetButton.Interactable = !Model.IsMaxBet;
        fightButton.Interactable = Model.SelectedBet is not null;
        if (Model.SelectedBet is not { } bet)
            return;
        resourceIcon.Setup(BossHuntTicketCurrencyElement.IconOf(Model.BossHuntModel.TicketResourceModel.Id));
        scoreMultiplierText.Text = Phrasel.GetPhrasel("event_boss_hunt_multiplier", bet.ScoreMultiplier);
        betAmountText.Text = $"{bet.ResourceCost}";
    }

    /// <param name="stillBites">The boss that is seen there can be met further on.</param>
    public void SetSectionState(BossHuntSectionState state, bool stillBites)
    {
        sectionStateSwitch.Switch(state);
        passedText.Setup(stillBites ? "hunt.missed" : "hunt.done");
    }

    public static readonly Template<BossHuntFightWidgetElement> Element = new(
        "hunt/fight",
        ui =>
        {
            ui.Place(Centre(1500, 116));
            var bet = ui.Child(Fill, "Bet");
            var fight = bet.Button(Centre(540, 108), Skin.Red);
            var (ticket, amount) = Prices.Row(fight, "hunt.fight", Skin.Text.Button.Sized(54).Edged(Skin.Red.Deep));
            var words = Skin.Text.Heading.Edged() with { Wrap = true };
            var elsewhere = ui.Child(Fill, "Elsewhere");
            var locked = elsewhere.Phrase(Left(500).Along(20), words.ToRight, "hunt.locked");
            var passed = elsewhere.Phrase(Left(500).Along(20), words.ToRight, "hunt.done");
            var done = ui.Text(Fill, words);
            return new()
            {
                prevBetButton = bet.RoundButton(Centre(80, 80).Along(-340), "minus"),
                nextBetButton = bet.RoundButton(Centre(80, 80).Along(340), "plus"),
                resourceIcon = ticket,
                betAmountText = amount,
                bossHuntCompleteText = done,
                othersBite = bet.Phrase(
                    Centre(270, 108).Along(-545),
                    Skin.Text.Value.ToRight.Edged() with
                    {
                        Wrap = true,
                    },
                    "hunt.others"
                ).Node,
                passedText = passed,
                scoreMultiplierText = bet.Text(Centre(300, 60).Along(560), Skin.Text.Value.ToLeft.Edged()),
                fightButton = fight.AsMain(),
                goBackButton = elsewhere.Button(Centre(400, 96), Skin.Blue, "hunt.back", "right"),
                sectionStateSwitch = ui.Add(new StateSwitch<BossHuntSectionState>())
                    .Show(bet, BossHuntSectionState.CURRENT)
                    .Show(
                        elsewhere,
                        BossHuntSectionState.LOCKED,
                        BossHuntSectionState.COMPLETED,
                        BossHuntSectionState.NO_SECTION
                    )
                    .Show(locked.Node, BossHuntSectionState.LOCKED)
                    .Show(passed.Node, BossHuntSectionState.COMPLETED)
                    .Show(done.Node, BossHuntSectionState.ALL_COMPLETED),
            };
        }
    );
}
