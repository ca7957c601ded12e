using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>How the window of the slot machines looks: the guest beside his machine, and at the right the meter, what was won, and the pulls.</summary>
static class SlotMachineLayout
{
    const float Side = 410;

    internal const float ReelsMiddle = 16,
        DrawnWidth = 180;

    [Window(typeof(SlotMachineWindowState))]
    public static readonly Template<SlotMachineWindowView> Window = new("guests/slots", Build)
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

    static SlotMachineWindowView Build(Node ui)
    {
        var frame = ui.GuestWindow();
        var room = frame.Room;
        var keeper = room.Guest(Spot(0, 0, 582, 516).Along(84).Up(176));
        // Drawn in units of its picture. At the right its lever needs more room.
        var machine = room.Child(
            Spot(0, 0, 640, 760).Turn(0, 0).Along(Layouts.RightToLeft ? 630 : 586).Up(22),
            "Machine"
        );
        (machine.KeepsSides, machine.Scale) = (true, new(1.19f));
        var behind = machine.Child(Fill, "Background").Add(new RawLoadablePrefab());
        var (reels, front, drawn, frameImage, glass) = Cabinet(machine);
        var decorations = Ornament(Fill, "Decorations");
        // Each points at the middle row.
        LoadableImage[] arrows =
        [
            Ornament(Centre(64, 64).Along(-216).Up(-33), "Arrow"),
            Ornament(Centre(64, 64).Along(248).Up(-33), "Arrow"),
        ];
        arrows[1].Node.Scale = new(-1, 1, 1);
        var (lever, arm) = Lever(machine);
        keeper.Node.Add(
            new SlotMachineAnimationComponent
            {
                [SlotMachineHook.BeforeDraw] = Feels(Mood.Plays, .8f),
                [SlotMachineHook.BeforeSlotsMerge] = Feels(Mood.Cheers, 1.4f),
                [SlotMachineHook.OnJackpot] = Feels(Mood.Cheers, 4),
            }
        );
        var left = room.Group(Left(Side));
        var right = room.Child(Right(Side), "Right");
        var meter = right.Put(SlotMachinePowerMeterView.Panel, Top(290));
        var won = right.Put(WonRewardsView.Panel, Top(290).Up(-300));
        var buttons = right.Group(Bottom(330));
        var hint = buttons.Phrase(Bottom(36), Skin.Text.Label.In(Skin.Cream).Edged(), "slots.hold");
        var draw = WheelOfFortuneLayout.Play(buttons, Bottom(120).Up(44), Skin.Green, "slots.pull", 52);
        draw.button.AsMain().enableLongPress = true;
        var stop = right.Button(Bottom(120).Up(44), Skin.Blue, "wheel.stop").AsMain();
        var bet = buttons.Button(Bottom(88).Inset(0, 0, 100, 0).Up(186), Skin.Blue);
        var stake = bet.Child(Fill.Inset(20, 0, 20, 6), "Bet");
        stake.Add(
            new HorizontalGroup
            {
                Spacing = 12,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        stake.Phrase(Fill, Skin.Text.Button.Sized(38).Edged(Skin.Blue.Deep), "slots.bet");
        var picker = left.Put(PickerView.Element, Top(84));
        // What folds out lies over it.
        picker.Node.SiblingIndex = int.MaxValue;
        return new()
        {
            picker = picker,
            machine = machine,
            frame = frameImage,
            glass = glass,
            arm = arm,
            water = frame.Ground,
            above = frame.Above,
            jackpot = frame.Above.Put(JackpotView.Scene, Fill),
            otherPriceButton = buttons.RoundButton(Spot(1, 0, 84, 84).Up(188), "refresh"),
            currencyPanel = frame.Money,
            shortcut = frame.Room.Put(ShortcutButtonView.Element, Bottom(84).Wide(620).Up(-18)),
            rewardPanel = won,
            rewardMover = ui.Add(
                new RewardMover
                {
                    targetRewards = won,
                    above = frame.Above,
                    money = frame.Money.Node,
                }
            ),
            meter = meter,
            reels = reels,
            background = behind,
            foreground = front,
            decorations = decorations,
            arrows = arrows,
            effects = ui.Add(new SlotMachineAnimationComponentLibrary()),
            drawn = drawn,
            lever = lever,
            drawButton = draw,
            disableAutoSpinButton = stop,
            autoSpinHint = hint,
            multiplierButton = bet,
            multiplierText = stake.Text(Fill, Skin.Text.Button.Sized(44).Edged(Skin.Blue.Deep)),
            infoButton = left.RoundButton(Spot(0, 0, 76, 76).Inset(0, 0, 0, 26), "info", "guests.odds"),
            title = frame.Title.Node.Get<PhraselText>() ?? frame.Title.Node.Add(new PhraselText()),
            timer = left.Put(Countdowns.Edged, Spot(0, 1, 300, 40).Inset(96, 4, 0, 0)),
            character = keeper,
            blockable = [left, buttons],
        };

        LoadableImage Ornament(At at, string name)
        {
            var image = machine.Image(at, name);
            image.Get<Picture>()!.CatchesPointer = false;
            return image;
        }

        Sequence Feels(Mood mood, float seconds) => keeper.Node.Sequence(Step.Call(() => keeper.Feel(mood, seconds)));
    }

    /// <summary>The reels stand between the machine and the lines on its glass.</summary>
    static (SlotReel[], RawLoadablePrefab, SimpleRewardElement[], LoadableImage, LoadableImage) Cabinet(Node machine)
    {
        const float Small = 382f / (3 * SlotReel.Cell);
        var frame = machine.Image(Spot(0, 1, 540, 742).Inset(68, 8, 0, 0), "Frame");
        var reels = new SlotReel[3];
        for (int i = 0; i < reels.Length; i++)
        {
            reels[i] = SlotReel.Reel.Make(machine);
            // Only now it knows that the machine keeps its sides.
            reels[i].Node.Place(Centre(SlotReel.Width, 3 * SlotReel.Cell).Along(16 + (i - 1) * 143).Up(-33));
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
        var glass = machine.Image(Spot(0, 1, 516, 146).Inset(80, 340, 0, 0), "Glass");
        var front = machine.Child(Fill, "Foreground").Add(new RawLoadablePrefab());
        var drawn = new SimpleRewardElement[reels.Length];
        for (int i = 0; i < drawn.Length; i++)
        {
            var shown = machine.Panel(Centre(DrawnWidth, DrawnWidth).Along(ReelsMiddle).Up(-33), Skin.Tile);
            drawn[i] = shown.Node.Add(
                new WheelRewardElement
                {
                    icon = shown.IconElement(Fill.Inset(16, 12, 16, 28)),
                    amountText = shown.Text(Bottom(48).Up(4), Skin.Text.Heading.Edged()),
                }
            );
        }
        return (reels, front, drawn, frame, glass);
    }

    /// <summary>
    /// At the side of the guest, who pulls it. It comes towards the player, so it grows shorter on its way down.
    /// </summary>
    static (TkButton, LoadableImage) Lever(Node machine)
    {
        var at = Layouts.RightToLeft ? Spot(1, 1, 80, 340).Along(36) : Spot(0, 1, 80, 340);
        var place = machine.Child(at.Up(-200), "Lever");
        place.Scale = new(Layouts.RightToLeft ? -1 : 1, 1, 1);
        place.Add(new HitBox());
        var picture = place.Image(Fill.Turn(.5f, .1f), "Arm");
        var arm = picture.Node;
        place.Add(
            new SlotMachineAnimationComponent
            {
                [SlotMachineHook.BeforeDraw] = place.Sequence(
                    Step.Value(1, -.35f, .22f, to => arm.Scale = new(1, to, 1), Curve.EaseIn),
                    Step.Value(-.35f, 1, .5f, to => arm.Scale = new(1, to, 1), Curve.OutBack)
                ),
            }
        );
        return (place.Add(new TkButton()), picture);
    }
}
