using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>The player's part in a match between two fights. Whose match it is says how it goes on.</summary>
public abstract class MatchScreenController : BaseMainController<MatchScreenWindow, MatchOfTwo, DuelsContext>
{
    readonly DuelSharedPanelController sharedPanel = new();
    readonly BucketController bucket = new();
    readonly GameModeType mode;
    readonly List<LureCardController> cards = [];
    List<LureModel> lures = [];
    bool isFinished;
    bool isDuringFishing;

    /// <summary>Whether he gives up, as last asked.</summary>
    SimplePopupState? question;

    protected MatchScreenController(GameModeType mode) => this.mode = mode;

    PlayerModel Player => Context.Game.PlayerManager.Player;

    /// <summary>The result is known.</summary>
    protected abstract OrderedDelegate Finished { get; }
    protected abstract string WarningId { get; }
    protected virtual MinigameContentModel? Minigame => null;
    protected virtual bool SellsBuffs => LiveContent.PaymentGlobalSettings.FastBuffBuySettings.DuelEnabled;
    protected virtual bool UpgradesLures => LiveContent.PaymentGlobalSettings.FastLureUpgradeSettings.DuelEnabled;

    /// <summary>Where time is short, the lure of a fish that has not been landed yet is put on as soon as the other one has scored.</summary>
    protected virtual bool TakesNextLure => false;

    protected abstract void GiveUp();

    /// <summary>For makers: ends it as it stands.</summary>
    protected abstract void EndNow();

    protected abstract void Say(VanityItemModel emote);

    protected abstract void OpenSummary();

    /// <summary>The player is led elsewhere, and the match goes on.</summary>
    protected abstract void ComeBackLater();

    /// <summary>Asks how it stands: a fight may have covered some of it.</summary>
    protected virtual void OnBack(bool hasFished) { }

    protected virtual void OnLureChanged(int index) { }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(sharedPanel, View.duelSharedPanel, Model);
        View.fuseButton.IsAllowed = UpgradesLures;
        SetupChild(
            bucket,
            View.bucket,
            new TrayModel(mode) { Offers = buff => buff.AvailableInDuel, Sells = SellsBuffs }
        );
        ShowLures();
    }

    /// <summary>Those that can be used; the water's own stands in for all that he lacks.</summary>
    protected void ShowLures()
    {
        lures = [.. Model.MatchLures.Where(lure => lure.IsAvailable)];
        if (
            lures.Count < Model.MatchLures.Count
            && Player.Backpack.TryGetLure(Model.Water?.DefaultLure?.Id) is { } basic
        )
            lures.Add(basic);
        foreach (var (index, view) in View.lureCards.Index())
        {
            view.Node.Active = index < lures.Count;
            if (!view.Node.Active)
                continue;
            if (index == cards.Count)
            {
                var card = new LureCardController();
                card.SetShowNewAsLocked(true);
                card.LureCardClicked.Add(OnLureClicked);
                cards.Add(card);
            }
            SetupChild(cards[index], view, lures[index]);
        }
        View.Select(lures.FindIndex(lure => lure == Player.Equipment.LureModel));
        View.ShowBests(Model, lures);
        OfferUpgrade();
    }

    /// <summary>The cards that a new species has brought come a moment after its fight.</summary>
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Player.Backpack.LuresUpdated, OfferUpgrade);
    }

    void OfferUpgrade() => View.OfferUpgrade(Context.Game, Player.Equipment.LureModel);

    void OnLureUpgrade()
    {
        var lure = Player.Equipment.LureModel;
        View.fuseButton.Buy(Context.Game, lure, () => View.AnimateUpdate(lures.FindIndex(each => each == lure)));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.castButton.OnClick, OnStartFishing);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.MainClicked, OnStartFishing);
        Dispatcher.RegisterEvent(View.leaveButton.OnClick, OnLeave);
        Dispatcher.RegisterEvent(View.fuseButton.button.OnClick, OnLureUpgrade);
        Dispatcher.RegisterEvent(
            View.endDuelButton.OnClick,
            () =>
                Context.Game.PopupsManager.OpenOkCancelPopup(
                    "contest_end_duel_id",
                    "contest_end_duel_description",
                    EndNow
                )
        );
        Dispatcher.RegisterEvent(
            View.talk.Picked,
            emote =>
            {
                // It may have ended while he was looking for the right word.
                if (!Model.IsOver)
                    Say(emote);
            }
        );
        Dispatcher.RegisterEvent(View.talk.moreButton.OnClick, () => View.talk.ChooseFromAll(Context.Game));
        Dispatcher.RegisterEvent(Finished, OnFinished);
        // There is nothing left to give up.
        LifeTimeDispatcher.RegisterEvent(Finished, () => Context.Game.PopupsManager.Withdraw(question));
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.PVP_MATCH_START);
        View.Begin();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // What ended while a fish was fought was not heard here.
        if (Model.IsOver)
        {
            OnFinished();
            return;
        }
        OnBack(isDuringFishing);
        ShowLures();
        // One that is used up makes way for the next, as does one that brings no fish of this match.
        if (
            lures.Count > 0
            && (Player.Equipment.LureModel is not { Limit.Usable: true } onTheLine || !lures.Contains(onTheLine))
        )
            OnLureClicked(lures[0]);
        // Who has one fish already is reminded that the others count, too.
        if (isDuringFishing && MissingFish is >= 0 and var missing)
        {
            if (TakesNextLure && HasScored(Player.Equipment.LureModel))
                PutOnTheLine(lures[missing]);
            View.Beckon(missing);
        }
        isDuringFishing = false;
    }

    bool HasScored(LureModel? lure) =>
        Model.MatchLures.Index().Any(each => each.Item == lure && Model.Near.PointsFor(each.Index) > 0);

    /// <summary>The card for a fish that he has not landed yet, unless its lure is on the line.</summary>
    int MissingFish =>
        Model
            .MatchLures.Index()
            .Where(each => Model.Near.PointsFor(each.Index) == 0 && each.Item != Player.Equipment.LureModel)
            .Select(each => lures.IndexOf(each.Item))
            .FirstOrDefault(card => card >= 0, -1);

    void OnLureClicked(LureModel lure)
    {
        // A press on the one that is on the line means the next, unless that has just come by itself.
        if (lure == Player.Equipment.LureModel && !TakesNextLure)
            lure = lures[(lures.IndexOf(lure) + 1) % lures.Count];
        PutOnTheLine(lure);
    }

    protected void PutOnTheLine(LureModel lure)
    {
        if (lure == Player.Equipment.LureModel)
            return;
        Sound.PlaySoundEffect(SoundName.LURE_USE);
        Context.Game.LureManager.RequestEquipLure(
            lure.Id,
            false,
            ShowLine,
            () =>
            {
                if (Status == Status.Active)
                    ShowLine();
                new UnansweredException(typeof(EquipLureReply)).Tell(isPressed: true);
            }
        );
    }

    /// <summary>Should the server refuse a lure, it is the one before again.</summary>
    void ShowLine()
    {
        var line = lures.FindIndex(lure => lure == Player.Equipment.LureModel);
        View.Select(line);
        OfferUpgrade();
        if (line >= 0)
            OnLureChanged(line);
    }

    void OnStartFishing()
    {
        if (
            Model.IsTimeOver
            || Context.Game.LegacyWindowManager.IsBlocking
            || Context.Game.GameStateMachine.IsChanging
            || Context.Game.FisheryManager.CurrentFisheryModel is not { } fishery
        )
            return;
        isDuringFishing = true;
        Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromContest(fishery, Model, Minigame));
    }

    /// <summary>Who wants to go has to say that he gives up.</summary>
    public void OnLeave()
    {
        if (Model.CanGiveUp)
            question = Context.Game.PopupsManager.OpenLossPopup(
                "contest_leave_id",
                WarningId,
                () =>
                {
                    if (!Model.IsOver)
                        GiveUp();
                },
                "contest_leave_yes",
                "fight.giveUp.no"
            );
    }

    void OnFinished()
    {
        if (isFinished)
            return;
        isFinished = true;
        OpenSummary();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (!isFinished && !Context.Game.GameStateMachine.IsReleased)
            ComeBackLater();
    }
}

/// <summary>Between two casts of a match: how it stands, which lure comes next, and the cast.</summary>
public sealed class MatchScreenWindow : BaseMainView<MatchOfTwo>
{
    public required DuelSharedPanel duelSharedPanel;

    /// <summary>Only duels offer it.</summary>
    public required LureInstantBuyPanel missingLure;
    public required BucketView bucket;
    public required IReadOnlyList<LureCardMainView> lureCards;

    /// <summary>Above each card his best fish with it.</summary>
    public required IReadOnlyList<Label> bests;

    /// <summary>On each card the one that it brings.</summary>
    public required IReadOnlyList<LoadableImage> fish;
    public required TkButton castButton;
    public required TkButton leaveButton;
    public required TkButton endDuelButton;
    public required MatchUpgradeElement fuseButton;
    public required MatchTalkElement talk;
    public required PhraselText message;

    /// <summary>Whom one waits for when time is up: only for a fish that can turn the match.</summary>
    public required Label lastFish;
    public required Node lureHand;
    public required Node castButtonHand;

    /// <summary>Nobody has cast yet, and the clock waits.</summary>
    public required Node firstCastHand;

    bool isOver;

    protected override void OnModelChanged(MatchOfTwo? oldModel, MatchOfTwo newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        isOver = false;
        message.Node.Active = lastFish.Node.Active = false;
        (lureHand.Active, castButtonHand.Active) = (false, false);
        talk.Show(newModel.Talk);
        // Those of the cards say it here.
        duelSharedPanel.playerElement.ShowsFish = false;
    }

    /// <summary>What each lure has brought so far; what still lacks is open.</summary>
    public void ShowBests(MatchOfTwo match, IReadOnlyList<LureModel> lures)
    {
        foreach (var (index, best) in bests.Index())
        {
            int place = index < lures.Count ? match.MatchLures.ToList().IndexOf(lures[index]) : -1;
            best.Node.Active = fish[index].Node.Active = place >= 0;
            if (place < 0)
                continue;
            fish[index].Setup(lures[index].Fish?.AssetModel?.ToDefaultEntry());
            int points = match.Near.PointsFor(place);
            best.Text = points > 0 ? DuelSideElement.Figures(points) : Phrasel.GetPhrasel("duel.open");
            best.Tint =
                points > 0 && match.StatusFor(place, isNear: true) != DuelWinningStatus.OPPONENT_WINNING
                    ? Skin.Sun
                    : Colour.White;
        }
    }

    protected override void EachFrame()
    {
        if (Model is not { Far: not null } match)
            return;
        leaveButton.Node.Active = match.CanGiveUp;
        endDuelButton.Node.Active = Config.DebugButtonsShown && !match.IsOver;
        firstCastHand.Active = match.Paused;
        if (match.IsTimeOver == isOver)
            return;
        isOver = match.IsTimeOver;
        castButton.Interactable = !isOver;
        lureHand.Active = castButtonHand.Active = false;
        if (!isOver)
            return;
        fuseButton.Node.Active = false;
        Say("duel.timeOver", lasts: true);
        lastFish.Text = Phrasel.GetPhrasel("duel.lastFish", Label.Escape(match.Far.Profile.Name));
        Sequence.Run(lastFish, Step.Fade(lastFish.Node, 0, 0), Step.Wait(1.4f), Step.Fade(lastFish.Node, 1, .4f));
        lastFish.Node.Active = true;
    }

    public void Begin() => Say("duel.go", lasts: false);

    void Say(string key, bool lasts)
    {
        var word = message.Node;
        message.Setup(key);
        word.Active = true;
        Sequence.Run(
            word,
            [
                Step.Fade(word, 1, 0),
                Step.Scale(word, .4f, 0),
                Step.Scale(word, 1, .35f, Curve.OutBack),
                .. lasts ? (Step[])[] : [Step.Wait(.7f), Step.Fade(word, 0, .3f), Step.Call(() => word.Active = false)],
            ]
        );
    }

    /// <summary>Above the first card: the offer to upgrade, and the hint to change.</summary>
    (float Offer, float Hint)? atFirst;

    /// <summary>
    /// The one that is on the line stands out, and what it would cost to make it better stands above it. The hint to change
    /// points at the next.
    /// </summary>
    public void Select(int selected)
    {
        atFirst ??= (fuseButton.Node.AnchoredPosition.X, lureHand.AnchoredPosition.X);
        if (lureCards.ElementAtOrDefault(selected) is not null)
        {
            PutAbove(selected, fuseButton.Node, atFirst.Value.Offer);
            PutAbove((selected + 1) % lureCards.Count(card => card.Node.Active), lureHand, atFirst.Value.Hint);
        }
        foreach (var (index, card) in lureCards.Index())
            Sequence.Run(card, Step.Scale(card, index == selected ? .86f : .7f, .18f, Curve.EaseOut));
    }

    void PutAbove(int card, Node what, float first) =>
        what.AnchoredPosition = what.AnchoredPosition with
        {
            X = first + lureCards[card].Node.AnchoredPosition.X - lureCards[0].Node.AnchoredPosition.X,
        };

    /// <summary>A hint that points at the lures comes first.</summary>
    public void OfferUpgrade(Game game, LureModel? lure)
    {
        fuseButton.Offer(game, lure);
        fuseButton.Node.Active &= !lureHand.Active && !isOver;
    }

    /// <summary>The lure has just become better.</summary>
    public void AnimateUpdate(int card)
    {
        if (card >= 0)
            Sequence.Run(lureCards[card], Step.Punch(lureCards[card], .2f, .5f));
    }

    /// <summary>This one would be good now.</summary>
    public void Beckon(int card)
    {
        var node = lureCards[card].Node;
        Sequence.Run(
            lureCards[card],
            Step.Wait(.5f),
            Step.Jump(node, node.AnchoredPosition, 46, .5f),
            Step.Jump(node, node.AnchoredPosition, 28, .4f)
        );
    }

    public void ShowHands(bool atLure, bool atCast)
    {
        (lureHand.Active, castButtonHand.Active) = (atLure, atCast);
        fuseButton.Node.Active &= !atLure;
    }

    [Window(typeof(DuelMainscreenState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    [Window(typeof(SkirmishMainscreenWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<MatchScreenWindow> Window = new(
        "duels/duel",
        ui =>
        {
            ui.Place(Fill);
            var stage = ui.Stage();
            LureCardMainView Card(float x) =>
                stage.Put(LureCards.Card, Spot(0, 0, 260, 372).Turn(.5f, 0).Along(x).Up(40));
            var cards = new[] { Card(18), Card(262), Card(482) };
            static LoadableImage Fish(Node card)
            {
                var fish = card.Image(Top(78).Wide(180).Up(-168));
                (fish.Component!.Effect, fish.Component.CatchesPointer) = (PaintEffect.Glowing, false);
                return fish;
            }
            Node Hint(At at, string key, float arrowAt = .5f)
            {
                var tip = stage.Tooltip(at, key);
                tip.Point(ArrowSide.Bottom, arrowAt);
                return tip.Node;
            }
            var fuse = MatchUpgradeElement.Build(stage, Spot(0, 0, 370, 76).Along(24).Up(446));
            var missing = stage.Put(LureInstantBuyPanel.Element, Spot(0, 0, 520, 132).Along(36).Up(566));
            missing.Node.Active = false;
            return new()
            {
                missingLure = missing,
                fuseButton = fuse,
                duelSharedPanel = stage.Put(
                    DuelSharedPanel.Element,
                    Top(DuelSharedPanel.Height).Wide(DuelSharedPanel.Width).Up(-24)
                ),
                bucket = stage.Put(BucketView.InMatches, Spot(1, 0, 190, 230).Inset(0, 0, 590, 30)),
                lureCards = cards,
                bests = [.. cards.Select(card => card.Node.Text(Top(76).Up(78), Skin.Text.Heading.Sized(62).Edged()))],
                fish = [.. cards.Select(card => Fish(card.Node))],
                castButton = stage.CastButton(Spot(1, 0, 284, 284).Inset(0, 0, 88, 58), "mainScreen.cast"),
                leaveButton = stage.RoundButton(Spot(0, 1, 76, 76).Inset(30, 30, 0, 0), "exit"),
                endDuelButton = stage.RoundButton(Spot(0, 1, 76, 76).Inset(30, 130, 0, 0), "timer"),
                talk = MatchTalkElement.Build(stage, Spot(1, 0, 96, 96).Along(-806).Up(46)),
                message = stage.Phrase(Centre(1300, 150).Up(60), Skin.Text.Praise),
                lastFish = stage.Text(Centre(1300, 70).Up(-40), Skin.Text.Heading.Edged()),
                lureHand = Hint(Spot(0, 0, 440, 110).Inset(24, 0, 0, 440), "duel.hint.lure", .28f),
                castButtonHand = Hint(Spot(1, 0, 380, 110).Inset(0, 0, 40, 370), "duel.hint.cast"),
                firstCastHand = Hint(Spot(1, 0, 420, 110).Inset(0, 0, 20, 370), "duel.hint.first"),
            };
        }
    )
    {
        Open = Examples.Window<DuelMainscreenState, MatchOfTwo>(DuelExamples.Duel),
    };
}
