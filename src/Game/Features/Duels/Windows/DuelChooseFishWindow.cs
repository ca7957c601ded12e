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

    readonly List<LureCardController> cards = [];
    readonly LureCardController opponentsCard = new();
    readonly PlayerAvatarController player = new(),
        opponent = new();
    TimerTask? next;
    bool isChosen;
    bool isStarted;

    DuelsManager Duels => Context.Game.DuelsManager;
    BackpackModel Backpack => Context.Game.PlayerManager.Player.Backpack;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(player, View.playerAvatar, Context.Game.PlayerManager.Player.Profile);
        SetupChild(opponent, View.opponentAvatar, Model.Opponent.Profile!);
        foreach (var (fish, slot) in Model.Fish.Zip(View.fishElements))
        {
            var card = new LureCardController();
            cards.Add(card);
            card.SetPreviewMode(true);
            card.SetShowNewAsLocked(true);
            SetupChild(card, slot.card, LureOf(fish.Fish));
            card.LureCardClicked.Add(_ => OnCardClicked(fish));
        }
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
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Duels.FishSelected.Remove(OnFishSelected);
        Duels.DuelStarted.Remove(OnDuelStarted);
        next?.Cancel();
    }

    void OnCardClicked(DuelFishModel fish)
    {
        if (!isChosen)
            MainThread.Forget(Choose(fish), isPressed: true);
    }

    async Task Choose(DuelFishModel fish)
    {
        Sound.PlaySoundEffect(SoundName.LURE_USE);
        cards.ForEach(card => card.SetIsClickable(false));
        try
        {
            await Duels.ChooseFish(fish.Fish.Id, (uint)Model.Fish.ToList().IndexOf(fish) + 1);
        }
        catch (UnansweredException)
        {
            cards.ForEach(card => card.SetIsClickable(true));
            throw;
        }
    }

    void OnFishSelected(FishContentModel fish)
    {
        if (isChosen)
            return;
        isChosen = true;
        cards.ForEach(card => card.SetIsClickable(false));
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
            SetupChild(opponentsCard, View.opponentFishElement, LureOf(others));
            View.ShowOpponentLure();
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
        if (Status != Status.Destroyed)
            Context.Game.GameStateMachine.ChangeState<DuelMainscreenState, MatchOfTwo>(
                Duels.Model!,
                ChangeStateFlag.Replace
            );
    }
}

/// <summary>A fish that is offered: the lure for it, and the player's record.</summary>
public sealed class DuelFishElement : Component
{
    public required LureCardMainView card;
    public required LoadableImage fishIcon;
    public required PhraselText fishName;
    public required Label recordWeightText;
    public required StarRow lureStarsPanel;

    /// <summary>Something that is special about this fish today.</summary>
    public required PhraselText mark;
    public required LoadableImage perk;

    const int Stars = 10;

    public static DuelFishElement Build(INode ui)
    {
        var slot = ui.Child(Centre(260, 372), "Fish");
        var record = slot.Panel(Bottom(118).Wide(320).Up(-132), Skin.Panel with { Nets = false, Radius = 26 });
        var mark = slot.Panel(Top(40).Wide(230).Up(26), Skin.Label);
        return slot.Add(
            new DuelFishElement
            {
                card = slot.Put(LureCards.Card, Fill),
                fishIcon = record.Image(Left(96).High(96).Along(6)),
                fishName = record.Phrase(Top(40).Inset(106, 8, 12, 0), Skin.Text.Value.Sized(29).ToLeft),
                lureStarsPanel = record.Stars(Top(20).Inset(106, 50, 0, 0), 19, 0, Stars),
                recordWeightText = record.Text(Bottom(36).Inset(106, 0, 12, 8), Skin.Text.Label.Sized(25).ToLeft),
                mark = mark.Phrase(Fill.Inset(12, 0, 12, 2), Skin.Text.Small.Sized(25)),
                perk = slot.Image(Spot(1, 0, 60, 60).Along(16).Up(40)),
            }
        );
    }

    /// <summary>One that can be chosen, and what the player's own rod knows about it.</summary>
    public void Show(DuelFishModel choice, PlayerModel player, FisheryModel? water)
    {
        Show(choice.Fish, player.Profile);
        mark.Node.Parent!.Active = choice.IsForced || choice.IsInChampionship;
        mark.Setup(choice.IsForced ? "duel.forced" : "duel.championship");
        var own = water?.ExtendedGearModel?.Perks.Find(each => each.PerkModel!.Fish == choice.Fish)?.PerkModel;
        perk.Node.Active = own is not null;
        perk.Setup(own?.Icon?.ToDefaultEntry());
    }

    /// <summary>With the player's record.</summary>
    public void Show(FishContentModel fish, PlayerProfileModel player)
    {
        var record = player.GetFishRecord(fish.Id);
        fishIcon.Setup(fish.SmallIcon?.ToDefaultEntry());
        fishName.Setup(fish.TranslationId);
        lureStarsPanel.Lit = record?.FishSize?.StarsCount ?? 0;
        recordWeightText.Text = record is not null
            ? Phrasel.GetPhrasel("duel.record", DuelSideElement.Figures(record.Points))
            : Phrasel.GetPhrasel("duel.noRecord");
        recordWeightText.Node.Parent!.Active = true;
        mark.Node.Parent!.Active = perk.Node.Active = false;
    }

    /// <summary>The card alone, once it is clear which one counts.</summary>
    public void HideAdditionalIcons() =>
        recordWeightText.Node.Parent!.Active = mark.Node.Parent!.Active = perk.Node.Active = false;
}

/// <inheritdoc cref="DuelChooseFishState"/>
public sealed class DuelChooseFishWindow : BaseMainView<DuelInitModel>
{
    const float Apart = 430,
        Slot = 430,
        Height = 44,
        Size = 1.26f;

    public required IReadOnlyList<DuelFishElement> fishElements;
    public required LureCardMainView opponentFishElement;
    public required PhraselText heading;
    public required TimerTextCanvas timerText;
    public required PlayerAvatarView playerAvatar;
    public required PlayerAvatarView opponentAvatar;
    public required Label playerName;
    public required Label opponentName;
    public required Node waitingForOpponentLabel;
    public required Node versus;

    protected override void OnModelChanged(DuelInitModel? oldModel, DuelInitModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var own = Game.Instance.PlayerManager.Player.Profile;
        var water = Game.Instance.FisheryManager.GetFishery(newModel.FisheryModel.Id);
        heading.Setup("duel.choose");
        timerText.Node.Parent!.Active = true;
        timerText.Timestamp = newModel.TimeToChoose;
        playerName.Text = Label.Escape(own.Name);
        opponentName.Text = Label.Escape(newModel.Opponent.Profile!.Name);
        (opponentFishElement.Node.Active, versus.Active, waitingForOpponentLabel.Active) = (false, false, false);
        foreach (var (index, element) in fishElements.Index())
        {
            var node = element.Node;
            node.Active = index < newModel.Fish.Count;
            node.AnchoredPosition = new((index - (newModel.Fish.Count - 1) / 2f) * Apart, Height);
            if (!node.Active)
                continue;
            element.Show(newModel.Fish[index], Game.Instance.PlayerManager.Player, water);
        }
    }

    /// <summary>The others make room for it.</summary>
    public void Choose(int chosen)
    {
        heading.Setup("duel.chosen");
        timerText.Node.Parent!.Active = false;
        (versus.Active, waitingForOpponentLabel.Active) = (true, true);
        foreach (var (index, element) in fishElements.Index())
            if (index == chosen)
            {
                element.HideAdditionalIcons();
                Sequence.Run(
                    element,
                    Step.Anchored(element, new(-Slot, Height), .55f, Curve.EaseInOut),
                    Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
                    Step.Punch(element, .08f, .3f)
                );
            }
            else
                element.Node.Active = false;
    }

    public void ShowOpponentLure()
    {
        waitingForOpponentLabel.Active = false;
        heading.Setup("duel.both");
        var card = opponentFishElement.Node;
        card.Active = true;
        Sound.PlaySoundEffect(SoundName.BOOSTER_CARD_REVEAL);
        Sequence.Run(card, Step.Scale(card, .2f, 0), Step.Scale(card, Size, .4f, Curve.OutBack));
        Sequence.Run(versus, Step.Punch(versus, .5f, .6f));
    }

    [Window(typeof(DuelChooseFishState))]
    public static readonly Template<DuelChooseFishWindow> Window = new(
        "duels/choose-fish",
        ui =>
        {
            const int Most = 3;
            var picture = ui.Picture(Fill, "ui/underwater");
            (picture.Mode, picture.Keep, picture.Tint) = (PictureMode.Cover, true, Colour.Hex("#7FB4C6"));
            var stage = ui.Stage();
            var fish = new DuelFishElement[Most];
            for (int i = 0; i < Most; i++)
            {
                fish[i] = DuelFishElement.Build(stage);
                fish[i].Node.Scale = new(Size, Size, 1);
            }
            (PlayerAvatarView, Label) Player(float x)
            {
                var plate = stage.Panel(Bottom(104).Wide(500).Along(x).Up(34), Skin.Panel with { Nets = false });
                return (
                    plate.Put(PlayerAvatarView.Element, Left(88).High(88).Along(14)),
                    plate.Text(Fill.Inset(118, 0, 20, 0), Skin.Text.Value.ToLeft)
                );
            }
            var (playerAvatar, playerName) = Player(-Slot);
            var (opponentAvatar, opponentName) = Player(Slot);
            var waiting = stage.Child(Centre(260, 372).Along(Slot).Up(Height), "Waiting");
            waiting.Add(new PanelFace(Skin.Well));
            waiting.Phrase(Fill.Inset(20, 20, 20, 20), Skin.Text.Body, "duel.waitForFish").Waiting();
            waiting.Scale = new(Size, Size, 1);
            var time = stage.Panel(Top(64).Wide(180).Up(-152), Skin.Small);
            return new()
            {
                fishElements = fish,
                opponentFishElement = stage.Put(LureCards.Card, Centre(260, 372).Along(Slot).Up(Height)),
                heading = stage.Phrase(Top(90).Inset(200, 50, 200, 0), Skin.Text.Title.Sized(76).Edged()),
                timerText = time.Text(Fill.Inset(16, 0, 16, 0), Skin.Text.Value).Node.Add(new TimerTextCanvas()),
                playerAvatar = playerAvatar,
                opponentAvatar = opponentAvatar,
                playerName = playerName,
                opponentName = opponentName,
                waitingForOpponentLabel = waiting,
                versus = stage.Icon(Centre(150, 150).Up(Height), "duel").Node,
            };
        }
    )
    {
        Open = Examples.Window<DuelChooseFishState, DuelInitModel>(DuelExamples.Choice),
    };
}
