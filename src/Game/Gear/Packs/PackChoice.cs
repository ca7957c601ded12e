using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear.Packs;

/// <summary>Several cards side by side, of which the player keeps one.</summary>
public sealed class PackChoice : Component
{
    /// <summary>Room for as many cards of their full size; more are made smaller.</summary>
    const float Room = 1560;
    const float Gap = 44;
    const float FullScale = 1.25f;

    /// <summary>Whoever still taps from card to card has not seen yet that he may choose.</summary>
    const float SeenAfter = 1;

    public required Template<BoosterCardElement> Card { get; init; }
    public required Node Row { get; init; }
    public required PhraselText Info { get; init; }

    readonly List<BoosterCardElement> cards = [];
    TaskCompletionSource<ClaimableRewardItemModel?>? choice;
    float seenAt;

    /// <param name="amountWith">Copies of a lure that the player has, with those that are on their way to him.</param>
    public async Task<ClaimableRewardItemModel?> Choose(
        ClaimableRewardDraftItemModel draft,
        Func<LureModel, int> amountWith
    )
    {
        if (draft.DraftItems.Count == 0 || IsDestroyed)
            return null;
        var made = choice = new();
        Node.Active = true;
        Info.Setup(
            draft.DraftItems[0] switch
            {
                { Rod: not null } => "boosterCardsWindow_draftInfoRod",
                { SkillToken: not null } => "boosterCardsWindow_draftInfoSkillTokens",
                _ => "boosterCardsWindow_draftInfo",
            }
        );
        Deal(draft.DraftItems);
        seenAt = float.MaxValue;
        await Task.WhenAll(cards.Select(card => Turn(card, amountWith)));
        seenAt = Clock.Now + SeenAfter;
        var chosen = await made.Task;
        if (IsDestroyed || chosen is null)
            return chosen;
        foreach (var card in cards)
            if (card.Model != chosen)
                Sequence.Run(card, Step.Fade(card, 0, .2f));
        if (cards.Find(card => card.Model == chosen) is { } kept)
        {
            await Frames.Seconds(.45f);
            if (!kept.IsDestroyed)
                await kept.Hide(new(0, -700));
        }
        Clear();
        return chosen;
    }

    /// <summary>Each card says how many come, and which fish they call.</summary>
    static async Task Turn(BoosterCardElement card, Func<LureModel, int> amountWith)
    {
        await card.FaceUp();
        if (card.IsDestroyed)
            return;
        card.SetGainedAmount(card.Model.Amount);
        if (card.Model.Lure is not { } lure)
            return;
        MainThread.Forget(card.Face.CountUpTo(amountWith(lure) + card.Model.Amount));
        if (lure.Fish is not null)
            CalledFishTag.Below.Make(card.Node).Setup(lure);
    }

    /// <summary>Nobody chooses any more.</summary>
    public void End()
    {
        choice?.TrySetResult(null);
        if (!IsDestroyed)
            Clear();
    }

    /// <summary>The first press of a key leads to the cards, where arrows go on; the next one takes the card.</summary>
    /// <returns>False while there is nothing to choose.</returns>
    public bool OnKey()
    {
        if (cards.Count == 0)
            return false;
        if (cards.Find(card => card.cardButton.Node == Keyboard.Focus) is { } chosen)
            OnCardClicked(chosen);
        else if (cards.TrueForAll(card => card.Status == BoosterCardElement.CardStatus.FACE_UP))
            Keyboard.LeadFocus(cards[0].cardButton.Node);
        else
            cards.ForEach(card => card.HurryUp());
        return true;
    }

    void Deal(List<ClaimableRewardItemModel> items)
    {
        var width = CardParts.Width + Gap;
        var scale = Math.Min(FullScale, Room / (items.Count * width));
        for (var i = 0; i < items.Count; i++)
        {
            var card = Card.Make(Row);
            card.Node.Scale = new(scale, scale, 1);
            card.Node.Onward = (i - (items.Count - 1) / 2f) * width * scale;
            card.Face.NamesWater = false;
            card.Lay(items[i]);
            card.cardClicked.Add(OnCardClicked);
            cards.Add(card);
        }
    }

    void OnCardClicked(BoosterCardElement card)
    {
        if (Clock.Now >= seenAt)
            choice?.TrySetResult(card.Model);
        else if (card.Status == BoosterCardElement.CardStatus.FACE_UP)
            Sequence.Run(Info, Step.Scale(Info, 1.15f, .08f), Step.Scale(Info, 1, .2f, Curve.OutBack));
        else
            cards.ForEach(each => each.HurryUp());
    }

    void Clear()
    {
        foreach (var card in cards)
            card.Node.Destroy();
        cards.Clear();
        Node.Active = false;
    }
}

/// <summary>The fish that a lure calls, and its water.</summary>
public sealed class CalledFishTag : BaseElement<LureModel>
{
    const float Height = 112;

    public required LoadableImage picture;
    public required Label fishText;
    public required Label waterText;

    protected override void OnModelChanged(LureModel? oldModel, LureModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        picture.Setup(newModel.Fish?.SmallIcon?.ToDefaultEntry());
        fishText.Text = newModel.Fish?.NameText ?? "";
        waterText.Text = newModel.Fishery?.Name ?? "";
        Sequence.Run(Node, Step.Fade(Node, 0, 0), Step.Fade(Node, 1, .2f));
    }

    public static readonly Template<CalledFishTag> Below = new(
        "packs/called-fish",
        ui =>
        {
            ui.Place(Centre(CardParts.Width + 24, Height).Up(-(CardParts.Height + Height) / 2 - 14));
            var tag = ui.Panel(Fill, Skin.Sheet);
            return new()
            {
                picture = tag.Image(Left(112).High(100).Along(6)),
                fishText = tag.Text(Top(48).Inset(120, 10, 14, 0), Skin.Text.Value.Sized(27).ToLeft.In(Skin.OnPaper)),
                waterText = tag.Text(
                    Bottom(36).Inset(120, 0, 14, 12),
                    Skin.Text.Small.Sized(24).ToLeft.In(Skin.OnPaper)
                ),
            };
        }
    );
}
