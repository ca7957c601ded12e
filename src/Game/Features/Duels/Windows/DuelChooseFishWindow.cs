using System.Numerics;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Each of the two chooses a fish; both will count.</summary>
public sealed class DuelChooseFishState
    : BaseWindowState<DuelChooseFishState, DuelChooseFishController, DuelChooseFishWindow, DuelInitModel, DuelsContext>
{
    /// <summary>There is no way back from somebody who waits.</summary>
    protected override bool CloseOnNativeBackButtonClicked => !Context.Game.DuelsManager.IsInMatch;
}

/// <inheritdoc cref="DuelChooseFishState"/>
public sealed class DuelChooseFishController : BaseMainController<DuelChooseFishWindow, DuelInitModel, DuelsContext>
{
    /// <summary>For which both fish are looked at.</summary>
    const float SecondsForBoth = 1.8f;

    /// <summary>To see that there are fish to choose from.</summary>
    const float Seeing = .8f;

    readonly LureCardController opponentsCard = new();
    readonly PlayerAvatarController player = new(),
        opponent = new();
    TimerTask? next,
        lastMoment;
    bool isAsked;
    bool isChosen;
    bool isStarted;

    DuelsManager Duels => Context.Game.DuelsManager;
    BackpackModel Backpack => Context.Game.PlayerManager.Player.Backpack;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Whoever reads cards meanwhile would miss the duel.
        View.player.avatar.ignoreClick = View.opponent.avatar.ignoreClick = true;
        SetupChild(player, View.player.avatar, Context.Game.PlayerManager.Player.Profile);
        SetupChild(opponent, View.opponent.avatar, Model.Opponent.Profile!);
        foreach (var (fish, slot) in Model.Fish.Zip(View.fishElements))
        {
            var card = new LureCardController();
            card.SetPreviewMode(true);
            card.SetShowNewAsLocked(true);
            SetupChild(card, slot.card, LureOf(fish.Fish));
        }
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        foreach (var (index, slot) in View.fishElements.Index())
            Dispatcher.RegisterEvent(slot.button.OnClick, () => Press(index));
        LifeTimeDispatcher.RegisterEvent(Duels.KickOut, Context.GoBackToPreviousState);
        // The other one may go before he has chosen: the main screen shows how that has ended.
        LifeTimeDispatcher.RegisterEvent(
            Duels.DuelFinished,
            () =>
            {
                if (!isStarted)
                    Context.GoBackToPreviousState();
            }
        );
    }

    LureModel LureOf(FishContentModel fish) => Backpack.TryGetLure(fish.Lure!.Id) ?? new(fish.Lure);

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Duels.FishSelected.Add(OnFishSelected);
        Duels.DuelStarted.Add(OnDuelStarted);
        // Whoever comes back in the middle of it sees what he has chosen before.
        if (Model.ChosenFish is { } chosen)
            OnFishSelected(chosen);
        lastMoment = TimerTask.Create(
            () => MainThread.Forget(Choose(View.Framed)),
            "DuelChooseFishStateLastMoment",
            this
        );
        lastMoment.Schedule(Math.Max(.1f, Model.TimeToChoose - Timer.TimeFromStart));
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Duels.FishSelected.Remove(OnFishSelected);
        Duels.DuelStarted.Remove(OnDuelStarted);
        next?.Cancel();
        lastMoment?.Cancel();
    }

    /// <summary>Who presses as the fish come up has meant "Cancel", which was there before.</summary>
    Task Press(int index) => BaseWindow.HasChangedSince(Clock.Now - Seeing) ? Task.CompletedTask : Choose(index);

    /// <summary>One press is all: the server's word may come later than its reply, or than the end of the time.</summary>
    async Task Choose(int index)
    {
        if (isAsked || isChosen || index >= Model.Fish.Count)
            return;
        isAsked = true;
        Sound.PlaySoundEffect(SoundName.LURE_USE);
        try
        {
            await Duels.ChooseFish(Model.Fish[index].Fish.Id, (uint)index + 1);
        }
        catch (UnansweredException)
        {
            isAsked = false;
            throw;
        }
    }

    void OnFishSelected(FishContentModel fish)
    {
        if (isChosen)
            return;
        isChosen = true;
        View.Choose(Model.Fish.ToList().FindIndex(each => each.Fish.Id == fish.Id));
    }

    void OnDuelStarted()
    {
        if (isStarted || Duels.Model is not { Fish: { } fish })
            return;
        isStarted = true;
        if (fish.FirstOrDefault(each => each.Id != Model.ChosenFish?.Id) is { } others)
        {
            opponentsCard.SetPreviewMode(true);
            opponentsCard.SetShowNewAsLocked(true);
            SetupChild(opponentsCard, View.opponentFish.card, LureOf(others));
            View.ShowOpponentFish(others);
        }
        next = TimerTask.Create(
            () => Duels.ChangeFisheryAndEquipInitialLure(StartDuel),
            "DuelChooseFishStateTimer",
            this
        );
        next.Schedule(SecondsForBoth);
    }

    void StartDuel()
    {
        if (Status == Status.Destroyed)
            return;
        Context.Uncover<DuelChooseFishState>();
        Context.ChangeState<DuelMainscreenState, MatchOfTwo>(Duels.Model!, ChangeStateFlag.Replace);
    }
}

/// <summary>A fish under water, with the lure for it and the player's record. The whole column is pressed.</summary>
public sealed class DuelFishElement : Component, IPointerEnter
{
    public const float Width = 612;

    /// <summary>There is room for so many.</summary>
    public const int Most = 6;

    internal const float Height = -104;
    const float Small = .7f;

    public required TkButton button;
    public required LureCardMainView card;
    public required LoadableImage fishIcon;
    public required PhraselText fishName;
    public required Label recordWeightText;
    public required StarRow lureStarsPanel;

    /// <summary>What is special about this fish today: it is asked for, or counts in a championship, or both.</summary>
    public required PhraselText forcedMark;
    public required PhraselText championshipMark;
    public required LoadableImage perk;

    /// <summary>Around the one that is taken when the time is up.</summary>
    public required Box rim;

    /// <summary>The mouse is on it.</summary>
    public Action? Entered { get; set; }

    public static DuelFishElement Build(INode ui)
    {
        var column = ui.Button(Centre(Width, 840), Colour.White with { A = 0 });
        var rim = column.Box(Fill.Inset(8, 0, 8, 0), Skin.Sun with { A = .14f });
        (rim.Radius, rim.Border, rim.BorderColour, rim.CatchesPointer) = (40, 5, Skin.Sun, false);
        rim.Node.Active = false;
        column.Rays(Centre(640, 640).Up(210), Colour.White with { A = .16f });
        var fish = column.Image(Top(290).Inset(22, 24, 22, 0), "Fish");
        fish.Get<Picture>()!.Effect = PaintEffect.Raised;
        PhraselText Mark(string key) =>
            column
                .Panel(Top(44).Wide(270).Up(-290), Skin.Label)
                .Phrase(Fill.Inset(12, 0, 12, 2), Skin.Text.Small.Sized(25), key);
        var card = column.Put(LureCards.Card, Centre(260, 372).Up(-262));
        (card.Node.Scale, card.Node.Euler) = (new(Small, Small, 1), new(0, 0, 2));
        // It is looked at here; the press is for the fish.
        card.Node.Add(new CanvasGroup { BlocksPointer = false });
        return column.Node.Add(
            new DuelFishElement
            {
                button = column,
                rim = rim,
                card = card,
                fishIcon = fish,
                fishName = column.Phrase(Top(80).Inset(16, 340, 16, 0), Skin.Text.Title.Edged()),
                lureStarsPanel = column.StarsOfFish(Top(32).Wide(276).Up(-426), 276, 27),
                recordWeightText = column.Text(
                    Top(46).Inset(16, 466, 16, 0),
                    Skin.Text.Value.Sized(33).In(Skin.Sun).Edged()
                ),
                forcedMark = Mark("duel.forced"),
                championshipMark = Mark("duel.championship"),
                perk = column.Image(Spot(1, 1, 68, 68).Inset(0, 20, 30, 0)),
            }
        );
    }

    public void PointerEnter(PointerEvent e) => Entered?.Invoke();

    /// <summary>Side by side. More than usual stand closer together, and smaller.</summary>
    internal static void Line(IReadOnlyList<DuelFishElement> all, int count)
    {
        const float Apart = 624,
            Usual = 3;
        count = Math.Min(count, all.Count);
        float size = Math.Min(1, Usual / Math.Max(1, count));
        foreach (var (index, element) in all.Index())
        {
            element.Node.Active = index < count;
            element.Node.Scale = new(size, size, 1);
            element.Node.AnchoredPosition = new(0, Height);
            element.Node.Onward = (index - (count - 1) / 2f) * Apart * size;
        }
    }

    /// <summary>It looks to where the other one comes from.</summary>
    public Step Turn() =>
        Step.Value(1, Node.IsMirrored ? 1 : -1, .3f, side => fishIcon.Node.Scale = new(side, 1, 1), Curve.EaseInOut);

    /// <summary>One that can be chosen, and what the player's own rod knows about it.</summary>
    public void Show(DuelFishModel choice, PlayerModel player, FisheryModel? water)
    {
        Show(choice.Fish, player.Profile);
        button.Interactable = true;
        var (forced, championship) = (forcedMark.Node.Parent!, championshipMark.Node.Parent!);
        (forced.Active, championship.Active) = (choice.IsForced, choice.IsInChampionship);
        // Side by side, or the one alone in the middle.
        championship.Onward = choice is { IsForced: true, IsInChampionship: true } ? 140 : 0;
        forced.Onward = -championship.Onward;
        var own = water?.ExtendedGearModel?.Perks.Find(each => each.PerkModel!.Fish == choice.Fish)?.PerkModel;
        perk.Node.Active = own is not null;
        perk.Setup(own?.Icon?.ToDefaultEntry());
    }

    /// <summary>One that counts, with the player's record.</summary>
    public void Show(FishContentModel fish, PlayerProfileModel player)
    {
        var record = player.GetFishRecord(fish.Id);
        fishIcon.Setup(fish.AssetModel?.ToDefaultEntry());
        fishIcon.Node.Scale = new(1);
        fishName.Setup(fish.TranslationId);
        lureStarsPanel.Lit = record?.FishSize?.StarsCount ?? 0;
        recordWeightText.Text = record is not null
            ? Phrasel.GetPhrasel("duel.record", DuelSideElement.Figures(record.Points))
            : Phrasel.GetPhrasel("duel.noRecord");
        button.Interactable = perk.Node.Active = rim.Node.Active = false;
        forcedMark.Node.Parent!.Active = championshipMark.Node.Parent!.Active = false;
    }
}

/// <summary>Who chooses, and whether he has done so.</summary>
public sealed class DuelChooserElement : Component
{
    public required PlayerAvatarView avatar;
    public required Label level;
    public required Label nameText;
    public required PhraselText state;

    public static DuelChooserElement Build(INode stage, bool isPlayer)
    {
        float edge = isPlayer ? 0 : 1,
            inwards = isPlayer ? 1 : -1;
        var side = stage.Node.Child(Spot(edge, 1, 560, 132).Along(inwards * 50).Up(-30), "Chooser");
        TextStyle Aside(TextStyle style) => isPlayer ? style.ToLeft : style.ToRight;
        return side.Add(
            new DuelChooserElement
            {
                avatar = side.Put(PlayerAvatarView.Element, Spot(edge, .5f, 128, 128)),
                level = side.Level(Spot(edge, 0, 50, 54).Along(inwards * 82).Up(-6)),
                nameText = side.Text(
                    Spot(edge, 1, 400, 52).Along(inwards * 148).Up(-14),
                    Aside(Skin.Text.Value.Sized(38).Edged())
                ),
                state = side.Phrase(
                    Spot(edge, 1, 400, 40).Along(inwards * 148).Up(-64),
                    Aside(Skin.Text.Value.Sized(29).Edged())
                ),
            }
        );
    }

    public void Show(PlayerProfileModel who)
    {
        nameText.Text = Label.Escape(who.Name);
        level.Text = $"{who.Level}";
        Show(hasChosen: false);
    }

    public void Show(bool hasChosen)
    {
        state.Setup(hasChosen ? "duel.hasChosen" : "duel.chooses");
        state.Get<Label>()!.Tint = hasChosen ? Skin.Sun : Colour.White;
    }
}

/// <inheritdoc cref="DuelChooseFishState"/>
public sealed class DuelChooseFishWindow : BaseMainView<DuelInitModel>
{
    const float Slot = 450;

    public required IReadOnlyList<DuelFishElement> fishElements;
    public required DuelFishElement opponentFish;
    public required GroundFace water;
    public required PhraselText heading;
    public required TimerTextCanvas timerText;
    public required DuelChooserElement player;
    public required DuelChooserElement opponent;
    public required Node waitingForOpponentLabel;
    public required Node versus;

    /// <summary>Which fish is taken if nobody presses one.</summary>
    public int Framed { get; private set; }

    void Frame(int index)
    {
        if (!fishElements[index].button.Interactable)
            return;
        Framed = index;
        foreach (var (each, element) in fishElements.Index())
            element.rim.Node.Active = each == index;
    }

    protected override void OnModelChanged(DuelInitModel? oldModel, DuelInitModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var own = Game.Instance.PlayerManager.Player;
        water.Show(newModel.FisheryModel.SmallIcon);
        heading.Setup("duel.choose");
        timerText.Node.Parent!.Active = true;
        timerText.Timestamp = newModel.TimeToChoose;
        player.Show(own.Profile);
        opponent.Show(newModel.Opponent.Profile!);
        (opponentFish.Node.Active, versus.Active, waitingForOpponentLabel.Active) = (false, false, false);
        DuelFishElement.Line(fishElements, newModel.Fish.Count);
        foreach (var (index, element) in fishElements.Index())
        {
            if (element.Node.Active)
                element.Show(
                    newModel.Fish[index],
                    own,
                    Game.Instance.FisheryManager.GetFishery(newModel.FisheryModel.Id)
                );
            element.Entered = () => Frame(index);
        }
        Frame(0);
    }

    /// <summary>From the player, where one begins to read, to his rival.</summary>
    Vector2 PlaceAt(float x) => new(Node.IsMirrored ? -x : x, DuelFishElement.Height);

    /// <summary>It comes forward, and the others sink.</summary>
    public void Choose(int chosen)
    {
        const float Deep = 1100;
        heading.Setup("duel.chosen");
        player.Show(hasChosen: true);
        timerText.Node.Parent!.Active = false;
        // Once the others have sunk there is room.
        Sequence.Run(
            this,
            Step.Wait(.6f),
            Step.Call(() => (versus.Active, waitingForOpponentLabel.Active) = (true, !opponentFish.Node.Active))
        );
        foreach (var (index, element) in fishElements.Index())
        {
            element.button.Interactable = element.rim.Node.Active = false;
            if (index == chosen)
                Sequence.Run(
                    element,
                    Step.Anchored(element, PlaceAt(-Slot), .55f, Curve.EaseInOut),
                    Step.Join(Step.Scale(element, 1, .55f, Curve.EaseInOut)),
                    element.Turn(),
                    Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
                    Step.Punch(element, .08f, .3f)
                );
            else
                Sequence.Run(element, Step.By(element, new(0, -Deep), .6f, Curve.EaseIn));
        }
    }

    /// <summary>It swims in from his side.</summary>
    public void ShowOpponentFish(FishContentModel fish)
    {
        const float Outside = 1400;
        waitingForOpponentLabel.Active = false;
        heading.Setup("duel.both");
        opponent.Show(hasChosen: true);
        opponentFish.Node.Active = true;
        opponentFish.Show(fish, Game.Instance.PlayerManager.Player.Profile);
        opponentFish.fishIcon.Node.Scale = new(Node.IsMirrored ? -1 : 1, 1, 1);
        Sound.PlaySoundEffect(SoundName.BOOSTER_CARD_REVEAL);
        Sequence.Run(
            opponentFish,
            Step.Anchored(opponentFish, PlaceAt(Outside), 0),
            Step.Anchored(opponentFish, PlaceAt(Slot), .5f, Curve.EaseOut)
        );
        Sequence.Run(versus, Step.Punch(versus, .5f, .6f));
    }

    [Window(typeof(DuelChooseFishState))]
    public static readonly Template<DuelChooseFishWindow> Window = new(
        "duels/choose-fish",
        ui =>
        {
            ui.Place(Fill);
            // Until the water is there.
            ui.Box(Fill, Colour.Hex("#0E4A68"));
            var water = ui.Ground(Fill, Ground.CutWater);
            water.Line = .155f;
            var stage = ui.Stage();
            var fish = Enumerable.Range(0, DuelFishElement.Most).Select(_ => DuelFishElement.Build(stage)).ToList();
            var time = stage.Panel(Top(72).Wide(150).Up(-132), Skin.Alarm);
            return new()
            {
                water = water,
                fishElements = fish,
                opponentFish = DuelFishElement.Build(stage),
                heading = stage.Phrase(Top(96).Inset(620, 24, 620, 0), Skin.Text.Title.Sized(76).Edged()),
                timerText = time.Text(Fill.Inset(10, 0, 10, 4), Skin.Text.Heading.Edged())
                    .Node.Add(new TimerTextCanvas()),
                player = DuelChooserElement.Build(stage, isPlayer: true),
                opponent = DuelChooserElement.Build(stage, isPlayer: false),
                waitingForOpponentLabel = stage
                    .Phrase(Centre(520, 120).Along(Slot).Up(100), Skin.Text.Body.Sized(38).Edged(), "duel.waitForFish")
                    .Node,
                versus = stage.Icon(Centre(140, 140).Up(100), "duel").Node,
            };
        }
    )
    {
        Open = Examples.Window<DuelChooseFishState, DuelInitModel>(DuelExamples.Choice),
    };
}
