using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Offers;

static class Things
{
    /// <summary>Elements of lists are used again: only the last listener hears of a press.</summary>
    public static void Tells(this BaseRewardElement element, Action<RewardData> onClick)
    {
        element.RewardClicked.Clear();
        element.RewardClicked.Add(onClick);
    }
}

/// <summary>The designed face of an offer: pictures, labels, things. Its window adds price and time.</summary>
public abstract class BaseCustomOfferpackPackage : BaseUpdatableView<OfferPackModel>
{
    public required OfferGround ground;
    public required OfferFigure figure;
    public required OfferMarks marks;

    LoopedTextModel? characterTextsModel;
    Vector2? bubblePlace;

    /// <summary>One of the things was pressed: it explains itself.</summary>
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    /// <summary>The offer was pressed beside its things.</summary>
    public OrderedDelegate PackageClicked => ground.Pressed;

    public Label? characterBubbleText;
    public Node? characterBubbleParent;

    protected virtual bool IsLit => !Model.DisableGlow;

    protected virtual IEnumerable<OfferPackLabelParamsModel> Labels => Model.Style?.LabelParams ?? [];

    public override void OnModelUpdated()
    {
        ground.Show(Model.Style);
        var hasFigure = OfferFigure.IsIn(Model.Style);
        figure.Node.Active = hasFigure;
        if (hasFigure)
            figure.Show(Model.Style, IsLit, Model.Recoloured(design => design.Glow) ?? Skin.Sun);
        marks.Show(Model, Labels);
        ShowCharacterText();
    }

    void ShowCharacterText()
    {
        characterTextsModel?.Dispose();
        characterTextsModel = null;
        if (characterBubbleParent is null || characterBubbleText is null)
            return;
        characterTextsModel = Model.Style?.GetCharacterText(startLooping: true);
        characterBubbleParent.Active = characterTextsModel is not null;
        if (characterTextsModel is not { } texts)
            return;
        Say(texts.Text);
        texts.TextChanged.Add(Say);
        // Every drawing begins where the layout has put it, or offsets would add up.
        bubblePlace ??= characterBubbleParent.AnchoredPosition;
        characterBubbleParent.AnchoredPosition = bubblePlace.Value + (texts.TextContainerOffset ?? default);

        void Say(string key) => characterBubbleText.Text = Phrasel.GetPhrasel(key);
    }

    protected override void WhenDestroyed()
    {
        characterTextsModel?.Dispose();
        base.WhenDestroyed();
    }

    /// <summary>Points are told by a mark of their own.</summary>
    protected static bool IsShown(PackAmountElementContentModel thing) => thing.Type != PackElementType.VIP_POINTS;

    /// <summary>For lists of things.</summary>
    protected Adapter Things(IEnumerable<PackAmountElementContentModel> things) =>
        new TkUniformListAdapter<IPackElementModel>(
            RewardElements.Named,
            things.Select(thing => (IPackElementModel)ModelHandlers.PackModelHandlerInstance.Convert(thing))
        ).WithAction(element => ((BaseRewardElement)element).Tells(RewardClicked.Invoke));
}

/// <summary>The usual offer, and the one that somebody speaks for.</summary>
public sealed class CustomOfferpackPackage : BaseCustomOfferpackPackage
{
    const float OnlyOne = 1.2f;

    /// <summary>Beside somebody who speaks three have room, or four smaller ones.</summary>
    const float Many = .78f;
    const int InARow = 3;
    const float Width = 1180;
    const float Edge = 30;
    const float Gap = 26;
    const float Cell = 180 + Gap;

    public required ViewContainer rewardsLayout;

    /// <summary>The level to which a lure would come.</summary>
    public Label? potentialLevelText;

    /// <summary>Free for whoever stands beside the things.</summary>
    public float figureRoom;

    public static readonly Template<CustomOfferpackPackage> Default = new(
        "offers/usual",
        ui =>
        {
            ui.Place(Centre(1180, 540));
            var ground = ui.Child(Fill, "Ground").Add(new OfferGround());
            var figure = OfferFigure.Beside(ui, Left(360).Inset(20, 20, 0, 20));
            var things = ui.List(Fill.Inset(30, 0, 30, 0), Flow.Wrap(Gap, 16, JustifyContent.Center));
            return new()
            {
                ground = ground,
                figure = figure,
                figureRoom = 360,
                rewardsLayout = things.CountsMore(),
                marks = ui.Child(Fill, "Marks").Add(new OfferMarks()),
            };
        }
    );

    public static readonly Template<CustomOfferpackPackage> Character = new(
        "offers/character",
        ui =>
        {
            ui.Place(Centre(1180, 540));
            var ground = ui.Child(Fill, "Ground").Add(new OfferGround());
            var figure = OfferFigure.Beside(ui, Spot(0, 0, 300, 300).Inset(70, 0, 0, 20));
            var bubble = ui.Panel(Spot(0, 1, 440, 150).Inset(24, 20, 0, 0), Skin.Paper);
            // Beside the points that an offer for money brings.
            var ribbon = ui.Panel(Spot(1, 0, 340, 56).Inset(0, 0, 250, 16), Skin.Label);
            return new()
            {
                ground = ground,
                figure = figure,
                characterBubbleParent = bubble.Node,
                characterBubbleText = bubble.Text(Fill.Inset(24, 10, 24, 10), Skin.Text.OnPaper),
                rewardsLayout = ui.List(BesideFigure(1), Flow.Right(Gap).InMiddle()),
                potentialLevelText = ribbon.Text(Fill.Inset(16, 0, 16, 0), Skin.Text.Small),
                marks = ui.Child(Fill, "Marks").Add(new OfferMarks()),
            };
        }
    );

    /// <summary>Room for the things of somebody who speaks, as it is when they have this size.</summary>
    static At BesideFigure(float size) => Centre(670 / size, 400 / size).Along(225).Up(10);

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        // Whoever speaks for his things has an order of his own.
        var all = figureRoom > 0 ? Model.Reward.PackElementModels : Model.Reward.UnsortedPackElementModels;
        var things = all.FindAll(IsShown);
        var area = rewardsLayout.Above<ScrollArea>()!.Node;
        if (figureRoom > 0)
        {
            // Two rows of the same length rather than a long one and a rest.
            var left = figure.Node.Active ? figureRoom + Edge : Edge;
            // There is a gap at both ends of a row.
            var room = Width - left - Edge - Gap - 1;
            var inARow = (int)(room / Cell);
            var columns = things.Count <= inARow ? things.Count : Math.Min(inARow, (things.Count + 1) / 2);
            var spare = MathF.Max(0, room - columns * Cell) / 2;
            area.Place(Fill.Inset(left + spare, 0, Edge + spare, 0));
        }
        var size =
            things.Count == 1 ? OnlyOne
            : figureRoom == 0 && things.Count > InARow ? Many
            : 1;
        if (figureRoom == 0)
            area.Place(BesideFigure(size));
        area.Scale = new(size, size, 1);
        rewardsLayout.Setup(Things(things));
        if (potentialLevelText is null)
            return;
        Model.PotentialLevelUpdated.Remove(SetupPotentialLureRibbon);
        Model.PotentialLevelUpdated.Add(SetupPotentialLureRibbon);
        SetupPotentialLureRibbon();
    }

    void SetupPotentialLureRibbon()
    {
        if (potentialLevelText.Live is not { } text)
            return;
        text.Node.Parent!.Active =
            Model is { Style.ShowPotentialLureRibbon: true, IsPotentialLevelLureRibbonNeeded: true }
            && Model.PotentialLevelLureRibbon > 0;
        text.Text = Phrasel.GetPhrasel("offers.lureLevel", Model.PotentialLevelLureRibbon);
    }
}

/// <summary>An offer that lays out its things by their number: large ones first, small ones in two rows.</summary>
public sealed class CustomOfferpackPackageModernLayout : BaseCustomOfferpackPackage
{
    public required ViewContainer bigItems;
    public required ViewContainer smallItemsTop;
    public required ViewContainer smallItemsBottom;
    public required Node texts;

    public static readonly Template<CustomOfferpackPackageModernLayout> Package = new(
        "offers/modern",
        ui =>
        {
            ui.Place(Centre(1180, 540));
            var ground = ui.Child(Fill, "Ground").Add(new OfferGround());
            var figure = OfferFigure.Beside(ui, Spot(0, .5f, 380, 440).Inset(10, 0, 0, 0));
            return new()
            {
                ground = ground,
                figure = figure,
                bigItems = ui.List(At.Fill, Flow.Right(30).InMiddle()),
                smallItemsTop = ui.List(At.Fill, Flow.Right(16).InMiddle()),
                smallItemsBottom = ui.List(At.Fill, Flow.Right(16).InMiddle()),
                texts = ui.Child(At.Fill, "Texts"),
                marks = ui.Child(At.Fill, "Marks").Add(new OfferMarks()),
            };
        }
    );

    protected override bool IsLit => Model.Style?.ModernStyle is { EnableHeroShine: true };

    /// <summary>There is only room for one.</summary>
    protected override IEnumerable<OfferPackLabelParamsModel> Labels => base.Labels.Take(1);

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        var style = Model.Style?.ModernStyle;
        var hasHero = figure.Node.Active;
        var player = Model.Reward.UnsortedPackElementModels.FindAll(IsShown);
        // Without a clan nobody would get it.
        var clan = Model.PlayerProfileModel is { IsInClan: false }
            ? []
            : Model.ClanWallReward?.UnsortedPackElementModels.FindAll(IsShown) ?? [];
        var plan = ModernLayoutPlan.Evaluate(
            style?.ModernLayout ?? OfferpackModernStyle.OfferpackModernLayoutType.AUTO,
            player.Count + clan.Count,
            hasHero
        );
        var (big, top, bottom) = plan.Deal(player, clan, style);
        var left = hasHero ? 380 : 20;
        var smallLeft = big.Count > 0 && top.Count > 0 ? left + 300 * big.Count : left;
        Lay(
            bigItems,
            big.ConvertAll(each => each with { IsBig = true }),
            left,
            top.Count > 0 ? 1160 - smallLeft : 20,
            0
        );
        Lay(smallItemsTop, top, smallLeft, 20, bottom.Count > 0 ? 128 : 0);
        Lay(smallItemsBottom, bottom, smallLeft, 20, -128);
        ShowTexts(style);
    }

    /// <param name="height">Of the middle of the row, over that of the offer.</param>
    void Lay(
        ViewContainer list,
        List<CustomOfferPackModernLayoutItemModel> items,
        float left,
        float right,
        float height
    )
    {
        var window = list.Above<ScrollArea>()!.Node;
        window.Active = items.Count > 0;
        if (items.Count == 0)
            return;
        // A label stands over the upper edge of some.
        var room = items[0].IsBig ? 430 : 268;
        window.Place(At.Fill.High(room).Inset(left, 0, right, 0).Up(height));
        list.Setup(
            new TkUniformListAdapter<CustomOfferPackModernLayoutItemModel>(
                items[0].IsBig ? CustomOfferpackModernLayoutItemSlot.Big : CustomOfferpackModernLayoutItemSlot.Small,
                items
            ).WithAction(slot => ((CustomOfferpackModernLayoutItemSlot)slot).packElement.Tells(RewardClicked.Invoke))
        );
    }

    void ShowTexts(OfferpackModernStyle? style)
    {
        foreach (var old in texts.Children.ToArray())
            old.Destroy();
        foreach (var text in style?.CustomTexts ?? [])
        {
            var place = Centre(text.ContainerSize.X, text.ContainerSize.Y)
                .Along(text.ContainerPosition.X)
                .Up(text.ContainerPosition.Y);
            var look = Skin.Text.Value.Edged();
            if (text.TextParams.HasFontSize)
                look = look.Sized(text.TextParams.FontSize);
            if (text.TextParams.HasFontColor)
                look = look.In(ColorHelper.FromHex(text.TextParams.FontColor));
            texts.Text(place, look).Text = text.TextParams.HasText ? Phrasel.GetPhrasel(text.TextParams.Text) : "";
        }
        foreach (var label in style?.ClanWallLabelContentModels ?? [])
        {
            var chip = texts.Chip(
                Centre(210, 46).Along(label.Position.X).Up(label.Position.Y),
                label.ClanWallLabelType == OfferPackClanWallLabelType.ForClan ? Skin.Blue : Skin.Green
            );
            chip.Text = Phrasel.GetPhrasel(
                label.ClanWallLabelType == OfferPackClanWallLabelType.ForClan
                    ? "clan_wall_reward_label"
                    : "player_clan_wall_reward_label"
            );
            var plate = chip.Node.Parent!;
            plate.Scale = new(label.Scale.X, label.Scale.Y, 1);
            if (Model.PlayerProfileModel is { } player)
                plate.Image(Left(56).High(56).Along(-30)).Setup(player.Avatar);
        }
    }
}

/// <summary>A slot whose look the design can change.</summary>
public sealed class CustomOfferpackModernLayoutItemSlot : BaseElement<CustomOfferPackModernLayoutItemModel>
{
    public required CompositeRewardElement packElement;
    public required LoadableImage slotLoadableBackground;
    public required PanelFace slotDefaultBackground;

    /// <summary>All of the slot: the list places the slot itself.</summary>
    public required Node body;
    public required Node root;
    public required Node clanWallLabel;

    (Vector2 Root, Vector2 Icon)? originalPositions;

    public static readonly Template<CustomOfferpackModernLayoutItemSlot> Big = new(
        "offers/slot-big",
        ui => Build(ui, 270, 390, 1.4f)
    );

    public static readonly Template<CustomOfferpackModernLayoutItemSlot> Small = new(
        "offers/slot-small",
        ui => Build(ui, 176, 230, .9f)
    );

    static CustomOfferpackModernLayoutItemSlot Build(Node ui, float width, float height, float scale)
    {
        ui.Place(Centre(width, height));
        var body = ui.Child(Fill, "Body");
        var back = body.Image(Fill);
        var usual = body.Panel(Fill, Skin.Well);
        var root = body.Child(Fill, "Root");
        var reward = root.Put(RewardElements.Named, Centre(180, 246));
        reward.Node.Scale = new(scale, scale, 1);
        var label = body.Chip(Top(46).Inset(-8, 0, -8, 0).Up(18), Skin.Blue, "clan_wall_reward_label");
        return new()
        {
            packElement = reward,
            slotLoadableBackground = back,
            slotDefaultBackground = usual,
            body = body,
            root = root,
            clanWallLabel = label.Node.Parent!,
        };
    }

    protected override void OnModelChanged(
        CustomOfferPackModernLayoutItemModel? oldModel,
        CustomOfferPackModernLayoutItemModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        var thing = ModelHandlers.PackModelHandlerInstance.Convert(newModel.PackAmountElementContentModel);
        packElement.showName = !LiveContent.Settings.DisableModernLayoutOfferpackSlotText;
        packElement.Setup(thing);
        SetupStyle(newModel.Style);
    }

    /// <summary>Begins with the slot as its layout has it: slots are used again.</summary>
    void SetupStyle(ModernLayoutSlotModel? style)
    {
        var icon = packElement.icon.Node;
        originalPositions ??= (root.AnchoredPosition, icon.AnchoredPosition);
        (root.AnchoredPosition, icon.AnchoredPosition) = originalPositions.Value;
        (body.Euler, body.Scale, icon.Scale) = (default, Vector3.One, Vector3.One);
        var hasOwn = style?.BackgroundImage is not null;
        // Large things stand free.
        var shows = style is { ShowBackgroundSpecified: true } ? style.ShowBackground : hasOwn || !Model.IsBig;
        slotLoadableBackground.Node.Active = hasOwn && shows;
        slotDefaultBackground.Node.Active = !hasOwn && shows;
        clanWallLabel.Active = Model.IsClanWallReward && style is { ShowClanWallLabel: true };
        root.Active = style is not { IsPlaceholder: true };
        if (style is null)
            return;
        if (style.BackgroundImage is { } own)
            slotLoadableBackground.Setup(own.ToDefaultEntry());
        if (style.IconImage is { } picture)
            packElement.icon.Setup(new IconModel(picture.ToDefaultEntry(), null, isAnimated: false));
        if (style.RotationSpecified)
            body.Euler = new(0, 0, style.Rotation ?? 0);
        if (style.Position is { } place)
            root.AnchoredPosition = Model.IsAbsolute ? place : root.AnchoredPosition + place;
        if (style.Scale is { } size)
            body.Scale = new(size.X, size.Y, 1);
        if (style.IconPositionOffset is { } offset)
            icon.AnchoredPosition += offset;
        if (style.IconScale is { } larger)
            icon.Scale = new(larger.X, larger.Y, 1);
    }
}
