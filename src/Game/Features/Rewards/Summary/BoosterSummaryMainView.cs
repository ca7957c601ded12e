using Tarnhook.Content;
using Tarnhook.Gear.Packs;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <inheritdoc cref="BoosterSummaryState"/>
public sealed class BoosterSummaryMainView : BaseMainView<BoosterSummaryModel>
{
    public required BoosterSummaryElement summary;
    public required ViewContainer boosterIconsContainer;
    public required TkButton claimAllButton;

    /// <summary>One pack is to be seen alone; none for all together.</summary>
    public OrderedDelegate<ClaimableRewardPartModel?> IconClicked { get; } = new();

    protected override void OnModelChanged(BoosterSummaryModel? oldModel, BoosterSummaryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        summary.SellAll.Hide();
        // What came without a pack is one heap, however many rewards brought it.
        var packs = newModel.Parts.Where(part => part.BoosterInfo.TranslationId is not null).ToList();
        var loose = newModel.Parts.Except(packs).ToList();
        if (loose.Count > 0)
            packs.Insert(0, loose.Count == 1 ? loose[0] : ClaimableRewardPartModel.Together(loose));
        // A single pack needs no choice.
        var hasIcons = summary.HasChoice = packs.Count > 1;
        boosterIconsContainer.Node.Above<ScrollArea>()!.Node.Active = hasIcons;
        boosterIconsContainer.Setup(
            hasIcons
                ? new TkUniformListAdapter<BoosterIconModel>(
                    BoosterIconView.Element,
                    packs
                        .Select((part, index) => new BoosterIconModel(part, index))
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
    public required TkButton button;
    public required LoadableImage boosterIcon;
    public required PhraselText name;
    public required Node chosen;

    public Action<ClaimableRewardPartModel?>? IconClicked { get; set; }

    public static readonly Template<BoosterIconView> Element = new(
        "rewards/summary-pack",
        ui =>
        {
            ui.Place(Centre(140, 160));
            var light = ui.Child(Top(84).Wide(84).Up(-14), "Chosen")
                .Add(new CardGlow { Tint = Skin.Sun with { A = .8f } });
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var icon = ui.Image(Top(112).Wide(112));
            icon.Component!.Effect = PaintEffect.Raised;
            return new()
            {
                button = button,
                boosterIcon = icon,
                chosen = light.Node,
                name = ui.Phrase(Bottom(38).Inset(2, 0, 2, 4), Skin.Text.Small.Sized(26).Edged()),
            };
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
                ? LoadEntry.CreateFromResource("icons/gift")
                : newModel.Pack.BoosterInfo.LargeIcon?.ToDefaultEntry() ?? LoadEntry.CreateFromResource("icons/album")
        );
        name.Setup(newModel.Pack is null ? "packs.all" : newModel.Pack.BoosterInfo.TranslationId ?? "packs.loose");
    }

    public void SetSelected(ClaimableRewardPartModel? pack) => chosen.Active = pack == Model.Pack;
}

/// <summary>Everything that is too much, sold with one press.</summary>
public sealed class BoosterSummarySellAllView : Component
{
    /// <summary>One press more, so that nobody sells by mistake.</summary>
    public required TkButton Opener { get; init; }
    public required Node Offers { get; init; }
    public required PriceButtonElement luresButton;
    public required PriceButtonElement skillTokensButton;

    public static BoosterSummarySellAllView Build(INode ui, At at)
    {
        var all = ui.Child(at, "Sell all");
        var opener = all.Button(Fill, Skin.Blue, "packs.sell", "coin");
        var offers = all.Panel(Spot(1, 1, 440, 10).Turn(1, 0).Up(26), Skin.Popup).Node;
        offers.Add(
            new VerticalGroup
            {
                Padding = new(28, 26, 28, 30),
                Spacing = 20,
                Align = new(.5f, .5f),
            }
        );
        offers.Add(new FitContent { Height = true });
        PriceButtonElement Offer(string key)
        {
            var row = offers.Child(Centre(384, 76), "Offer");
            row.Phrase(Left(160), Skin.Text.Value.Sized(32).ToLeft, key);
            return row.Put(Buttons.Price, Right(210).High(72));
        }
        return all.Add(
            new BoosterSummarySellAllView
            {
                Opener = opener,
                Offers = offers,
                luresButton = Offer("packs.sellLures"),
                skillTokensButton = Offer("packs.sellTokens"),
            }
        );
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Opener.OnClick.AddListener(() => Offers.Active = !Offers.Active);
    }

    public void Hide() => Opener.Node.Active = Offers.Active = false;

    public void Show(
        SinglePriceContentModel? lures,
        Action<ResourceAnimationData> sellLures,
        SinglePriceContentModel? tokens,
        Action<ResourceAnimationData> sellTokens
    )
    {
        Show(luresButton, lures, sellLures);
        Show(skillTokensButton, tokens, sellTokens);
        Opener.Node.Active = lures is not null || tokens is not null;
        Offers.Active &= Opener.Node.Active;
    }

    static void Show(PriceButtonElement button, SinglePriceContentModel? price, Action<ResourceAnimationData> sell)
    {
        button.Node.Parent!.Active = price is not null;
        if (price is null)
            return;
        var model = PriceButtonModel.GetPriceButton(
            new PriceElementUpdatableModel(price),
            () => sell(ResourceAnimationDataHelper.GetResourceAnimationData(button))
        );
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
            ui.Add(new TakenByItself());
            var all = ui.Stage().Child(Fill, "Summary");
            var summary = BoosterSummaryLayout.Build(all);
            // Three in a row, and two rows before one has to scroll.
            var packs = all.List(Spot(0, 1, 464, 330).Inset(24, 160, 0, 0), Flow.Wrap(14, 8));
            // The light behind the chosen one reaches beyond them.
            packs.Above<ClipArea>()!.Padding = new(-80, -80, -80, 0);
            return new()
            {
                summary = summary,
                boosterIconsContainer = packs,
                claimAllButton = summary.Done,
            };
        }
    )
    {
        Open = Examples.Window<BoosterSummaryState, BoosterSummaryModel>(game =>
            new(game.RewardManager.Create(game.Reward()).Parts)
        ),
    };
}
