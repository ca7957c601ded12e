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
    public required LoadableImage background;
    public required LoadableImage heroImage;
    public required Label valueLabel;
    public required Node valueBadge;

    LoopedTextModel? characterTextsModel;
    Vector2? badgePlace;

    /// <summary>One of the things was pressed: it explains itself.</summary>
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    public Label? characterBubbleText;
    public Node? characterBubbleParent;

    public override void OnModelUpdated()
    {
        Show(background, Model.Style?.Pack);
        Show(heroImage, Model.Style?.HeroImage);
        ShowValue();
        ShowCharacterText();
    }

    static void Show(LoadableImage image, Assets.AssetBundleEntryModel? entry)
    {
        image.Node.Active = entry is { IsValid: true };
        if (entry is { IsValid: true })
            image.Setup(entry.ToDefaultEntry());
    }

    void ShowValue()
    {
        // Every drawing begins where the layout has put it, or offsets would add up.
        valueBadge.AnchoredPosition = badgePlace ??= valueBadge.AnchoredPosition;
        var label = Model.Style?.LabelParams.FirstOrDefault();
        valueBadge.Active = label is not null && Model.ValueMultiplier.Type != OfferValueMultiplierType.None;
        if (label is null)
            return;
        valueLabel.Text = label.TextFor(Model.ValueMultiplier);
        if (label.LabelPosition is { } place)
            valueBadge.AnchoredPosition = place;
        var scale = label.LabelScale ?? Vector2.One;
        valueBadge.Scale = new(scale.X, scale.Y, 1);
        valueBadge.Euler = new(0, 0, label.TextRotation ?? 0);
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

        void Say(string key) => characterBubbleText.Text = Phrasel.GetPhrasel(key);
    }

    protected override void WhenDestroyed()
    {
        characterTextsModel?.Dispose();
        base.WhenDestroyed();
    }

    /// <summary>For lists of things.</summary>
    protected Adapter Things(IEnumerable<PackAmountElementContentModel> things) =>
        new TkUniformListAdapter<IPackElementModel>(
            RewardElements.Named,
            things
                .Where(thing => thing.Type != PackElementType.VIP_POINTS)
                .Select(thing => (IPackElementModel)ModelHandlers.PackModelHandlerInstance.Convert(thing))
        ).WithAction(element => ((BaseRewardElement)element).Tells(RewardClicked.Invoke));
}

/// <summary>The usual offer, and the one that somebody speaks for.</summary>
public sealed class CustomOfferpackPackage : BaseCustomOfferpackPackage
{
    public required ViewContainer rewardsLayout;

    /// <summary>The level to which a lure would come.</summary>
    public Label? potentialLevelText;

    public static readonly Template<CustomOfferpackPackage> Default = new(
        "offers/usual",
        ui =>
        {
            ui.Place(Centre(1180, 500));
            var (back, badge) = Ground(ui);
            return new()
            {
                background = back,
                heroImage = ui.Image(Spot(0, 0, 10, 10)),
                rewardsLayout = ui.List(Fill.Inset(30, 20, 30, 0), Flow.Wrap(26, 10, JustifyContent.Center)),
                valueLabel = badge,
                valueBadge = badge.Node.Parent!,
            };
        }
    );

    public static readonly Template<CustomOfferpackPackage> Character = new(
        "offers/character",
        ui =>
        {
            ui.Place(Centre(1180, 500));
            var (back, badge) = Ground(ui);
            var bubble = ui.Panel(Spot(0, 1, 440, 150).Inset(24, 20, 0, 0), Skin.Paper);
            var ribbon = ui.Panel(Spot(1, 0, 380, 56).Inset(0, 0, 150, 16), Skin.Label);
            return new()
            {
                background = back,
                heroImage = ui.Image(Spot(0, 0, 300, 300).Inset(70, 0, 0, 14)),
                characterBubbleParent = bubble.Node,
                characterBubbleText = bubble.Text(Fill.Inset(24, 10, 24, 10), Skin.Text.OnPaper),
                rewardsLayout = ui.List(Fill.Inset(480, 60, 30, 80), Flow.Wrap(26, 10, JustifyContent.Center)),
                potentialLevelText = ribbon.Text(Fill.Inset(16, 0, 16, 0), Skin.Text.Small),
                valueLabel = badge,
                valueBadge = badge.Node.Parent!,
            };
        }
    );

    internal static (LoadableImage Back, Label Badge) Ground(Node ui)
    {
        var back = ui.Image(Fill, "Ground");
        back.Node.Get<Picture>()!.Mode = PictureMode.Cover;
        ui.Box(Fill, Skin.Shade with { A = .38f });
        return (back, ui.Panel(Spot(0, 1, 130, 76).Inset(-16, -22, 0, 0), Skin.Label).Text(Fill, Skin.Text.Heading));
    }

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        rewardsLayout.Setup(Things(Model.Reward.UnsortedPackElementModels));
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
            ui.Place(Centre(1180, 500));
            var (back, badge) = CustomOfferpackPackage.Ground(ui);
            var hero = ui.Image(Spot(0, .5f, 380, 440).Inset(10, 0, 0, 0));
            return new()
            {
                background = back,
                heroImage = hero,
                bigItems = ui.List(At.Fill, Flow.Right(30).InMiddle()),
                smallItemsTop = ui.List(At.Fill, Flow.Right(16).InMiddle()),
                smallItemsBottom = ui.List(At.Fill, Flow.Right(16).InMiddle()),
                texts = ui.Child(At.Fill, "Texts"),
                valueLabel = badge,
                valueBadge = badge.Node.Parent!,
            };
        }
    );

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        var style = Model.Style?.ModernStyle;
        var hasHero = Model.Style?.HeroImage.IsValid == true;
        var offset = style?.HeroOffsetPosition ?? default;
        var scale = style?.HeroScale ?? Vector2.One;
        heroImage.Node.Scale = new(scale.X, scale.Y, 1);
        heroImage.Node.Children.FirstOrDefault()?.AnchoredPosition = offset;
        var player = Model.Reward.UnsortedPackElementModels.FindAll(IsShown);
        var clan = Model.ClanWallReward?.UnsortedPackElementModels.FindAll(IsShown) ?? [];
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
        Lay(smallItemsTop, top, smallLeft, 20, bottom.Count > 0 ? 120 : 0);
        Lay(smallItemsBottom, bottom, smallLeft, 20, -120);
        ShowTexts(style);

        static bool IsShown(PackAmountElementContentModel thing) => thing.Type != PackElementType.VIP_POINTS;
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
        var room = items[0].IsBig ? 400 : 236;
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
            chip.Node.Parent!.Scale = new(label.Scale.X, label.Scale.Y, 1);
        }
    }
}

/// <summary>A slot whose look the design can change.</summary>
public sealed class CustomOfferpackModernLayoutItemSlot : BaseElement<CustomOfferPackModernLayoutItemModel>
{
    public required CompositeRewardElement packElement;
    public required LoadableImage slotLoadableBackground;
    public required PanelFace slotDefaultBackground;
    public required Node root;
    public required Node clanWallLabel;

    Vector2? originalPosition;
    Vector3? originalScale;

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
        var back = ui.Image(Fill);
        var usual = ui.Panel(Fill, Skin.Well);
        var root = ui.Child(Fill, "Root");
        var reward = root.Put(RewardElements.Named, Centre(180, 246));
        reward.Node.Scale = new(scale, scale, 1);
        var label = ui.Chip(Top(42).Wide(150).Up(12), Skin.Blue, "clan_wall_reward_label");
        return new()
        {
            packElement = reward,
            slotLoadableBackground = back,
            slotDefaultBackground = usual,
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
        root.AnchoredPosition = originalPosition ??= root.AnchoredPosition;
        packElement.Node.Scale = originalScale ??= packElement.Node.Scale;
        (root.Euler, root.Scale, packElement.icon.Node.AnchoredPosition) = (default, Vector3.One, default);
        var hasOwn = style?.BackgroundImage is not null;
        var shows = style is { ShowBackgroundSpecified: true } ? style.ShowBackground : hasOwn || !Model.IsBig;
        slotLoadableBackground.Node.Active = hasOwn && shows;
        slotDefaultBackground.Node.Active = !hasOwn && shows;
        clanWallLabel.Active = Model.IsClanWallReward && style is { ShowClanWallLabel: true };
        root.Active = style is not { IsPlaceholder: true };
        if (style is null)
            return;
        if (style.BackgroundImage is { } own)
            slotLoadableBackground.Setup(own.ToDefaultEntry());
        if (style.IconImage is { } icon)
            packElement.icon.Setup(new IconModel(icon.ToDefaultEntry(), null, isAnimated: false));
        if (style.RotationSpecified)
            root.Euler = new(0, 0, style.Rotation ?? 0);
        if (style.Position is { } place)
            root.AnchoredPosition = Model.IsAbsolute ? place : root.AnchoredPosition + place;
        if (style.Scale is { } size)
            root.Scale = new(size.X, size.Y, 1);
        if (style.IconPositionOffset is { } offset)
            packElement.icon.Node.AnchoredPosition += offset;
        if (style.IconScale is { } larger)
            packElement.Node.Scale *= new Vector3(larger.X, larger.Y, 1);
    }
}
