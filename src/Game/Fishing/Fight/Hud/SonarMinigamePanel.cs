using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>What the sonar has found, and whether the player wants it.</summary>
public sealed class SonarMinigamePanel : BaseUpdatableView<SonarMinigamePanelModel>
{
    const int NUMBER_OF_VISIBLE_FISH_IN_SONAR = 3;
    const float Width = 420,
        Head = 60,
        RowHeight = 112,
        PriceHeight = 40,
        Foot = 108 + PriceHeight,
        HintHeight = 34,
        MoreHeight = 40;

    public required Node content;
    public required LoadableImage icon;
    public required IReadOnlyList<SonarFishElement> sonarFishElements;

    /// <summary>How many sonars there are besides.</summary>
    public required Label stock;

    public required SonarVariants variants;

    /// <summary>The player's best fish of the kind that his lure brings.</summary>
    public required Label fishRecord;

    /// <summary>There are more fish on the hooks than it has room for.</summary>
    public required Label maxFishLimitInfoText;

    /// <summary>Price and buttons; below them stands a line only while it can look for others by itself.</summary>
    public required Node foot;
    public required PhraselText hint;
    public required TkButton nextButton;
    public required PhraselText nextText;

    /// <summary>Each other fish is another cast, and uses up what comes along.</summary>
    public required Node price;

    /// <summary>A number stands only before the first of those it holds for.</summary>
    public required IReadOnlyList<(Label Uses, LoadableImage Helper)> helpers;

    /// <summary>Fills up while a new sonar looks around.</summary>
    public required Bar newSonarBar;
    public required TkButton backtrackButton;
    public required TkButton autoSonarButton;
    public required Box autoSonarRing;

    bool wasShown;

    public static readonly Template<SonarMinigamePanel> Element = new(
        "fight/sonar",
        ui =>
        {
            ui.Place(Centre(Width, Head + RowHeight + Foot));
            var plate = ui.Panel(Fill, Skin.Panel);
            var fish = new SonarFishElement[NUMBER_OF_VISIBLE_FISH_IN_SONAR];
            for (var i = 0; i < fish.Length; i++)
                fish[i] = plate.Put(SonarFishElement.Row, Top(RowHeight).Inset(16, Head + i * RowHeight, 16, 0));
            var foot = plate.Child(Bottom(Foot), "Foot");
            var next = foot.Button(Spot(0, 0, 220, 74).Inset(18, 0, 0, 22), Skin.Blue, "sonar.next");
            var price = foot.Child(Bottom(PriceHeight).Inset(20, 0, 20, 0).Up(102), "Price");
            price.Add(
                new HorizontalGroup
                {
                    Spacing = 6,
                    Align = new(0, .5f),
                    ControlWidth = true,
                }
            );
            price.Phrase(Left(100).High(PriceHeight), Skin.Text.Label.Sized(26).ToLeft, "sonar.price");
            var auto = foot.RoundButton(Spot(1, 0, 68, 68).Inset(0, 0, 18, 24), "refresh");
            (auto.enableLongPress, auto.timeToLongPress) = (true, .45f);
            return new()
            {
                content = plate.Node,
                icon = plate.Image(Spot(0, 1, 40, 40).Inset(20, 14, 0, 0)),
                sonarFishElements = fish,
                variants = SonarVariants.Make(plate, Spot(0, 1, 200, 46).Inset(76, 11, 0, 0)),
                stock = plate.Text(Spot(1, 1, 104, 44).Inset(0, 12, 20, 0), Skin.Text.Value.Sized(28).ToRight),
                fishRecord = plate.Text(Top(44).Inset(72, 12, 128, 0), Skin.Text.Label.ToLeft),
                maxFishLimitInfoText = plate.Text(
                    Top(MoreHeight).Inset(150, Head + fish.Length * RowHeight, 16, 0),
                    Skin.Text.Label.Sized(26).ToLeft
                ),
                foot = foot,
                hint = plate.Phrase(
                    Bottom(HintHeight).Inset(20, 0, 20, 0).Up(12),
                    Skin.Text.Label.Sized(26).ToRight,
                    ""
                ),
                nextButton = next,
                nextText = next.Node.Below<PhraselText>()!,
                price = price,
                helpers =
                [
                    .. Enum.GetValues<BuffType>()
                        .Select(_ =>
                        {
                            var uses = price.Text(Left(40).High(PriceHeight), Skin.Text.Value.Sized(28));
                            var helper = price.Image(Centre(32, 32));
                            helper.Node.Add(new LayoutItem { Preferred = new(32, 32) });
                            return (uses, helper);
                        }),
                ],
                newSonarBar = foot.Bar(Spot(0, 0, 204, 14).Inset(26, 0, 0, 10), Skin.Gold),
                backtrackButton = foot.RoundButton(Spot(1, 0, 68, 68).Inset(0, 0, 94, 24), "back"),
                autoSonarButton = auto,
                autoSonarRing = auto.ChosenRim(999),
            };
        }
    );

    public override void OnModelUpdated()
    {
        var isShown = Model.IsSonarActive;
        content.Active = isShown;
        if (isShown && !wasShown)
            Sequence.Run(content, Step.Punch(content, .12f, .3f));
        wasShown = isShown;
        if (!isShown)
            return;
        foreach (var (place, row) in sonarFishElements.Index())
        {
            row.Node.Active = place < Model.AllFish.Count;
            if (row.Node.Active)
                row.Setup(Model.AllFish[place]);
        }
        var more = Model.AllFish.Count - sonarFishElements.Count;
        maxFishLimitInfoText.Text =
            more > 0
                ? Phrasel.GetPhrasel("multifishing_sonar_text").Replace("{fish_amount}", $"{Model.AllFish.Count}")
                : "";
        var canSearch = Model.AutoSonarActive || Model.CanSearch;
        // It is as high as the fish need; the buttons stand below them, and stay there when the line comes.
        content.Place(
            Top(
                Head
                    + Math.Min(Model.AllFish.Count, sonarFishElements.Count) * RowHeight
                    + (more > 0 ? MoreHeight : 0)
                    + Foot
                    + (canSearch ? HintHeight : 0)
            )
        );
        foot.Place(Bottom(Foot).Up(canSearch ? HintHeight : 0));
        hint.Node.Active = canSearch;
        hint.TranslationId = Model.AutoSonarActive ? "sonar.auto" : "autosonar_hold_to_activate";
        icon.Setup(Model.Icon?.ToDefaultEntry());
        stock.Text = Model.IsSonarInfinite ? "∞" : Phrasel.GetPhrasel("shop.left", Model.SonarsLeft);
        // What is rare is worth more than the record.
        variants.Show(Model.AllFish);
        fishRecord.Node.Active = !variants.HasAny;
        fishRecord.Text =
            LiveContent.Settings.RecordInSonarEnabled && Model.RecordForEquippedLure > 0
                ? Phrasel.GetPhrasel("sonar.record", $"{Model.RecordForEquippedLure:N0}")
                : "";
        AnimateNewSonar();
        nextButton.Node.Active = Model.ShowNextButton && LiveContent.SonarSettings.ShowNextButton;
        nextText.TranslationId = Model.AutoSonarActive ? "wheel.stop" : "sonar.next";
        ShowPrice();
        nextButton.Interactable = Model.NextButtonEnabled || Model.AutoSonarActive;
        backtrackButton.Node.Active = Model is { ShowBacktrackButton: true, BacktrackButtonEnabled: true };
        autoSonarButton.Node.Active = canSearch;
        autoSonarRing.Node.Active = Model.AutoSonarActive;
        Model.WasAutoSonarActive &= Model.AutoSonarActive;
    }

    /// <summary>He has pressed it for a moment only.</summary>
    public void PointOutHint() => Sequence.Run(hint, Step.Punch(hint, .12f, .3f));

    void ShowPrice()
    {
        price.Active = nextButton.Node.Active && Model.Price.Count > 0;
        foreach (var (i, (uses, helper)) in helpers.Index())
        {
            helper.Node.Active = i < Model.Price.Count;
            uses.Node.Active = helper.Node.Active && (i == 0 || Model.Price[i].Uses != Model.Price[i - 1].Uses);
            if (!helper.Node.Active)
                continue;
            helper.Setup(Model.Price[i].Helper.SmallIcon?.ToDefaultEntry());
            uses.Text = $"−{Model.Price[i].Uses}";
        }
    }

    void AnimateNewSonar()
    {
        var isNew = Model is { SearchesAnew: true, NextButtonEnabled: false, AutoSonarActive: false };
        newSonarBar.Node.Active = isNew;
        if (isNew == Model.NewSonarAnimationPlayed)
            return;
        Model.SetNewSonarAnimationPlayed(isNew);
        if (isNew)
            Sequence.Run(
                newSonarBar,
                Step.Value(0, 1, LiveContent.SonarSettings.NewSonarDelay, share => newSonarBar.Value = share)
            );
    }
}

/// <summary>One fish: what it is, what it could bring, and whether that would be a record.</summary>
public sealed class SonarFishElement : BaseElement<MinigameFishModel>
{
    /// <summary>Behind one that could be a record.</summary>
    public required Box highlight;
    public required LoadableImage icon;
    public required Label fishName;
    public required Label rangeText;
    public required Label resultText;

    /// <summary>The dream of which the player has heard.</summary>
    int countedBest;
    Sequence? counting;

    public static readonly Template<SonarFishElement> Row = new(
        "fight/sonar-fish",
        ui =>
        {
            ui.Place(Centre(388, 112));
            var highlight = ui.Box(Fill.Inset(-6, 0, -6, 8), Colour.White);
            (highlight.Radius, highlight.CatchesPointer) = (18, false);
            return new()
            {
                highlight = highlight,
                icon = ui.Image(Left(120).High(100)),
                fishName = ui.Text(Top(38).Inset(134, 2, 0, 0), Skin.Text.Value.Sized(30).ToLeft),
                rangeText = ui.Text(Top(32).Inset(134, 40, 0, 0), Skin.Text.Label.Sized(25).ToLeft),
                resultText = ui.Text(Top(34).Inset(134, 70, 0, 0), Skin.Text.Value.Sized(26).ToLeft),
            };
        }
    );

    protected override void OnModelChanged(MinigameFishModel? oldModel, MinigameFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Refresh();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.SonarModel, Refresh);
    }

    /// <summary>What it would have been worth, and how it grows from there.</summary>
    void CountUp(DreamFishingModel dream)
    {
        Show(0);
        counting = Sequence.Run(
            rangeText,
            Step.Wait(.5f),
            Step.Value(0, 1, 1.1f, Show, Curve.EaseInOut),
            Step.Punch(rangeText, .2f, .3f)
        );

        void Show(float share) =>
            rangeText.Text = Phrasel.GetPhrasel(
                "sonar.points",
                (int)float.Lerp(dream.ComparableMinPoints, dream.BestMinPoints, share),
                (int)float.Lerp(dream.ComparableMaxPoints, dream.BestMaxPoints, share)
            );
    }

    void Refresh()
    {
        var sonar = Model.SonarModel;
        icon.Setup((Model.Fish?.GetVariant(Model.FishVariantId)?.Icon ?? Model.Fish?.LargeIcon)?.ToDefaultEntry());
        fishName.Text = Model.Fish?.GetName(Model.FishVariantId) ?? "";
        rangeText.Text = Phrasel.GetPhrasel("sonar.points", sonar.MinPoints, sonar.MaxPoints);
        var best = sonar.DreamFishing.Triggered ? sonar.DreamFishing.BestMaxPoints : 0;
        if (best != countedBest)
        {
            // The points of the fish before this one would be counted on.
            counting.Live?.Kill();
            if (best > 0)
                CountUp(sonar.DreamFishing);
        }
        countedBest = best;
        var (text, colour) = sonar.Result switch
        {
            SonarResultType.BETTER => ("sonar.better", sonar.BetterColor),
            SonarResultType.PARTIALLY_BETTER => ("sonar.maybe", sonar.BetterColor),
            SonarResultType.WORSE => ("sonar.worse", sonar.WorseColor),
            _ => ("", sonar.WrongFishColor),
        };
        resultText.Text = text.Length == 0 ? "" : Phrasel.GetPhrasel(text);
        resultText.Tint = Colour.Hex(colour);
        rangeText.Tint = text.Length == 0 ? Colour.Hex(colour) : Colour.White;
        highlight.Node.Active = sonar.Result is SonarResultType.BETTER or SonarResultType.PARTIALLY_BETTER;
        highlight.Tint = Colour.Hex(sonar.BackgroundBetterColor) with { A = .6f };
    }
}

/// <summary>The same beside the water, while the player waits.</summary>
[FightPanel(FightPlace.Right, FightStage.Waiting)]
sealed class SonarFightPanel
    : FightPanel<
        SonarMinigamePanel,
        SonarMinigamePanelModel,
        SonarMinigamePanelModel,
        SonarMinigamePanelController,
        TarnhookContext
    >
{
    protected override Template<SonarMinigamePanel> Template => SonarMinigamePanel.Element;

    protected override SonarMinigamePanelModel? ModelOf(MinigameModel fight) => fight.SonarMinigamePanelModel;
}

/// <inheritdoc cref="SonarMinigamePanel"/>
public sealed class SonarMinigamePanelController
    : BaseController<SonarMinigamePanel, SonarMinigamePanelModel, TarnhookContext>
{
    bool isHeld;
    bool isPointed;

    SonarManager Sonar => Context.Game.SonarManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.nextButton.OnClick, Sonar.OnNextButtonClicked);
        Dispatcher.RegisterEvent(View.backtrackButton.OnClick, Sonar.OnBacktrackButtonClicked);
        Dispatcher.RegisterEvent(
            View.autoSonarButton.Pressed,
            () =>
            {
                (isHeld, isPointed) = (false, true);
                Sonar.OnAutoSonarButtonPressed();
            }
        );
        Dispatcher.RegisterEvent(View.autoSonarButton.Released, Sonar.OnAutoSonarButtonReleased);
        Dispatcher.RegisterEvent(
            View.autoSonarButton.OnLongpressOn,
            () =>
            {
                isHeld = true;
                Turn();
            }
        );
        Dispatcher.RegisterEvent(View.autoSonarButton.OnClick, Press);
    }

    /// <summary>Let go behind another window, the button says nothing.</summary>
    protected override void OnPauseState()
    {
        base.OnPauseState();
        if (Model.AutoSonarButtonPressed)
            Sonar.OnAutoSonarButtonReleased();
    }

    void Turn()
    {
        if (Model.AutoSonarActive)
            Sonar.OnAutoSonarDeactivated();
        else
            Sonar.OnAutoSonarActivated();
    }

    /// <summary>Any press ends the search. It takes a longer one to begin it, or a key: nobody comes there by mistake.</summary>
    void Press()
    {
        // The click that ends a long press is none.
        if (isHeld)
            isHeld = false;
        else if (Model.AutoSonarActive || !isPointed)
            Turn();
        else
            View.PointOutHint();
        isPointed = false;
    }

    protected override void CreateModelDispatcher()
    {
        base.CreateModelDispatcher();
        ModelDispatcher.RegisterEvent(Model.OnSonarButtonsVisibilityUpdated, View.OnModelUpdated);
        ModelDispatcher.RegisterEvent(Model.OnNextButtonEnabledStateUpdated, View.OnModelUpdated);
        ModelDispatcher.RegisterEvent(Model.OnBacktrackButtonEnabledStateUpdated, View.OnModelUpdated);
        ModelDispatcher.RegisterEvent(Model.OnAutoSonarStateUpdated, View.OnModelUpdated);
    }
}
