using Tarnhook.Content;
using Tarnhook.Gear.Packs;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <inheritdoc cref="BoosterSummaryState"/>
public sealed class BoosterSummaryMainView : BaseMainView<BoosterSummaryModel>
{
    const float RoomForIcons = 76;

    public required BoosterSummaryElement summary;
    public required ViewContainer boosterIconsContainer;
    public required BoosterSummarySellAllView sellAll;
    public required TkButton claimAllButton;

    /// <summary>One pack is to be seen alone; none for all together.</summary>
    public OrderedDelegate<ClaimableRewardPartModel?> IconClicked { get; } = new();

    protected override void OnModelChanged(BoosterSummaryModel? oldModel, BoosterSummaryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        sellAll.Hide();
        // A single pack needs no choice.
        var hasIcons = newModel.Parts.Count > 1;
        boosterIconsContainer.Node.Above<ScrollArea>()!.Node.Active = hasIcons;
        var cards = summary.Cards.Node.Above<ScrollArea>()!.Node;
        cards.AnchoredPosition = cards.AnchoredPosition with { X = hasIcons ? RoomForIcons : 0 };
        boosterIconsContainer.Setup(
            hasIcons
                ? new TkUniformListAdapter<BoosterIconModel>(
                    BoosterIconView.Element,
                    newModel
                        .Parts.Select((part, index) => new BoosterIconModel(part, index))
                        .Prepend(new BoosterIconModel(null, -1))
                ).WithAction(element => ((BoosterIconView)element).IconClicked = IconClicked.Invoke)
                : null
        );
    }

    public void Select(ClaimableRewardPartModel? pack)
    {
        foreach (var (_, element) in boosterIconsContainer.CreatedElements)
            element.Get<BoosterIconView>()!.SetSelected(pack);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimAllButton.OnClick, CloseButtonClicked.Invoke);
    }
}

/// <summary>A pack that was opened, or all of them.</summary>
/// <param name="Index">Its place among them; less than 0 for all.</param>
public sealed record BoosterIconModel(ClaimableRewardPartModel? Pack, int Index);

/// <inheritdoc cref="BoosterIconModel"/>
public sealed class BoosterIconView : BaseElement<BoosterIconModel>
{
    const float Size = 124;

    public required TkButton button;
    public required LoadableImage boosterIcon;

    public Action<ClaimableRewardPartModel?>? IconClicked { get; set; }

    public static readonly Template<BoosterIconView> Element = new(
        "rewards/summary-pack",
        ui =>
        {
            ui.Place(Centre(Size, Size));
            var tile = ui.Tile(Fill.Inset(6, 6, 6, 6), Skin.Tile);
            return new() { button = tile, boosterIcon = tile.Image(Fill.Inset(10, 10, 10, 10)) };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => IconClicked?.Invoke(Model.Pack));
    }

    protected override void OnModelChanged(BoosterIconModel? oldModel, BoosterIconModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        boosterIcon.Setup(
            newModel.Pack is null
                ? LoadEntry.CreateFromResource("icons/album")
                : newModel.Pack.BoosterInfo.LargeIcon?.ToDefaultEntry() ?? LoadEntry.CreateFromResource("icons/gift")
        );
    }

    public void SetSelected(ClaimableRewardPartModel? pack)
    {
        var isChosen = pack == Model.Pack;
        button.Get<TileFace>()!.Look = isChosen
            ? Skin.Tile with
            {
                Top = Skin.Gold.Body,
                Bottom = Skin.Gold.Deep,
            }
            : Skin.Tile;
    }
}

/// <summary>Everything that is too much, sold with one press.</summary>
public sealed class BoosterSummarySellAllView : Component
{
    public required PriceButtonElement luresButton;
    public required PriceButtonElement skillTokensButton;

    public static BoosterSummarySellAllView Build(INode ui, At at)
    {
        var all = ui.Child(at, "Sell all");
        PriceButtonElement Button(float up, string key)
        {
            var button = all.Put(Buttons.Price, Bottom(84).Up(up));
            button.Node.Phrase(Top(34).Up(32), Skin.Text.Label.Edged(), key);
            return button;
        }
        return all.Add(
            new BoosterSummarySellAllView
            {
                luresButton = Button(0, "packs.sellLures"),
                skillTokensButton = Button(124, "packs.sellTokens"),
            }
        );
    }

    public void Hide() => luresButton.Node.Active = skillTokensButton.Node.Active = false;

    public void Show(
        SinglePriceContentModel? lures,
        Action sellLures,
        SinglePriceContentModel? tokens,
        Action sellTokens
    )
    {
        Show(luresButton, lures, sellLures);
        Show(skillTokensButton, tokens, sellTokens);
    }

    static void Show(PriceButtonElement button, SinglePriceContentModel? price, Action sell)
    {
        button.Node.Active = price is not null;
        if (price is null)
            return;
        var model = PriceButtonModel.GetPriceButton(new PriceElementUpdatableModel(price), sell);
        model.Color = ButtonColorType.Orange;
        button.Setup(model);
    }
}

static class BoosterSummaryWindowLayout
{
    [Window(typeof(BoosterSummaryState))]
    public static readonly Template<BoosterSummaryMainView> Window = new(
        "rewards/summary",
        ui =>
        {
            var water = ui.Picture(Fill, "ui/underwater");
            (water.Mode, water.Keep, water.Tint) = (PictureMode.Cover, true, Colour.Hex("#3D7A92"));
            var ground = Winnings.Ground(ui, hasMoney: false);
            var all = ground.Child(Fill, "Summary");
            var done = all.Button(Bottom(96).Wide(420).Up(40), Skin.Gold, "packs.done").AsMain();
            return new()
            {
                summary = BoosterSummaryLayout.Build(all, done),
                boosterIconsContainer = ground.List(Left(140).Inset(20, 170, 0, 150), Flow.Down(8)),
                sellAll = BoosterSummarySellAllView.Build(all, Spot(1, 0, 330, 240).Inset(0, 0, 50, 46)),
                claimAllButton = done,
            };
        }
    )
    {
        Open = Examples.Window<BoosterSummaryState, BoosterSummaryModel>(game =>
            new(game.RewardManager.Create(game.Reward()).Parts)
        ),
    };
}
