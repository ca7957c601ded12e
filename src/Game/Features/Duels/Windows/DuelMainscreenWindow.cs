using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Between two casts of a duel: how it stands, which lure comes next, and the cast.</summary>
public sealed class DuelMainscreenState
    : BaseWindowState<DuelMainscreenState, DuelMainscreenController, DuelMainscreenWindow, DuelModel, DuelsContext>
{
    /// <summary>Who wants to go has to say that he gives up.</summary>
    public override void OnNativeBackButtonClicked()
    {
        if (!Context.Game.DuelsManager.IsInMatch)
            Context.GoBackToPreviousState();
        else if (Controller.CanLeave)
            Controller.OnLeave();
    }
}

/// <inheritdoc cref="DuelMainscreenState"/>
public sealed class DuelMainscreenController : BaseMainController<DuelMainscreenWindow, DuelModel, DuelsContext>
{
    readonly DuelSharedPanelController sharedPanel = new();
    readonly List<LureCardController> cards = [];
    List<LureModel> lures = [];
    bool isDuelFinished;
    bool isDuringFishing;

    DuelsManager Duels => Context.Game.DuelsManager;
    PlayerModel Player => Context.Game.PlayerManager.Player;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(sharedPanel, View.duelSharedPanel, Model);
        ShowLures();
    }

    /// <summary>Those that can be used; the water's own stands in when there would be only one.</summary>
    void ShowLures()
    {
        lures = [.. Model.FishLures!.Where(lure => lure.IsAvailable)];
        if (lures.Count < 2 && Player.Backpack.TryGetLure(Model.FisheryModel.DefaultLure?.Id) is { } basic)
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
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.castButton.OnClick, OnStartFishing);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.onClicked((int)KeyCode.Space), OnStartFishing);
        Dispatcher.RegisterEvent(View.leaveButton.OnClick, OnLeave);
        Dispatcher.RegisterEvent(View.EmotePicked, emote => Duels.SendChat(emote.Id));
        Dispatcher.RegisterEvent(View.moreEmotesButton.OnClick, () => MainThread.Forget(OpenEmotesPopup()));
        Dispatcher.RegisterEvent(Duels.DuelFinished, OnDuelFinished);
        Dispatcher.RegisterEvent(Duels.ForceRefreshDuelLures, ShowLures);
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
        if (isDuringFishing)
            Model.LureHandModel.NotifyFinishedFishing();
        isDuringFishing = false;
        // What ended while a fish was fought was not heard here.
        if (Model.State == DuelState.FINISHED)
        {
            OnDuelFinished();
            return;
        }
        Duels.RefreshDuels();
        ShowLures();
        View.UpdateHand(Model);
    }

    void OnLureClicked(LureModel lure)
    {
        // A press on the one that is on the line means the other.
        if (lure == Player.Equipment.LureModel)
            lure = lures[(lures.IndexOf(lure) + 1) % lures.Count];
        if (lure == Player.Equipment.LureModel)
            return;
        Sound.PlaySoundEffect(SoundName.LURE_USE);
        Context.Game.LureManager.EquipLure(
            lure.Id,
            false,
            () =>
            {
                Model.LureHandModel.NotifyLureChanged();
                Model.SetLureIndex(lures.IndexOf(lure));
                View.Select(Model.LureIndex);
                View.UpdateHand(Model);
            }
        );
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
        Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromContest(fishery, Model));
    }

    public bool CanLeave => View.leaveButton.Node.Active;

    public void OnLeave() =>
        Context.Game.PopupsManager.OpenOkCancelPopup(
            "contest_leave_id",
            "contest_leave_description",
            () =>
            {
                if (Model.State == DuelState.IN_PROGRESS)
                    Duels.GiveUp();
            }
        );

    async Task OpenEmotesPopup()
    {
        if (await Context.Game.VanityItemManager.OpenEmotesPopup(Model.Chat.OwnedEmotes) is { } emote)
            Duels.SendChat(emote.Id);
    }

    void OnDuelFinished()
    {
        if (isDuelFinished)
            return;
        isDuelFinished = true;
        Context.Game.GameStateMachine.ChangeState<DuelSummaryWindowState, DuelModel>(Model, ChangeStateFlag.Replace);
    }
}

/// <inheritdoc cref="DuelMainscreenState"/>
public sealed class DuelMainscreenWindow : BaseMainView<DuelModel>
{
    const int Emotes = 5;

    public required DuelSharedPanel duelSharedPanel;
    public required IReadOnlyList<LureCardMainView> lureCards;
    public required TkButton castButton;
    public required TkButton leaveButton;
    public required TkButton moreEmotesButton;
    public required ViewContainer emotes;
    public required CanvasGroup chat;
    public required PhraselText message;
    public required Node lureHand;
    public required Node castButtonHand;

    bool isOver;

    public OrderedDelegate<VanityItemModel> EmotePicked { get; } = new();

    protected override void OnModelChanged(DuelModel? oldModel, DuelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        isOver = false;
        message.Node.Active = false;
        (lureHand.Active, castButtonHand.Active) = (false, false);
        chat.Node.Active = DuelModel.Settings.ChatEnabled;
        emotes.Setup(
            new TkUniformListAdapter<VanityItemModel>(
                IconEmoteElement.Element,
                newModel.Chat.OwnedEmotes.Where(emote => emote.Graphic is not null).Take(Emotes)
            ).WithAction(element => ((BaseEmoteElement)element).Picked = EmotePicked.Invoke)
        );
    }

    protected override void EachFrame()
    {
        if (Model is not { Player: not null } duel)
            return;
        int canLeave = DuelModel.Settings.SecondsToDisplayButtonQuitDuel;
        leaveButton.Node.Active = canLeave > 0 && duel.SecondsLeft <= canLeave && !duel.IsTimeOver;
        chat.Alpha = duel.Chat.CanChatBeSend ? 1 : .4f;
        if (duel.IsTimeOver == isOver)
            return;
        isOver = duel.IsTimeOver;
        castButton.Interactable = !isOver;
        if (isOver)
            Say("duel.timeOver", lasts: true);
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

    /// <summary>The one that is on the line stands out.</summary>
    public void Select(int selected)
    {
        foreach (var (index, card) in lureCards.Index())
            Sequence.Run(card, Step.Scale(card, index == selected ? .86f : .7f, .18f, Curve.EaseOut));
    }

    public void UpdateHand(DuelModel duel) =>
        (lureHand.Active, castButtonHand.Active) = (
            duel.LureHandModel.ShouldShowLureHand,
            duel.LureHandModel.ShouldShowCastButtonHand
        );

    [Window(typeof(DuelMainscreenState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<DuelMainscreenWindow> Window = new(
        "duels/duel",
        ui =>
        {
            ui.Place(Fill);
            var stage = ui.Stage();
            LureCardMainView Card(float x) =>
                stage.Put(LureCards.Card, Spot(0, 0, 260, 372).Turn(.5f, 0).Along(x).Up(40));
            var cards = new[] { Card(170), Card(410) };
            // As large as the emotes of the popup, and then made smaller.
            const float Small = .62f;
            var talk = stage.Child(Spot(.5f, 0, 840, 140).Turn(.5f, 0).Along(20).Up(28), "Chat");
            talk.Scale = new(Small, Small, 1);
            var row = talk.Child(Fill.Inset(0, 0, 140, 0), "Emotes");
            row.Add(new HorizontalGroup { Spacing = -4, Align = new(1, .5f) });
            Node Hint(At at, string key)
            {
                var tip = stage.Tooltip(at, key);
                return tip.Node;
            }
            return new()
            {
                duelSharedPanel = stage.Put(
                    DuelSharedPanel.Element,
                    Top(DuelSharedPanel.Height).Wide(DuelSharedPanel.Width).Up(-24)
                ),
                lureCards = cards,
                castButton = stage.CastButton(Spot(1, 0, 284, 284).Inset(0, 0, 88, 58), "mainScreen.cast"),
                leaveButton = stage.RoundButton(Spot(0, 1, 76, 76).Inset(30, 30, 0, 0), "exit"),
                moreEmotesButton = talk.RoundButton(Right(120).High(120), "chat"),
                emotes = row.Add(new LayoutGroupViewContainer()),
                chat = talk.Add(new CanvasGroup()),
                message = stage.Phrase(Centre(1300, 150).Up(60), Skin.Text.Praise),
                lureHand = Hint(Spot(0, 0, 440, 110).Inset(70, 0, 0, 400), "duel.hint.lure"),
                castButtonHand = Hint(Spot(1, 0, 380, 110).Inset(0, 0, 40, 370), "duel.hint.cast"),
            };
        }
    )
    {
        Open = Examples.Window<DuelMainscreenState, DuelModel>(DuelExamples.Duel),
    };
}
