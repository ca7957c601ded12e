using Tarnhook.Assets;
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
    const float Least = .7f,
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
    public required PhraselText autoSpinHint;
    public required TkButton multiplierButton;
    public required Label multiplierText;
    public required TkButton infoButton;
    public required TkButton lever;
    public required PhraselText title;
    public required TimerTextCanvas timer;
    public required GuestFigure character;

    /// <summary>In front of the reels: as many of them as a pull has brought things.</summary>
    public required IReadOnlyList<SimpleRewardElement> drawn;
    public required CanvasGroup[] blockable;
    public required JackpotView jackpot;
    public required PickerView picker;

    /// <summary>The machine with all that is on it.</summary>
    public required Node machine;
    public required LoadableImage frame;
    public required LoadableImage glass;
    public required LoadableImage arm;

    /// <summary>What a design may add: scenes behind and in front of the reels, more pictures, arrows at the middle row.</summary>
    public required RawLoadablePrefab background;
    public required RawLoadablePrefab foreground;
    public required LoadableImage decorations;
    public required IReadOnlyList<LoadableImage> arrows;
    public required SlotMachineAnimationComponentLibrary effects;
    public required GroundFace water;

    /// <summary>Pays pulls in the other way that there is.</summary>
    public required TkButton otherPriceButton;

    /// <summary>Over everything else.</summary>
    public required Node above;

    const float Beside = 1500,
        SlideTime = .32f;

    IReadOnlyList<SlotMachineSymbolContentModel>? symbols;

    protected override void OnModelChanged(SlotMachineWindowModel? oldModel, SlotMachineWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        ShowMachine();
        ShowAutoSpin(false);
    }

    /// <summary>The one that is chosen, in its own look.</summary>
    public void ShowMachine()
    {
        var chosen = Model.Machine;
        title.Setup(chosen.NameId);
        timer.Timestamp = chosen.EndTime.Timestamp;
        character.Setup(chosen.CharacterIcon);
        frame.Setup(chosen.Content.FrameIcon.ToDefaultEntry());
        glass.Setup(chosen.Content.SlotBackgroundIcon.ToDefaultEntry());
        arm.Setup(chosen.Content.RollerIcon.ToDefaultEntry());
        background.Setup(chosen.Content.BackgroundPrefab.ToDefaultEntry());
        var own = chosen.Content.ForegroundPrefab.ToDefaultEntry();
        foreground.Setup(Templates.Find(own.Path) is null ? SlotLights.Usual : own);
        Adorn(decorations, chosen.Content.DecorationsIcon);
        foreach (var arrow in arrows)
            Adorn(arrow, chosen.Content.ArrowIcon);
        water.Show(chosen.Content.MainBackgroundIcon);
        meter.Show(chosen.Meter);
        HideDrawn();
        ShowBet();
    }

    static void Adorn(LoadableImage image, AssetBundleEntryModel picture)
    {
        image.Node.Active = picture.IsValid;
        image.Setup(picture.ToDefaultEntry());
    }

    public async Task Leave(CancellationToken token)
    {
        effects.Raise(SlotMachineHook.BeforeMoveOut, token);
        await Slide(0, Beside, Curve.EaseIn, token);
        effects.Raise(SlotMachineHook.AfterMoveOut, token);
    }

    public async Task Come(CancellationToken token)
    {
        effects.Raise(SlotMachineHook.BeforeMoveIn, token);
        await Slide(Beside, 0, Curve.EaseOut, token);
        effects.Raise(SlotMachineHook.AfterMoveIn, token);
    }

    Task Slide(float from, float to, Curve curve, CancellationToken token)
    {
        var home = machine.AnchoredPosition.X - offset;
        return Sequence.RunAsync(
            this,
            token,
            Step.Value(
                from,
                to,
                SlideTime,
                at => machine.AnchoredPosition = machine.AnchoredPosition with { X = home + (offset = at) },
                curve
            )
        );
    }

    float offset;

    /// <summary>After some pulls a machine can have others.</summary>
    void SetSymbols()
    {
        if (symbols == Model.Machine.Config.Symbols)
            return;
        symbols = Model.Machine.Config.Symbols;
        foreach (var (index, reel) in reels.Index())
            reel.Setup(symbols, Model.Machine.Config.Scores, index * 2);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        var bet = Model.Multiplier.Value;
        ModelObserver.Observe(
            Model.Multiplier,
            now =>
            {
                ShowBet();
                if (bet != (bet = now))
                    effects.Raise(SlotMachineHook.AfterMultiplierChanged, default);
            }
        );
        ModelObserver.Observe(Model.PaysOtherwise, _ => ShowBet());
    }

    /// <summary>What a pull costs, and what it can bring.</summary>
    public void ShowBet()
    {
        // The wallet is followed already before the window is seen.
        if (Model is null)
            return;
        SetSymbols();
        bool hasOther = Model.Machine.AlternativePrice is not null;
        otherPriceButton.Node.Active = hasOther;
        multiplierButton.Node.Place(Bottom(88).Inset(0, 0, hasOther ? 100 : 0, 0).Up(186));
        int multiplier = Model.Multiplier.Value;
        foreach (var reel in reels)
            reel.ShowScores(multiplier);
        multiplierText.Text = $"×{multiplier}";
        drawButton.Setup(
            PriceButtonModel.GetPriceButton(new PriceElementUpdatableModel(Model.Price.Multiple(multiplier)), null)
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
        autoSpinHint.Setup(isOn ? "wof_stop_autospin" : "slots.hold");
        if (!isOn)
            drawButton.button.DisableLongpress();
    }

    /// <summary>They turn at once, and stop one after the other. Where much is promised the last one takes its time.</summary>
    public async Task Turn(Task<SlotMachineDrawModel> draw, CancellationToken token)
    {
        effects.Raise(SlotMachineHook.BeforeDraw, token);
        Sound.PlaySoundEffect(SoundName.SPIN_WHEEL_LOOP, true);
        try
        {
            await Task.WhenAll(
                reels.Select(
                    async (reel, index) =>
                    {
                        effects.Raise(SlotMachineHook.BeforeDrawMyColumn, token, reel);
                        effects.Raise(SlotMachineHook.BeforeDrawColumn, token);
                        await reel.Spin(
                            SymbolOf(draw, index),
                            Least + index * Apart,
                            () => index == reels.Count - 1 && Promises(draw) ? Suspense : Slow,
                            token
                        );
                        effects.Raise(SlotMachineHook.AfterDrawMyColumn, token, reel);
                        effects.Raise(SlotMachineHook.AfterDrawColumn, token);
                        effects.Raise(SlotMachineHook.AfterDrawSlot, token);
                        effects.Raise(SlotMachineHook.AfterDrawMySlot, token, reel.MiddleCell);
                    }
                )
            );
        }
        finally
        {
            Sound.StopSoundEffect(SoundName.SPIN_WHEEL_LOOP);
        }
        effects.Raise(SlotMachineHook.AfterDraw, token);
    }

    static bool Promises(Task<SlotMachineDrawModel> draw) =>
        draw is { IsCompletedSuccessfully: true, Result.Outcome.AdditionalSpinInLastColumn: true };

    /// <summary>None when the server has refused: whoever waits for the draw itself hears why.</summary>
    static async Task<string?> SymbolOf(Task<SlotMachineDrawModel> draw, int reel)
    {
        await Task.WhenAny(draw);
        return draw.IsCompletedSuccessfully ? draw.Result.Outcome.Reels[reel] : null;
    }

    /// <summary>Equal symbols jump, and those at the sides fly into the middle.</summary>
    public async Task Cheer(SlotMachineDrawModel result, CancellationToken token)
    {
        effects.Raise(SlotMachineHook.BeforeSlotsMerge, token);
        var same = reels
            .Zip(result.Outcome.Reels)
            .GroupBy(each => each.Second)
            .Where(each => each.Count() > 1)
            .SelectMany(each => each)
            .ToList();
        foreach (var (reel, _) in same)
            reel.Cheer();
        await Frames.Seconds(.3f, ct: token);
        var middle = MiddleOfReels;
        await Task.WhenAll(same.Select(each => Fly(each.First, middle, token)));
        if (result.Outcome.Jackpot)
            effects.Raise(SlotMachineHook.OnJackpot, token);
        effects.Raise(SlotMachineHook.AfterSlotsMerge, token);
    }

    /// <summary>What was won, to where it belongs.</summary>
    public async Task Bring(IEnumerable<BaseRewardElement> won, bool isMoney, CancellationToken token)
    {
        effects.Raise(
            isMoney ? SlotMachineHook.BeforeMoveToResourcePanel : SlotMachineHook.BeforeMoveToRewardPanel,
            token
        );
        await rewardMover.Run(won, token);
        effects.Raise(
            isMoney ? SlotMachineHook.AfterMoveToResourcePanel : SlotMachineHook.AfterMoveToRewardPanel,
            token
        );
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        rewardMover.TookOff.Add(flight =>
        {
            if (IsInPanel(flight.Goal))
                effects.Raise(SlotMachineHook.BeforeMoveMeToRewardPanel, default, flight.Thing);
            else
                effects.Raise(SlotMachineHook.BeforeMoveMeToResourcePanel, default, flight.Goal);
        });
        rewardMover.Landed.Add(goal =>
            effects.Raise(
                IsInPanel(goal) ? SlotMachineHook.AfterMoveMeToRewardPanel : SlotMachineHook.AfterMoveMeToResourcePanel,
                default,
                goal
            )
        );
    }

    static bool IsInPanel(Node goal) => goal.Above<WonRewardsView>() is not null;

    System.Numerics.Vector3 MiddleOfReels => reels[reels.Count / 2].Node.WorldPosition;

    async Task Fly(SlotReel reel, System.Numerics.Vector3 to, CancellationToken token)
    {
        var (icon, from) = reel.Middle;
        var copy = above.Image(Centre(150, 150), "Symbol");
        copy.Setup(icon);
        copy.Node.WorldPosition = from;
        await Fly(copy, from, to, Curve.EaseIn, token);
    }

    static async Task Fly(
        Component thing,
        System.Numerics.Vector3 from,
        System.Numerics.Vector3 to,
        Curve how,
        CancellationToken token
    )
    {
        try
        {
            await Sequence.RunAsync(
                thing,
                token,
                Step.Value(0, 1, .3f, at => thing.Node.WorldPosition = System.Numerics.Vector3.Lerp(from, to, at), how)
            );
        }
        finally
        {
            Remove(thing);
        }
    }

    static void Remove(Component thing)
    {
        if (!thing.IsDestroyed)
            thing.Node.Destroy();
    }

    /// <summary>From the reels to the meter, one by one; where there are many, a few at a time.</summary>
    public async Task FlyPoints(int points, CancellationToken token)
    {
        const int Most = 10;
        const float Apart = .03f;
        int times = Math.Min(points, Most);
        var (from, to) = (MiddleOfReels, meter.panel.bar.Node.WorldPosition);
        var left = Add(points, Skin.Text.Title);
        // They leave from below it.
        left.Node.AnchoredPosition += new System.Numerics.Vector2(0, 80);
        try
        {
            await Task.WhenAll(Enumerable.Range(0, times).Select(FlySome));
        }
        finally
        {
            Remove(left);
        }

        async Task FlySome(int i)
        {
            await Frames.Seconds(i * Apart, ct: token);
            effects.Raise(SlotMachineHook.BeforePointsMovedToStarMeter, token);
            int gone = GoneAfter(i + 1);
            left.Text = gone < points ? $"+{points - gone}" : "";
            await Fly(Add(gone - GoneAfter(i), Skin.Text.Heading), from, to, Curve.EaseInOut, token);
            if (gone % 6 == 0)
                effects.Raise(SlotMachineHook.AfterPointsMovedToStarMeter, token);
        }

        int GoneAfter(int flights) => (flights * points + times - 1) / times;

        Label Add(int amount, TextStyle style)
        {
            var text = above.Text(Centre(200, 90), style.In(Skin.Sun).Edged(), $"+{amount}");
            text.Node.WorldPosition = from;
            return text;
        }
    }

    /// <summary>Side by side.</summary>
    public IReadOnlyList<BaseRewardElement> ShowDrawn(ClaimableRewardModel reward)
    {
        List<BaseRewardElement> shown = [];
        int count = Math.Min(reward.Summary.Items.Count, drawn.Count);
        foreach (var (i, (thing, item)) in drawn.Zip(reward.Summary.Items).Index())
        {
            thing.Setup(ModelHandlers.PackModelHandlerInstance.Convert(item));
            thing.Node.Active = true;
            thing.Node.AnchoredPosition = thing.Node.AnchoredPosition with
            {
                X = SlotMachineLayout.ReelsMiddle + (i - (count - 1) / 2f) * SlotMachineLayout.DrawnWidth,
            };
            shown.Add(thing);
        }
        return shown;
    }

    public void HideDrawn()
    {
        foreach (var thing in drawn)
            thing.Node.Active = false;
        jackpot.Node.Active = false;
    }
}
