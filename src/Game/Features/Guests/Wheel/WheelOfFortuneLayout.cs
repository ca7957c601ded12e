using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>How the window of the wheels looks: the guest, his wheel, and at the right what is sure, what was won, and the spins.</summary>
static class WheelOfFortuneLayout
{
    const float Wheel = 860,
        Side = 410;

    [Window(typeof(WheelOfFortuneWindowState))]
    public static readonly Template<WheelOfFortuneMainView> Window = new("guests/wheel", Build)
    {
        Open = GuestVisit.Example(game => game.WheelOfFortuneManager.Visit),
    };

    static WheelOfFortuneMainView Build(Node ui)
    {
        var frame = ui.GuestWindow();
        var room = frame.Room;
        var middle = room.Child(Centre(Wheel, Wheel).Up(4), "Wheel").Add(new CanvasGroup());
        var keeper = room.Guest(Spot(0, .5f, 560, 572).Along(54).Up(-114));
        var left = room.Group(Left(Side));
        var picker = left.Put(PickerView.Element, Top(84));
        // What folds out lies over it.
        picker.Node.SiblingIndex = int.MaxValue;
        var odds = left.RoundButton(Spot(0, 0, 76, 76).Inset(0, 0, 0, 26), "info", "guests.odds");

        var help = left.RoundButton(Spot(0, 0, 76, 76).Inset(96, 0, 0, 26), "help");

        var right = room.Child(Right(Side), "Right");
        var sure = right.Put(WheelOfFortuneSpecialRewardView.Panel, Top(290));
        var won = right.Put(WonRewardsView.Panel, Top(290).Up(-300));
        var buttons = right.Group(Bottom(330));
        // With several wheels the time stands beside their names.
        var alone = left.Child(Top(84), "Time");
        var timer = alone.Put(Countdowns.Edged, Left(300).High(40).Along(30));
        var hint = buttons.Phrase(Bottom(36).Up(0), Skin.Text.Label.In(Skin.Cream).Edged(), "wof_hold_to_autospin");
        var spin = Play(buttons, Bottom(120).Up(44), Skin.Green, "wheel.spin", 52);
        spin.button.AsMain();
        // It is pressed while all else is shut.
        var stop = right.Button(Bottom(120).Up(44), Skin.Blue, "wheel.stop").AsMain();
        stop.Node.Active = false;
        var bet = buttons.Child(Bottom(92).Up(186), "Bet");
        var many = Play(bet, Fill.Inset(0, 0, 100, 0), Skin.Green, "", 36);
        var change = bet.RoundButton(Right(84).High(84), "refresh");
        var spinsLeft = buttons.Text(Bottom(40).Up(290), Skin.Text.Label);
        var vip = frame.Stage.Chip(Spot(0, 1, 90, 40).Inset(460, 92, 0, 0), Skin.Gold, "wheel.vip");
        var all = room.Button(Spot(.5f, 0, 240, 56), Skin.Grey, "wheel.all");
        // What has been won can be taken at any time, also while nothing else reacts.
        return new()
        {
            currencyPanelView = frame.Money,
            wheelTitle = frame.Title.Node.Get<PhraselText>() ?? frame.Title.Node.Add(new PhraselText()),
            timerToWofEnd = timer,
            characterImage = keeper,
            specialRewardView = sure,
            pickerView = picker,
            rewardsPanelView = won,
            spinsPanel = Disc(middle),
            wheelChangeAnimator = middle.Node.Add(new WheelOfFortuneWheelChangeAnimator()),
            rewardMover = ui.Add(
                new RewardMover
                {
                    targetRewards = won,
                    above = frame.Above,
                    money = frame.Money.Node,
                }
            ),
            oddsButton = odds,
            tooltipButton = help,
            spinButton = spin,
            spinButtonStop = stop,
            multispinButton = many,
            betAmountText = many.Below<Label>()!,
            changeBetButton = change,
            autospinTooltipText = hint,
            spinsLeftText = spinsLeft,
            getAllRewardsButtonDebug = all,
            blockableCanvasGroups = [left, buttons],
            holdToAutospinSwitch = Switch(ui, "Hold", hint),
            isVipLabelSwitch = Switch(ui, "Vip", vip.Node.Parent!),
            multiSpinEnabledSwitch = Switch(ui, "Bets", bet),
            showMultiselectDropdownSwitch = Switch(ui, "Several", picker).Show(alone, "OFF"),
            spinsLeftSwitch = Switch(ui, "Spins left", spinsLeft),
            backgroundImage = frame.Ground,
            waterEffectsSwitch = Switch(ui, "Water", WaterGlint.Several(frame.Ground)),
        };
    }

    static TarnhookStateSwitch Switch(Node ui, string name, INode part) =>
        ui.Child(Fill, name).Switch("ON", "OFF").Show(part, "ON");

    /// <summary>What it does, and what that costs.</summary>
    public static PriceButtonElement Play(INode ui, At at, Tone tone, string key, float size)
    {
        var button = ui.Button(at, tone);
        button.timeToLongPress = .7f;
        var price = button.Put(Prices.Tag, Fill.Inset(20, 0, 20, 6));
        price.amountText.Style = Skin.Text.Button.Sized(size).Edged(tone.Deep);
        var word = Prices.Word(price, price.amountText.Style);
        if (key.Length > 0)
            word.Node.Add(new PhraselText { TranslationId = key });
        return button.Node.Add(new PriceButtonElement { button = button, priceElement = price });
    }

    static WheelOfFortuneSpinMechanismView Disc(INode at)
    {
        var ui = at.Child(Fill, "Spins");
        var shine = ui.Rays(Centre(1500, 1500), Skin.Gold.Light);
        var glow = shine.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
        ui.Child(Fill, "Rim").Add(new WheelRim());
        var lights = ui.Child(Fill, "Lights").Add(new WheelLights());
        float rim = Wheel * (WheelLights.Width + .012f);
        var inside = Centre(Wheel - 2 * rim, Wheel - 2 * rim);
        var disc = ui.Child(inside, "Disc").Add(new WheelFace());
        var contents = ui.Child(inside, "Contents");
        var shadow = ui.Child(inside, "Shadow").Add(new Sector { Colour = Skin.Ink with { A = .6f } });
        ui.Child(Centre(150, 150), "Hub").Add(new WheelHub());
        var pointer = ui.Child(Spot(.5f, 1, 74, 108).Turn(.5f, .75f).Up(36), "Pointer").Add(new WheelPointer());
        var skip = ui.Button(Bottom(84).Wide(260).Up(-20), Skin.Blue, "wheel.skip");
        return ui.Add(
            new WheelOfFortuneSpinMechanismView
            {
                spinningElement = disc,
                contents = contents,
                wheelOfFortuneShadower = shadow.Node.Add(
                    new WheelOfFortuneShadowerCanvas { circlePartImageFill = shadow }
                ),
                skipAnimationsButton = skip,
                showSkipAnimationButtonStateSwitch = ui.Switch("on", "off").Show(skip, "on"),
                lights = lights,
                pointer = pointer,
                glory = ui.Sequence(
                    Step.Fade(glow, .75f, .25f),
                    Step.Join(Step.Turn(shine, new(0, 0, 70), 3.2f, Curve.Line)),
                    Step.Insert(2.2f, Step.Fade(glow, 0, 1))
                ),
            }
        );
    }
}
