using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <inheritdoc cref="SlotMachineWindowState"/>
public sealed class SlotMachineWindowView : BaseView<SlotMachineWindowModel>
{
    const float Side = 410,
        Least = .7f,
        Apart = .35f,
        Slow = .9f,
        Suspense = 2.4f;

    public required CurrencyPanelView currencyPanel;
    public required ShortcutButtonView shortcut;
    public required WonRewardsView rewardPanel;
    public required RewardMover rewardMover;
    public required SlotMachinePowerMeterView meter;
    public required IReadOnlyList<SlotReel> reels;
    public required PriceButtonElement drawButton;
    public required TkButton disableAutoSpinButton;
    public required TkButton multiplierButton;
    public required Label multiplierText;
    public required TkButton infoButton;
    public required TkButton lever;
    public required Sequence pull;
    public required PhraselText title;
    public required TimerTextCanvas timer;
    public required GuestFigure character;
    public required SimpleRewardElement drawn;
    public required CanvasGroup[] blockable;
    public required SlotLights lights;

    IReadOnlyList<SlotMachineSymbolContentModel>? symbols;

    protected override void OnModelChanged(SlotMachineWindowModel? oldModel, SlotMachineWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var machine = newModel.Machine;
        title.Setup(machine.NameId);
        timer.Timestamp = machine.EndTime.Timestamp;
        character.Setup(machine.CharacterIcon);
        SetSymbols();
        meter.Show(machine.Meter);
        HideDrawn();
        ShowAutoSpin(false);
    }

    /// <summary>After some pulls a machine can have others.</summary>
    void SetSymbols()
    {
        if (symbols == Model.Machine.Config.Symbols)
            return;
        symbols = Model.Machine.Config.Symbols;
        foreach (var (index, reel) in reels.Index())
            reel.Setup(symbols, index * 2);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Multiplier, ShowBet);
    }

    void ShowBet(int multiplier)
    {
        multiplierText.Text = $"×{multiplier}";
        drawButton.Setup(
            PriceButtonModel.GetPriceButton(
                new PriceElementUpdatableModel(Model.Machine.Price.Multiple(multiplier)),
                null
            )
        );
    }

    public void BlockInput(bool block)
    {
        foreach (var group in blockable)
            group.Interactable = !block;
    }

    public void ShowAutoSpin(bool isOn)
    {
        disableAutoSpinButton.Node.Active = isOn;
        if (!isOn)
            drawButton.button.DisableLongpress();
    }

    /// <summary>They turn at once, and stop one after the other. Where much is promised the last one takes its time.</summary>
    public async Task Turn(Task<SlotMachineDrawModel> draw, CancellationToken token)
    {
        SetSymbols();
        pull.Play();
        character.Feel(Mood.Plays, .8f);
        lights.Chase(true);
        Sound.PlaySoundEffect(SoundName.SPIN_WHEEL_LOOP, true);
        try
        {
            await Task.WhenAll(
                reels.Select(
                    async (reel, index) =>
                    {
                        await reel.Spin(
                            SymbolOf(draw, index),
                            Least + index * Apart,
                            () => index == reels.Count - 1 && Promises(draw) ? Suspense : Slow,
                            token
                        );
                        // Each stops a note higher.
                        Sound.PlaySmall($"slot-stop-{Math.Min(index + 1, 3)}");
                    }
                )
            );
        }
        finally
        {
            Sound.StopSoundEffect(SoundName.SPIN_WHEEL_LOOP);
            lights.Chase(false);
        }
    }

    static bool Promises(Task<SlotMachineDrawModel> draw) =>
        draw is { IsCompletedSuccessfully: true, Result.Outcome.AdditionalSpinInLastColumn: true };

    /// <summary>None when the server has refused: whoever waits for the draw itself hears why.</summary>
    static async Task<string?> SymbolOf(Task<SlotMachineDrawModel> draw, int reel)
    {
        await Task.WhenAny(draw);
        return draw.IsCompletedSuccessfully ? draw.Result.Outcome.Reels[reel] : null;
    }

    public void Cheer(SlotMachineDrawModel result)
    {
        lights.Flash(result.Outcome.Jackpot ? 16 : 5);
        character.Feel(Mood.Cheers, result.Outcome.Jackpot ? 4 : 1.4f);
        if (result.Outcome.Jackpot)
            Sound.PlaySmall("jackpot");
        else
            Sound.PlaySoundEffect(SoundName.BINGO_HIGHLIGHT_WITH_CONFIRMATION);
        foreach (
            var same in reels.Zip(result.Outcome.Reels).GroupBy(each => each.Second).Where(each => each.Count() > 1)
        )
        foreach (var (reel, _) in same)
            reel.Cheer();
    }

    /// <summary>In front of the reels.</summary>
    public BaseRewardElement ShowDrawn(ClaimableRewardModel reward)
    {
        drawn.Setup(ModelHandlers.PackModelHandlerInstance.Convert(reward.Summary.Items[0]));
        drawn.Node.Active = true;
        return drawn;
    }

    public void HideDrawn() => drawn.Node.Active = false;

    [Window(typeof(SlotMachineWindowState))]
    public static readonly Template<SlotMachineWindowView> Window = new(
        "guests/slots",
        ui =>
        {
            var frame = ui.GuestWindow();
            var room = frame.Room;
            var keeper = room.Guest(Spot(0, 0, 582, 516).Along(84).Up(176));
            // Drawn in units of its picture.
            var machine = room.Child(Spot(0, 0, 640, 760).Turn(0, 0).Along(586).Up(22), "Machine");
            (machine.KeepsSides, machine.Scale) = (true, new(1.19f));
            var (reels, lights, drawn) = Cabinet(machine);
            var (lever, pull) = Lever(machine);
            var left = room.Group(Left(Side));
            var right = room.Child(Right(Side), "Right");
            var meter = right.Put(SlotMachinePowerMeterView.Panel, Top(290));
            var won = right.Put(WonRewardsView.Panel, Top(290).Up(-300));
            var buttons = right.Group(Bottom(330));
            buttons.Phrase(Bottom(36), Skin.Text.Label.In(Skin.Cream).Edged(), "wof_hold_to_autospin");
            var draw = WheelOfFortuneLayout.Play(buttons, Bottom(120).Up(44), Skin.Green, "slots.pull", 52);
            draw.button.enableLongPress = true;
            var stop = right.Button(Bottom(120).Up(44), Skin.Blue, "wheel.stop");
            var bet = buttons.Button(Bottom(88).Inset(0, 0, 0, 0).Up(186), Skin.Blue);
            bet.Phrase(Fill.Inset(30, 0, 150, 6), Skin.Text.Button.Sized(36).ToLeft, "slots.bet");
            return new()
            {
                currencyPanel = frame.Money,
                shortcut = frame.Room.Put(ShortcutButtonView.Element, Bottom(84).Wide(620).Up(-18)),
                rewardPanel = won,
                rewardMover = ui.Add(new RewardMover { targetRewards = won, above = frame.Above }),
                meter = meter,
                reels = reels,
                lights = lights,
                drawn = drawn,
                lever = lever,
                pull = pull,
                drawButton = draw,
                disableAutoSpinButton = stop,
                multiplierButton = bet,
                multiplierText = bet.Text(Right(140).Along(-20).Up(3), Skin.Text.Button.Sized(44).ToRight),
                infoButton = left.RoundButton(Spot(0, 0, 76, 76).Inset(0, 0, 0, 26), "info", "guests.odds"),
                title = frame.Title.Node.Get<PhraselText>() ?? frame.Title.Node.Add(new PhraselText()),
                timer = left.Put(Countdowns.Edged, Spot(0, 1, 300, 40).Inset(96, 4, 0, 0)),
                character = keeper,
                blockable = [left, buttons],
            };
        }
    )
    {
        Open = GuestVisit.Example(
            game => game.SlotMachineManager.Visit,
            game =>
            {
                game.SlotMachineManager.AvailableMachines.SlotMachines.ForEach(
                    game.SlotMachineManager.NotifySlotMachineSeen
                );
                game.SlotMachineManager.OpenSlotMachineWindow();
            }
        ),
    };

    /// <summary>The reels stand between the machine and the lines on its glass.</summary>
    static (SlotReel[], SlotLights, SimpleRewardElement) Cabinet(Node machine)
    {
        const float Small = 382f / (3 * SlotReel.Cell);
        machine.Picture(Spot(0, 1, 540, 742).Inset(68, 8, 0, 0), "guests/slots-machine").CatchesPointer = false;
        var lights = machine.Child(Fill, "Lights").Add(new SlotLights());
        var reels = new SlotReel[3];
        for (int i = 0; i < reels.Length; i++)
        {
            reels[i] = machine.Put(
                SlotReel.Reel,
                Centre(SlotReel.Width, 3 * SlotReel.Cell).Along(16 + (i - 1) * 143).Up(-33)
            );
            reels[i].Node.Scale = new(Small);
        }
        foreach (int side in (int[])[1, -1])
            machine
                .Box(
                    Centre(424, SlotReel.Cell * Small).Along(16).Up(-33 + side * SlotReel.Cell * Small),
                    Skin.Ink with
                    {
                        A = .38f,
                    }
                )
                .CatchesPointer = false;
        machine.Picture(Spot(0, 1, 516, 146).Inset(80, 340, 0, 0), "guests/slots-glass").CatchesPointer = false;
        var shown = machine.Panel(Centre(180, 180).Along(16).Up(-33), Skin.Tile);
        return (
            reels,
            lights,
            shown.Node.Add(
                new WheelRewardElement
                {
                    icon = shown.IconElement(Fill.Inset(16, 12, 16, 28)),
                    amountText = shown.Text(Bottom(48).Up(4), Skin.Text.Heading.Edged()),
                }
            )
        );
    }

    /// <summary>It comes towards the player, so it grows shorter on its way down.</summary>
    static (TkButton, Sequence) Lever(Node machine)
    {
        var place = machine.Child(Spot(0, 1, 80, 340).Inset(0, 200, 0, 0), "Lever");
        place.Add(new HitBox());
        var arm = place.Picture(Fill.Turn(.5f, .1f), "guests/slots-lever").Node;
        return (
            place.Add(new TkButton()),
            place.Sequence(
                Step.Value(1, -.35f, .22f, to => arm.Scale = new(1, to, 1), Curve.EaseIn),
                Step.Value(-.35f, 1, .5f, to => arm.Scale = new(1, to, 1), Curve.OutBack)
            )
        );
    }
}

/// <summary>The lamps over the machine.</summary>
public sealed class SlotLights : Lamps
{
    static readonly SkiaSharp.SKPoint[] places =
    [
        new(146, 152),
        new(186, 104),
        new(242, 74),
        new(430, 74),
        new(486, 104),
        new(526, 152),
    ];

    protected override float Radius(System.Numerics.Vector2 size) => 9;

    protected override IEnumerable<SkiaSharp.SKPoint> Places(System.Numerics.Vector2 size) => places;
}

/// <summary>The meter: every pull fills it, and at its mark it pays.</summary>
public sealed class SlotMachinePowerMeterView : Component
{
    const float Time = .6f;

    public required SurePanel panel;

    SlotMeter shown;

    public BaseRewardElement RewardElement => panel.reward;

    public void Show(SlotMeter meter)
    {
        shown = meter;
        panel.Node.Active = meter.Next is not null;
        if (meter.Next?.Reward?.FirstPackElement is { } next)
        {
            panel.reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(next));
            panel.title.Text = Phrasel.GetPhrasel(panel.reward.Model.TranslationId ?? "");
        }
        Tell(meter.Points);
    }

    public TkButton AllButton => panel.all;

    void Tell(float points)
    {
        panel.Tell(points, shown.Required);
        panel.left.Text = Phrasel.GetPhrasel("slots.left", shown.Required - (int)points);
    }

    public async Task Climb(SlotMeter to, CancellationToken token)
    {
        float from = shown.Points;
        shown = to;
        await Sequence.RunAsync(this, token, Step.Value(from, to.Points, Time, Tell, Curve.EaseInOut));
        token.ThrowIfCancellationRequested();
    }

    public static readonly Template<SlotMachinePowerMeterView> Panel = new(
        "guests/slot-meter",
        ui =>
        {
            ui.Place(Centre(410, 290));
            return new() { panel = ui.SurePanel("wheel.sure") };
        }
    );
}
