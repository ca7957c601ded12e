/*
 * Shows the arena rod with its strengths and bonuses, and lets the player upgrade it, reset it or
 * choose a waiting bonus. Changes of the ArenaRodModel redraw the view, except during an upgrade.
 * Then the controller keeps the earlier bonus levels and holds redrawing back until the player
 * returns from the draw window, or until it is clear that no draw follows. ShowGrowth ends that
 * wait: the view remembers its bars, takes the new numbers and animates the difference. The order
 * of those steps matters, since taking the new numbers overwrites the old bars.
 */
using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>The rod on the bench: what it can do, its bonuses, and what the next level costs.</summary>
public sealed class ArenaRodWindowState
    : BaseWindowState<ArenaRodWindowState, ArenaRodMainController, ArenaRodMainView, ArenaRodModel, ArenaContext>,
        IArenaRodState;

/// <inheritdoc cref="ArenaRodWindowState"/>
public sealed class ArenaRodMainController
    : BaseMainController<ArenaRodMainView, ArenaRodModel, ArenaContext>,
        IHasCurrencies
{
    readonly PriceController upgradePrice = new();
    readonly PriceController resetPrice = new();

    /// <summary>How the bonuses were before the last level: what has grown since is shown when the player is back.</summary>
    Dictionary<string, int>? before;

    ArenaManager Arena => Context.Game.ArenaManager;

    public IEnumerable<ResourceModel> Currencies => Arena.WalletFor(Model.UpgradePrice);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // Both Update methods of the model notify once at their end, so Show sees a finished state
        // and not half of one.
        ModelObserver.Observe(Model, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.upgradeButton.OnClick, Upgrade);
        Dispatcher.RegisterEvent(View.resetButton.OnClick, Reset);
        Dispatcher.RegisterEvent(View.chooseButton.OnClick, ChooseBonus);
    }

    /// <summary>
    /// Runs on a change of the model and again from ShowGrowth. While before is set it does
    /// nothing, so whoever sets that field must see to it that it is cleared, or the window stays
    /// on old numbers.
    /// </summary>
    void Show()
    {
        // What is new waits until it can be seen.
        if (before is not null)
            return;
        View.Show(Model);
        SetupChild(upgradePrice, View.upgradePriceView, Model.UpgradePrice);
        SetupChild(resetPrice, View.resetPriceView, Model.ResetPrice);
    }

    /// <summary>A bonus that waits is offered at once.</summary>
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        // This method can't await, so the draw is started and left to run on its own.
        if (Model.IsBonusDrawAvailable)
            MainThread.Forget(ChooseBonus());
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // Does nothing unless an upgrade is pending, so coming back from another window, such as
        // the reset question, plays no animation.
        ShowGrowth();
        Arena.LeaveRodWhenOver();
    }

    void ShowGrowth()
    {
        if (before is not { } levels)
            return;
        // Cleared before Show is called, which would otherwise return at once. It also makes a
        // second call harmless.
        before = null;
        // The bars still stand at the old values here. After Show they hold the new ones, and
        // there would be nothing to rise from.
        foreach (var perk in View.perks)
            perk.Remember();
        Show();
        View.Grow(Model, levels);
    }

    async Task Upgrade()
    {
        if (!Arena.CheckPrice(Model.UpgradePrice))
            return;
        // Plain numbers are copied out, because AllBonuses updates a known bonus in place: the
        // same model would later give its new level for both sides of the comparison.
        before = Model.AllBonuses.Models.ToDictionary(bonus => bonus.Id, bonus => bonus.CurrentLevel);
        try
        {
            await Arena.UpgradeRod();
        }
        catch
        {
            // The upgrade did not go through, so there is no growth to wait for. Left set, the
            // field would keep Show from drawing later changes.
            before = null;
            throw;
        }
        // A failure here is kept apart from one above, since by now the upgrade has succeeded. If
        // ChooseBonus had already shown the growth, the call in the catch finds before empty and
        // returns.
        try
        {
            await ChooseBonus();
        }
        catch (Exception e)
        {
            // The level is paid, and the rod has grown. What waits can be drawn later.
            ShowGrowth();
            // A missing answer ends quietly, as the rod is already shown as it is. Other errors go
            // on to the caller.
            if (e is not UnansweredException)
                throw;
        }
    }

    /// <summary>
    /// Serves the button, the first opening and the end of an upgrade. On the first two before is
    /// normally empty, so the branch without options changes nothing on screen.
    /// </summary>
    async Task ChooseBonus()
    {
        // The options are counted after this wait, and the next window lays out its cards from the
        // same model, so the draw must be complete before the state changes.
        await Arena.DrawRodBonuses();
        if (Model.DrawBonusOptions.Bonuses.Count > 0)
            Context.ChangeState<ArenaRodDrawBonusState, ArenaRodModel>(Model);
        else
            // The rod has all of them already.
            ShowGrowth();
    }

    async Task Reset()
    {
        var keys = LiveContent.ArenaGlobalSettings.Phrasels;
        var answer = await Context
            .ChangeState<ConfirmBuyPopupState, ConfirmBuyPopupModel>(
                new(
                    Model.ResetPrice,
                    Phrasel.GetPhrasel(keys.rodConfirmResetTitlePhraselId ?? ""),
                    Phrasel.GetPhrasel(keys.rodConfirmResetDescriptionPhraselId ?? "")
                )
                {
                    IsLoss = true,
                }
            )
            .WaitForResult<ConfirmBuyPopupResult>();
        // Any other answer leaves the rod as it is.
        if (answer == ConfirmBuyPopupResult.Buy)
            await Arena.ResetRod();
    }
}

/// <inheritdoc cref="ArenaRodWindowState"/>
public sealed class ArenaRodMainView : TkMainView<ArenaRodModel>
{
    public required LoadableImage rod;

    /// <summary>Behind it.</summary>
    public required LoadableImage pattern;
    public required Label level;
    public required PhraselText description;
    /// <summary>
    /// Matched by position with RodPerks.All: damage, critical, multiplier, time, sonar.
    /// </summary>
    public required IReadOnlyList<ArenaRodPerkView> perks;

    /// <summary>A row for each kind.</summary>
    public required IReadOnlyList<ViewContainer> bonuses;
    public required TkButton upgradeButton;
    public required PriceView upgradePriceView;
    public required Label nextLevel;
    public required TkButton chooseButton;
    public required TkButton resetButton;
    public required PriceView resetPriceView;

    public required Label rodName;

    /// <summary>Beside it: where one fishes with it.</summary>
    public required HintBubbleElement nameHint;

    /// <summary>
    /// These names must agree with those passed to ChangeState in Show and to the switch in the
    /// template.
    /// </summary>
    [States("next", "choose", "last")]
    public required TarnhookStateSwitch step;

    public void Show(ArenaRodModel model)
    {
        var keys = LiveContent.ArenaGlobalSettings.Phrasels;
        string levelWord = Phrasel.GetPhrasel(keys.rodLevelPhraselId ?? "");
        // The model allows for content that is missing. The picture then gets null, and the texts
        // below fall back to an empty key.
        rod.Setup(model.RodAssets?.ModelShortTemplate.ToDefaultEntry());
        pattern.Setup(model.Details?.RodBackgroundPattern.ToDefaultEntry());
        level.Text =
            $"{levelWord} {model.RodLevel} {Phrasel.GetPhrasel(keys.rodMaxLevelPhraselId ?? "")} {model.RodMaxLevel}";
        description.Setup(model.Details?.Description ?? "");
        rodName.Text = Phrasel.GetPhrasel(model.Details?.Title ?? "");
        nameHint.TextId = keys.rodTitleTooltipPhraselId ?? "";
        // Measured after the title is set, as the hint stands behind it: a title 300 wide puts it
        // at 134 + 300 + 24 = 458.
        nameHint.Node.Onward = 134 + rodName.Measure().X + 24;
        // Zip stops at the shorter list. Before the first gear arrives All is empty, and the
        // strengths are left untouched.
        foreach (var (view, perk) in perks.Zip(model.RodPerks.All))
            view.Setup(perk);
        // The place of a row is cast to BonusType. Of adds an empty model for each rarity without
        // a bonus, so a row keeps its length as bonuses are won.
        foreach (var (type, row) in bonuses.Index())
            row.Setup(
                new TkUniformListAdapter<ArenaRodBonusModel>(
                    ArenaRodBonusView.Element,
                    model.AllBonuses.Of((BonusType)type)
                )
            );
        // Also written at the last level, where the switch below keeps it out of sight.
        nextLevel.Text = $"{levelWord} {model.RodLevel + 1}";
        resetButton.Node.Active = resetPriceView.Node.Active = model.RodLevel > 1;
        // A waiting bonus comes first, even if there is a next level, so the upgrade button stays
        // away until it is taken. Without either, the text for a finished rod is shown.
        step.ChangeState(
            model.IsBonusDrawAvailable ? "choose"
            : model.HasNextLevel ? "next"
            : "last"
        );
    }

    /// <summary>The bars rise, and the bonus that has been chosen swells.</summary>
    public void Grow(ArenaRodModel model, IReadOnlyDictionary<string, int> before)
    {
        Sound.PlaySoundEffect(SoundName.FUSION);
        // Relies on Remember having been called before the last Show.
        foreach (var perk in perks)
            perk.Grow();
        // An id that was not there before counts as level 0, so a new bonus at level 1 is found
        // just like one that went from 2 to 3. The first difference is taken; after a draw that
        // was put off there may be none.
        var grown = model.AllBonuses.Models.FirstOrDefault(bonus =>
            before.GetValueOrDefault(bonus.Id) != bonus.CurrentLevel
        );
        List<ArenaRodBonusView> tiles = [];
        Node.All(tiles);
        // The tiles were set up by Show from these same models, so the grown one can be found by
        // its model. It waits .5 first, as the bars do.
        if (tiles.Find(tile => tile.Model == grown) is { } changed)
            Sequence.Run(changed.Node, Step.Wait(.5f), Step.Punch(changed, .16f, .6f));
    }

    [Window(typeof(ArenaRodWindowState))]
    public static readonly Template<ArenaRodMainView> Window = new(
        "arena/rod",
        ui =>
        {
            var frame = ui.FullWindow("arena.rod.title", Ground.Bench);
            var room = frame.Room;
            // In a high window it hangs lower, clear of the words beside it.
            var wall = room.Child(Fill.Inset(0, 0, 0, 700), "Wall");
            var pattern = wall.Image(Centre(760, 760).Along(-40).Up(46));
            pattern.Color = Colour.White with { A = .3f };
            var rod = wall.Image(Centre(1140, 250).Along(-40));
            rod.Get<Picture>()!.Effect = PaintEffect.Raised;
            var about = room.Child(Right(420).High(210), "About");
            about.Place(Spot(1, 1, 430, 210));
            var strengths = room.Panel(Spot(0, 0, 760, 640), Skin.Cabin);
            // Five rows of 116 at steps of 120: the last begins at 502 and ends at 618, inside the
            // panel of 640.
            var perks = Enumerable
                .Range(0, 5)
                .Select(row => strengths.Put(ArenaRodPerkView.Element, Top(116).Inset(24, 22 + row * 120, 24, 0)))
                .ToList();
            var slots = room.Panel(Spot(0, 0, 650, 640).Along(784), Skin.Cabin);
            slots.Phrase(Top(50).Inset(24, 14, 24, 0), Skin.Text.Heading.Sized(36), "arena.rod.bonuses");
            // Three rows of 176 at steps of 184, from 72 to 616. Their number must match the kinds
            // in BonusType, as Show turns the index into one.
            var rows = Enumerable
                .Range(0, 3)
                .Select(row =>
                    (ViewContainer)slots.List(Top(176).Inset(24, 72 + row * 184, 24, 0), Flow.Right(14).InMiddle())
                )
                .ToList();
            var bench = room.Panel(Spot(1, 0, 390, 640), Skin.Cabin);
            var next = bench.Text(Top(70).Inset(20, 30, 20, 0), Skin.Text.Title.Sized(54));
            var up = bench.Icon(Top(150).Wide(150).Up(-110), "up");
            var upgrade = bench.Button(Top(132).Inset(24, 290, 24, 0), Skin.Green);
            upgrade.Phrase(Top(64).Inset(16, 6, 16, 0), Skin.Text.Button.Edged(Skin.Green.Deep), "arena.rod.upgrade");
            // Lies exactly where the upgrade button lies; the switch shows one of the two at a
            // time.
            var choose = bench.Button(Top(132).Inset(24, 290, 24, 0), Skin.Gold, "arena.bonus.choose");
            var grown = bench.Phrase(Top(130).Inset(30, 280, 30, 0), Skin.Text.Body.Sized(34), "arena.rod.grown");
            var reset = bench.Button(Bottom(76).Inset(24, 0, 24, 0).Up(70), Skin.Blue, "arena.rod.reset.button");
            return new()
            {
                closeButton = frame.Close,
                rodName = frame.Title,
                nameHint = frame.Stage.Hint(Spot(0, 1, 56, 56).Turn(0, 1).Inset(0, 40, 0, 0), ""),
                rod = rod,
                pattern = pattern,
                level = about.Text(Top(64), Skin.Text.Heading.Sized(46).ToRight.Edged()),
                description = about.Phrase(
                    Fill.Inset(0, 70, 0, 0),
                    Skin.Text.Body.Sized(30).ToRight.Edged() with
                    {
                        Align = new(1, 1),
                    }
                ),
                perks = perks,
                bonuses = rows,
                nextLevel = next,
                upgradeButton = upgrade,
                upgradePriceView = upgrade.Put(Prices.OnButton, Bottom(62).Up(8)),
                chooseButton = choose,
                resetButton = reset,
                resetPriceView = bench.Put(Prices.OnPanel, Bottom(50).Up(16)),
                step = ui.Switch("next", "choose", "last")
                    .Show(upgrade, "next")
                    .Show(next, "next")
                    .Show(up, "next")
                    .Show(choose, "choose")
                    .Show(grown, "last"),
            };
        }
    )
    {
        Open = ArenaExamples.Rod,
    };
}

/// <summary>Something that the rod can do, and what the next level adds to it.</summary>
public sealed class ArenaRodPerkView : BaseView<ArenaRodPerkModel>
{
    public required LoadableImage icon;
    public required PhraselText perkName;
    public required Label value;

    /// <summary>What the next level brings shows behind what there is.</summary>
    public required Bar nextBar;
    public required Bar currentBar;
    public required TkButton tooltipButton;

    /// <summary>
    /// Where the blue bar stood at the last Remember, as a share of the value at the last level.
    /// </summary>
    float shown;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // The model is read at the moment of the press, so the tooltip fits the perk shown then.
        Listen(tooltipButton.OnClick, () => Explain(Model, icon, ControlAccess));
    }

    /// <summary>
    /// Without access or an overlay no tooltip appears, and nothing fails.
    /// </summary>
    internal static void Explain(ArenaRodPerkModel perk, INode beside, IControlAccess? access) =>
        access?.Overlay?.ShowTooltip(TooltipModel.CreateWithText(beside, perk.About, isPhraselText: true), true);

    protected override void OnModelChanged(ArenaRodPerkModel? oldModel, ArenaRodPerkModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon.ToDefaultEntry());
        perkName.Setup(newModel.NamePhrasel ?? "");
        // With 120 now and 15 to gain this reads 120 → 135. Any gain but zero counts, so a time
        // that falls from 3.50 by 0.25 shows 3.50 → 3.25 before its unit. With a last value of 200
        // the bars stand at 0.6 and 0.675.
        value.Text =
            newModel.ValueIncreaseOnNextLevel != 0
                ? $"{newModel.Format(newModel.CurrentValue)} <color=#A3D74D>→ {newModel.Format(newModel.CurrentValue + newModel.ValueIncreaseOnNextLevel)}</color>"
                : newModel.Format(newModel.CurrentValue);
        (currentBar.Value, nextBar.Value) = (newModel.Progress, newModel.NextProgress);
    }

    public void Remember() => shown = currentBar.Value;

    /// <summary>From what it was then.</summary>
    public void Grow()
    {
        // The new model has already moved the bar, so it is set back at once; otherwise it would
        // stand at its goal during the wait and then jump down. From 0.6 to 0.675 it rises over
        // .7. The green bar behind is not animated.
        currentBar.Value = shown;
        Sequence.Run(
            currentBar.Node,
            Step.Wait(.5f),
            Step.Value(shown, Model.Progress, .7f, share => currentBar.Value = share)
        );
    }

    public static readonly Template<ArenaRodPerkView> Element = new(
        "arena/perk",
        ui =>
        {
            ui.Place(Centre(712, 116));
            ui.Panel(Fill, Skin.Well);
            // The blue bar is made as a child that fills this one and has no well of its own, so
            // the green of the next level shows past its end.
            var next = ui.Bar(Bottom(30).Inset(116, 0, 24, 0).Up(18), Skin.Green);
            return new()
            {
                icon = ui.Image(Left(84).High(84).Along(16)),
                perkName = ui.Phrase(Spot(0, 1, 300, 46).Inset(116, 12, 0, 0), Skin.Text.Value.Sized(34).ToLeft),
                value = ui.Text(Spot(1, 1, 290, 46).Inset(0, 12, 24, 0), Skin.Text.Value.Sized(34).ToRight),
                nextBar = next,
                currentBar = next.Node.Child(Fill).Add(new Bar(Skin.Blue) { HasWell = false }),
                tooltipButton = ui.Button(Fill, Colour.White with { A = 0 }),
            };
        }
    );
}
