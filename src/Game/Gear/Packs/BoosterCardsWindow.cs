using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.Step;

namespace Tarnhook.Gear.Packs;

/// <summary>The planks on which a pack is opened. Whatever it plays can be hurried, and ends when the window goes.</summary>
public sealed class BoosterCardsWindow : TkMainView<BoosterCardsWindowModel>
{
    /// <summary>The next card comes while the last one still flies.</summary>
    const float NextAfter = .16f;

    /// <summary>The whole screen: cards are turned and put aside with a press anywhere.</summary>
    public required TkButton blendeButton;
    public required PackBox Box { get; init; }

    /// <summary>Over the place, as soon as the light falls on a card.</summary>
    public required Box Dusk { get; init; }

    /// <summary>Used in turn.</summary>
    public required BoosterCardElement firstLureCard;
    public required BoosterCardElement secondLureCard;
    public required CardPile Pile { get; init; }

    /// <summary>Where cards go that have been looked at.</summary>
    public required Node Aside { get; init; }
    public required Picture Shine { get; init; }
    public required Node tapToOpen;

    /// <summary>What is special about the card.</summary>
    public required Node News { get; init; }

    [States("BASIC", "NEW_CARD", "UPGRADABLE", "NEW_CARD_UPGRADABLE")]
    public required TarnhookStateSwitch newCardStateSwitch;
    public required Node Table { get; init; }
    public required PackChoice Choice { get; init; }
    public required BoosterSummaryElement summary;

    /// <summary>A lure that nobody knows yet, and how near it is to be known.</summary>
    public required Label mystery;
    public required TkButton skipButton;

    TaskCompletionSource? press;
    BoosterCardElement? current;
    bool isInHurry;
    bool wasSummaryShown;

    public OrderedDelegate skip { get; } = new();
    public OrderedDelegate<LureModel> upgradeClicked => summary.upgradeClicked;

    /// <summary>The pack comes, trembles and opens.</summary>
    public async Task OpenPack()
    {
        Box.Inside.Show(Model.Deal.Remaining);
        var opening = Box.Open(Model.RewardPartModel.BoosterInfo.LargeIcon);
        if (isInHurry)
            Box.HurryUp();
        await opening;
        if (!IsDestroyed)
            Sequence.Run(Dusk, Tint(Dusk, Skin.Ink with { A = .34f }, .3f));
    }

    /// <summary>Shows a card until the player has seen it.</summary>
    public async Task Deal(ClaimableRewardItemModel item, bool waitForPress)
    {
        var card = current = current == firstLureCard ? secondLureCard : firstLureCard;
        card.Lay(item);
        ShowLeft(Model.Deal.Remaining);
        await card.Come(Box.Mouth);
        if (waitForPress)
        {
            tapToOpen.Active = true;
            await NextPress();
            tapToOpen.Active = false;
        }
        if (IsPassedOver(card))
            return;
        await card.FaceUp();
        if (IsPassedOver(card))
            return;
        ShowFace(card, item);
        await NextPress();
        if (IsPassedOver(card))
            return;
        News.Active = mystery.Node.Active = false;
        Sequence.Run(Shine, Tint(Shine, Shine.Tint with { A = 0 }, .2f));
        var leaving = card.Hide(Aside.AnchoredPosition, stays: true);
        await (Pile.Count > 0 ? Frames.Seconds(NextAfter) : leaving);
    }

    /// <summary>The player takes one of several cards; none when the window has gone before.</summary>
    public async Task<ClaimableRewardItemModel?> Choose(ClaimableRewardDraftItemModel draft)
    {
        ShowLeft([]);
        var couldSkip = skipButton.Node.Active;
        // Only a card is an answer, also for the arrow keys.
        blendeButton.Node.Active = skipButton.Node.Active = false;
        var chosen = await Choice.Choose(draft, Model.Deal.AmountWith);
        if (!wasSummaryShown && !IsDestroyed)
            (blendeButton.Node.Active, skipButton.Node.Active) = (true, couldSkip);
        return chosen;
    }

    /// <summary>The cards before it are not looked at.</summary>
    public void HurryToChoice()
    {
        isInHurry = true;
        press?.TrySetResult();
        Box.HurryUp();
        current.Live?.HurryUp();
        News.Active = mystery.Node.Active = false;
        Shine.Tint = Shine.Tint with { A = 0 };
        skipButton.Node.Active = false;
    }

    public void ShowSummary()
    {
        wasSummaryShown = true;
        press?.TrySetResult();
        Choice.End();
        Table.Active = skipButton.Node.Active = false;
        blendeButton.Node.Active = false;
        Sound.PlaySoundEffect(SoundName.OPEN_BOOSTER_SUMMARY);
        summary.Show(Model);
    }

    /// <summary>A press anywhere: it turns the card, puts it aside, or hurries what is under way.</summary>
    public void OnCardClicked()
    {
        if (press is { } waiting)
        {
            press = null;
            waiting.TrySetResult();
            return;
        }
        Box.HurryUp();
        current.Live?.HurryUp();
    }

    protected override void OnModelChanged(BoosterCardsWindowModel? oldModel, BoosterCardsWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        firstLureCard.Node.Active = secondLureCard.Node.Active = tapToOpen.Active = News.Active = false;
        summary.Node.Active = mystery.Node.Active = false;
        summary.SellAll.Hide();
        skipButton.Node.Active = Content.LiveContent.GetAbOption("boosterSkipEnabled", "") == "true";
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(blendeButton.OnClick, OnCardClicked);
        Listen(skipButton.OnClick, skip.Invoke);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        press?.TrySetResult();
        Choice.End();
    }

    void ShowLeft(IReadOnlyList<ClaimableRewardItemModel> cards)
    {
        Pile.Show(cards);
        Box.Inside.Show(cards);
    }

    /// <summary>Nobody looks at it any more.</summary>
    bool IsPassedOver(BoosterCardElement card)
    {
        if (!IsDestroyed && isInHurry)
            card.Node.Active = false;
        return isInHurry || wasSummaryShown || IsDestroyed;
    }

    Task NextPress()
    {
        if (isInHurry || wasSummaryShown || IsDestroyed)
            return Task.CompletedTask;
        press = new();
        return press.Task;
    }

    void ShowFace(BoosterCardElement card, ClaimableRewardItemModel item)
    {
        var look = PackFace.Look(item);
        card.SetGainedAmount(item.Amount);
        Shine.Tint = look.Tone.Light with { A = 0 };
        Sequence.Run(Shine, Tint(Shine, look.Tone.Light with { A = .14f * (1 + look.Scales) }, .35f));
        if (item.Lure is not { } lure)
            return;
        MainThread.Forget(card.Face.CountUpTo(Model.Deal.AmountWith(lure)));
        mystery.Node.Active = lure is { IsMysteriousLure: true, IsUncovered: false };
        var known = Phrasel.GetPhrasel(Model.Deal.CanUncover(lure) ? "packs.uncover" : "MF_album_collect_info_main");
        mystery.Text = $"{lure.Fishery?.Name}: {known}";
        var news = Model.Deal.News(lure);
        newCardStateSwitch.ChangeState(news.ToString());
        News.Active = news != CardNews.BASIC;
        Sequence.Run(News, Scale(News, .4f, 0), Scale(News, 1, .26f, Curve.OutBack));
    }
}

/// <summary>The cards that are still to come.</summary>
public sealed class CardPile : Component
{
    public required IReadOnlyList<CardBackFace> Cards { get; init; }
    public required Label Left { get; init; }
    public int Count { get; private set; }

    /// <summary>The next one lies on top.</summary>
    public void Show(IReadOnlyList<ClaimableRewardItemModel> cards)
    {
        Count = cards.Count;
        Node.Active = Count > 0;
        Left.Text = Phrasel.GetPhrasel("packs.more", Count);
        int shown = Math.Min(Count, Cards.Count);
        foreach (var (i, back) in Cards.Index())
        {
            back.Node.Active = i < shown;
            if (i < shown)
                back.Show(cards[shown - 1 - i]);
        }
    }
}
