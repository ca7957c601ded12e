using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Marks the windows of a battle royale, from the room to the result.</summary>
public interface IBattleRoyaleState;

/// <summary>A battle royale between two casts.</summary>
public sealed class BattleRoyaleMainscreenWindowState
    : BaseWindowState<
        BattleRoyaleMainscreenWindowState,
        BattleRoyaleMainscreenController,
        BattleRoyaleMainscreenWindow,
        BattleRoyaleModel,
        DuelsContext
    >,
        IContestMainscreen,
        IBattleRoyaleState
{
    public override void OnNativeBackButtonClicked()
    {
        if (Context.Game.BattleRoyaleManager.CurrentBattleRoyale is null)
            Context.GoBackToPreviousState();
        else
            Controller.OnLeave();
    }
}

/// <inheritdoc cref="BattleRoyaleMainscreenWindowState"/>
public sealed class BattleRoyaleMainscreenController
    : BaseMainController<BattleRoyaleMainscreenWindow, BattleRoyaleModel, DuelsContext>
{
    readonly BattleRoyalePlayerListController playerList = new();
    readonly BucketController bucket = new();
    readonly LureCardController card = new();
    bool rewardsClaimed;
    bool needShowStartRound = true;

    /// <summary>Whether he gives up, as last asked.</summary>
    SimplePopupState? question;

    BattleRoyaleManager Royales => Context.Game.BattleRoyaleManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(playerList, View.playerList, Model);
        View.upgradeButton.IsAllowed = LiveContent.PaymentGlobalSettings.FastLureUpgradeSettings.BattleRoyalEnabled;
        SetupChild(
            bucket,
            View.bucket,
            new TrayModel(GameModeType.BATTLE_ROYAL)
            {
                Offers = buff => buff.AvailableInDuel,
                Sells = LiveContent.PaymentGlobalSettings.FastBuffBuySettings.BattleRoyalEnabled,
            }
        );
        card.SetShowNewAsLocked(true);
        card.SetPreviewMode(true);
        ShowLure();
    }

    void ShowLure()
    {
        var lure = Model.CurrentRound?.EquippedLure;
        if (lure is not null)
            SetupChild(card, View.card, lure);
        OfferUpgrade();
    }

    void OfferUpgrade() => View.upgradeButton.Offer(Context.Game, Model.CurrentRound?.EquippedLure);

    /// <inheritdoc cref="MatchScreenController.SetupObserver"/>
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Backpack.LuresUpdated, OfferUpgrade);
    }

    void OnLureUpgrade() =>
        View.upgradeButton.Buy(
            Context.Game,
            Model.CurrentRound?.EquippedLure,
            () => Sequence.Run(View.card, Step.Punch(View.card, .2f, .5f))
        );

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.startFishingButton.OnClick, StartFishing);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.MainClicked, StartFishing);
        Dispatcher.RegisterEvent(View.leaveButton.OnClick, OnLeave);
        Dispatcher.RegisterEvent(View.upgradeButton.button.OnClick, OnLureUpgrade);
        Dispatcher.RegisterEvent(View.talk.Picked, Royales.SendChat);
        Dispatcher.RegisterEvent(View.talk.moreButton.OnClick, () => View.talk.ChooseFromAll(Context.Game));
        Dispatcher.RegisterEvent(Model.finished, OnBattleRoyaleFinished);
        // There is nothing left to give up.
        LifeTimeDispatcher.RegisterEvent(Model.finished, () => Context.Game.PopupsManager.Withdraw(question));
        Dispatcher.RegisterEvent(Model.interrupted, Royales.ShowInterruptedWindow);
        LifeTimeDispatcher.RegisterEvent(Model.currentRoundChanged, OnCurrentRoundChanged);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // What happened while a fish was fought was not heard here.
        switch (Model.CurrentState)
        {
            case BattleRoyaleModel.State.Interrupted:
                Royales.ShowInterruptedWindow();
                break;
            case BattleRoyaleModel.State.Finished when Model.IsSettled:
                OnBattleRoyaleFinished();
                break;
            case BattleRoyaleModel.State.Game when needShowStartRound:
                ShowStartRoundAnimation();
                break;
            default:
                // The last catch may have brought what the next step costs.
                ShowLure();
                break;
        }
    }

    void OnCurrentRoundChanged()
    {
        if (Status == Status.Active && Model.CurrentState == BattleRoyaleModel.State.Game)
            ShowStartRoundAnimation();
        else
            needShowStartRound = true;
    }

    void ShowStartRoundAnimation()
    {
        needShowStartRound = false;
        if (Model.CurrentRound is not { } round)
            return;
        if (round.EquippedLure is { } lure)
            Context.Game.LureManager.EquipLure(lure.Id, false);
        ShowLure();
        Sound.PlaySoundEffect(SoundName.PVP_MATCH_START);
        View.startRoundElement.Run(Model);
    }

    void StartFishing()
    {
        if (
            Model.IsTimeOver
            || Model.CurrentRound is { SecondsToStart: > 0 }
            || Context.Game.LegacyWindowManager.IsBlocking
            || Context.Game.GameStateMachine.IsChanging
            || Context.Game.FisheryManager.CurrentFisheryModel is not { } fishery
        )
            return;
        Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromContest(fishery, Model));
    }

    public void OnLeave()
    {
        if (Model.CurrentState == BattleRoyaleModel.State.Game)
            question = Context.Game.PopupsManager.OpenLossPopup(
                "contest_leave_id",
                "royale.leave",
                () =>
                {
                    if (Model.CurrentState == BattleRoyaleModel.State.Game)
                        Royales.GiveUp();
                },
                "contest_leave_yes",
                "fight.giveUp.no"
            );
    }

    void OnBattleRoyaleFinished()
    {
        if (rewardsClaimed)
            return;
        rewardsClaimed = true;
        MainThread.Forget(Leave());
    }

    /// <summary>The match goes on without whoever is led elsewhere.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (!rewardsClaimed && !Context.Game.GameStateMachine.IsReleased)
            Royales.ComeBackLater();
    }

    /// <summary>Whoever has won is celebrated before he hears what that brings.</summary>
    async Task Leave()
    {
        // Whoever is led elsewhere meanwhile hears of it, too.
        var match = Model;
        if (match.MyFinalPlace == 1)
            await Context
                .ChangeState<TriumphState, TriumphModel>(
                    new(
                        "royale.title",
                        "duel.won",
                        match.CurrentRound?.Fishery,
                        [.. match.PlayerResults.Where(result => !result.IsMe).Select(result => result.Card.Profile!)]
                    )
                )
                .WaitForClose();
        else
            Sound.PlaySoundEffect(SoundName.PVP_LOOSE);
        // The window of a reward tells the place, too.
        if (match.Reward is null && match.PlayerResults.Count > 0)
            await Context.ChangeState<BattleRoyalPlayersResultsWindowState, BattleRoyaleModel>(match).WaitForClose();
        Royales.ClaimReward(isShared => MainThread.Forget(Close(isShared)));
    }

    /// <summary>A press on what was won may have led the player elsewhere: that stays open.</summary>
    async Task Close(bool isShared)
    {
        if (!await IsBackOnTop())
            return;
        Context.GoBackToPreviousState();
        // Whoever has told his clan wants to see what it says.
        if (isShared)
            await Context.Game.ClanManager.Open();
    }
}

/// <summary>Each round begins with its fish, and with who is out.</summary>
public sealed class BattleRoyaleStartRoundElement : Component
{
    public required LoadableImage fish;
    public required PhraselText fishName;

    /// <summary>Where the fish of the round stays afterwards.</summary>
    public BattleRoyaleFishElement Place { get; set; } = null!;
    public required Label roundNumber;
    public required Label promotionText;
    public required Label countdown;
    public required Node banner;
    public required CanvasGroup blende;

    int shownSeconds;
    float until;
    bool isHiding;

    public static BattleRoyaleStartRoundElement Build(INode ui)
    {
        var root = ui.Child(Fill, "Round");
        var blende = root.Child(Fill, "Shade");
        blende.Box(Fill, Skin.Shade).CatchesPointer = false;
        var banner = root.Child(Centre(1100, 560).Up(40), "Banner");
        root.Active = false;
        return root.Add(
            new BattleRoyaleStartRoundElement
            {
                blende = blende.Add(new CanvasGroup()),
                banner = banner,
                roundNumber = banner.Text(Top(110), Skin.Text.Praise),
                promotionText = banner.Text(Top(60).Up(-112), Skin.Text.Heading.Edged()),
                // On its own: when the rest goes, it flies to its place.
                fish = root.Image(Centre(520, 270).Up(-26)),
                fishName = banner.Phrase(Bottom(70), Skin.Text.Title.Edged().In(Skin.Sun)),
                countdown = root.Text(Centre(400, 170).Up(-330), Skin.Text.Hero.Edged()),
            }
        );
    }

    public void Run(BattleRoyaleModel match)
    {
        const float Least = 1.6f;
        var round = match.CurrentRound!;
        Node.Active = true;
        fish.Setup(round.CurrentLure.Fish?.LargeIcon?.ToDefaultEntry());
        fishName.Setup(round.CurrentLure.Fish?.TranslationId ?? "");
        fish.Node.AnchoredPosition = new(0, -26);
        Place.Setup(round.CurrentLure);
        Place.IsAway = true;
        roundNumber.Text =
            round.Number == match.ContentModel.Rounds.Count
                ? Phrasel.GetPhrasel("royale.final")
                : Phrasel.GetPhrasel("round").Replace("{ROUND}", $"{round.Number}");
        // Who has just gone is named: one of them may have been a pain.
        string[] gone =
        [
            .. match
                .DeadPlayers.Where(player => player.DeathRoundNumber == round.Number - 1)
                .Select(player => Label.Escape(player.Card.Profile!.Name)),
        ];
        promotionText.Text =
            gone.Length > 0 ? Phrasel.GetPhrasel("royale.gone", string.Join(", ", gone)) : round.WhoStays;
        blende.Alpha = 0;
        countdown.Text = "";
        (shownSeconds, isHiding, until) = (0, false, Timer.TimeFromStart + Least);
        Sequence.Run(
            this,
            Step.Scale(banner, .3f, 0),
            Step.Scale(fish, .3f, 0),
            Step.Scale(banner, 1, .35f, Curve.OutBack),
            Step.Join(Step.Scale(fish, 1, .35f, Curve.OutBack)),
            Step.Join(Step.Fade(blende.Node, 1, .25f))
        );
    }

    /// <summary>Three, two, one: everybody begins at once.</summary>
    public void Show(BattleRoyaleRoundModel? round)
    {
        const int From = 3;
        const float Flies = .5f;
        if (round is null || isHiding || !Node.Active)
            return;
        int seconds = (int)MathF.Ceiling(round.SecondsToStart);
        if (seconds != shownSeconds && seconds is > 0 and <= From)
        {
            countdown.Text = $"{seconds}";
            Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP);
            Sequence.Run(countdown, Step.Scale(countdown, 1.6f, 0), Step.Scale(countdown, 1, .3f, Curve.OutBack));
        }
        shownSeconds = seconds;
        if (seconds > 0 || Timer.TimeFromStart < until)
            return;
        isHiding = true;
        countdown.Text = Phrasel.GetPhrasel("duel.go");
        Sequence.Run(
            this,
            Step.Scale(banner, .05f, .25f, Curve.EaseIn),
            Step.Join(Step.Fade(blende.Node, 0, .25f)),
            Step.Join(Step.Move(fish, Node.FromWorld(Place.icon.Node.WorldPosition), Flies, Curve.EaseInOut)),
            Step.Join(Step.Scale(fish, Place.icon.Node.Size.X / fish.Node.Size.X, Flies, Curve.EaseInOut)),
            Step.Join(Step.Punch(countdown, .3f, Flies)),
            Step.Call(() =>
            {
                Place.IsAway = false;
                Node.Active = false;
            })
        );
    }
}

/// <summary>The fish of a round, above those who fish for it.</summary>
public sealed class BattleRoyaleFishElement : Component
{
    public required LoadableImage icon;
    public required PhraselText nameText;

    public required CanvasGroup group;

    /// <summary>It is still on its way here.</summary>
    public bool IsAway
    {
        set => group.Alpha = value ? 0 : 1;
    }

    public static BattleRoyaleFishElement Build(INode ui, At at)
    {
        var sky = ui.Node.Child(at, "Fish");
        var icon = sky.Image(Fill.Inset(0, 0, 0, 44));
        icon.Get<Picture>()!.Effect = PaintEffect.Raised;
        return sky.Add(
            new BattleRoyaleFishElement
            {
                icon = icon,
                nameText = sky.Phrase(Bottom(46), Skin.Text.Value.Sized(36).Edged()),
                group = sky.Add(new CanvasGroup()),
            }
        );
    }

    public void Setup(LureModel lure)
    {
        icon.Setup(lure.Fish?.LargeIcon?.ToDefaultEntry());
        nameText.Setup(lure.Fish?.TranslationId ?? "");
    }
}

/// <inheritdoc cref="BattleRoyaleMainscreenWindowState"/>
public sealed class BattleRoyaleMainscreenWindow : BaseMainView<BattleRoyaleModel>
{
    public required BattleRoyalePlayerListElement playerList;
    public required RoyaleTimerElement mainscreenElements;
    public required BattleRoyaleStartRoundElement startRoundElement;
    public required BucketView bucket;
    public required LureCardMainView card;
    public required MatchUpgradeElement upgradeButton;

    /// <summary>What everybody fishes for in this round, whatever is on the player's own line.</summary>
    public required BattleRoyaleFishElement fish;

    /// <summary>Lure and upgrade; they make way for what begins a round.</summary>
    public required Node gear;
    public required TkButton startFishingButton;
    public required TkButton leaveButton;
    public required MatchTalkElement talk;

    protected override void OnModelChanged(BattleRoyaleModel? oldModel, BattleRoyaleModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        startRoundElement.Node.Active = false;
        startRoundElement.Place = fish;
        fish.Setup(newModel.CurrentRound!.CurrentLure);
        talk.Show(newModel.Talk);
    }

    protected override void EachFrame()
    {
        if (Model is not { CurrentRound: not null })
            return;
        mainscreenElements.Show(Model, canStillCatch: false);
        startFishingButton.Interactable = Model is { IsTimeOver: false, CurrentRound.SecondsToStart: 0 };
        startRoundElement.Show(Model.CurrentRound);
        gear.Active = !startRoundElement.Node.Active;
    }

    [Window(typeof(BattleRoyaleMainscreenWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<BattleRoyaleMainscreenWindow> Window = new(
        "duels/royale",
        ui =>
        {
            ui.Place(Fill);
            var stage = ui.Stage();
            var gear = stage.Child(Fill, "Gear");
            return new()
            {
                fish = BattleRoyaleFishElement.Build(stage, Spot(1, 1, 400, 230).Along(-50).Up(-24)),
                playerList = stage.Put(
                    BattleRoyalePlayerListElement.Element,
                    Spot(0, 1, BattleRoyalePlayerListElement.Width, 734).Inset(30, 130, 0, 0)
                ),
                upgradeButton = MatchUpgradeElement.Build(gear, Spot(0, 0, 370, 76).Turn(.5f, 0).Along(560).Up(416)),
                mainscreenElements = RoyaleTimerElement.Build(stage, Top(116).Wide(700).Up(-24)),
                bucket = stage.Put(BucketView.InMatches, Spot(1, 0, 190, 230).Inset(0, 0, 590, 30)),
                gear = gear,
                card = gear.Put(LureCards.Card, Spot(0, 0, 260, 372).Turn(.5f, 0).Along(560).Up(34)),
                startFishingButton = stage.CastButton(Spot(1, 0, 284, 284).Inset(0, 0, 88, 58), "mainScreen.cast"),
                leaveButton = stage.RoundButton(Spot(0, 1, 76, 76).Inset(30, 30, 0, 0), "exit"),
                talk = MatchTalkElement.Build(stage, Spot(1, 0, 96, 96).Along(-806).Up(46)),
                startRoundElement = BattleRoyaleStartRoundElement.Build(stage),
            };
        }
    )
    {
        Open = Examples.Window<BattleRoyaleMainscreenWindowState, BattleRoyaleModel>(MatchExamples.Royale),
    };
}
