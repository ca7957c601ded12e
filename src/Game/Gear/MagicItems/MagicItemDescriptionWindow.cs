using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="copies">As many as the reward brings that was tapped; less than 1 for what such an item brings.</param>
public sealed class MagicItemDescriptionModel(MagicItemContentModel item, int copies) : IModel
{
    public MagicItemContentModel Item => item;
    public int Copies { get; } = copies < 1 ? item.LureUpgradeAmount : copies;
}

/// <summary>What a magic item does.</summary>
public sealed class MagicItemDescriptionWindowState
    : BaseWindowState<
        MagicItemDescriptionWindowState,
        MagicItemDescriptionController,
        MagicItemDescriptionWindow,
        MagicItemDescriptionModel,
        GearContext
    >;

/// <inheritdoc cref="MagicItemDescriptionWindowState"/>
public sealed class MagicItemDescriptionController
    : BaseMainController<MagicItemDescriptionWindow, MagicItemDescriptionModel, GearContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        var water = Context.Game.FisheryManager.GetFishery(Model.Item.MagicItemRestrictionsFishery);
        View.Show(Model, water?.FisheryTranslatedNameWithoutNumber);
    }
}

/// <inheritdoc cref="MagicItemDescriptionWindowState"/>
public sealed class MagicItemDescriptionWindow : TkMainView<MagicItemDescriptionModel>
{
    public required Label titleText;
    public required Label subtitleText;
    public required Label descriptionText;

    /// <summary>Of an item that brings a number of them.</summary>
    public required Label boostedLureAmountText;
    public required LoadableImage icon;

    /// <summary>Of the only lures that it is good for.</summary>
    public required Porthole sign;

    /// <summary>In place of the bench.</summary>
    public required LoadableImage background;

    /// <summary>Behind the bottle, in the colour of the only rarity that it is good for, if there is one.</summary>
    public required Picture light;

    public void Show(MagicItemDescriptionModel model, string? fishery)
    {
        var item = model.Item;
        titleText.Text = Read(item.NamePhraselId);
        subtitleText.Text = Read(item.SubtitlePhraselId);
        descriptionText.Text = Read(item.DescriptionPhraselId);
        boostedLureAmountText.Node.Parent!.Active = item.ItemType == Content.MagicItemType.MAGIC_LURE;
        boostedLureAmountText.Text = Phrasel.Values.MultiplyConverter.Convert(model.Copies);
        icon.Setup(item.ItemIcon.ToDefaultEntry());
        sign.Show(item.CardSmallFisheryCircleIcon.ToDefaultEntry());
        background.Node.Active = item.ItemWindowBackground.IsValid;
        if (background.Node.Active)
            background.Setup(item.ItemWindowBackground.ToDefaultEntry());
        light.Tint = Skin.Rarity(item.MagicItemRestrictionsRarity ?? "SPECIAL").Tone.Light with { A = .85f };

        string Read(string key) =>
            key.Length == 0 ? "" : item.ReplaceRarityFisheryRegexInText(Phrasel.GetPhrasel(key), fishery, null, null);
    }

    [Window(typeof(MagicItemDescriptionWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MagicItemDescriptionWindow> Window = new(
        "gear/magic-about",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1080, 600), face: Ground.Bench);
            popup.Face!.Line = .62f;
            var background = popup.Face.FramedPicture(Fill, radius: Skin.Popup.Radius, hasRim: false);
            var light = popup.Rays(Spot(0, 1, 520, 520).Inset(-20, 70, 0, 0));
            var bottle = popup.Image(Spot(0, 1, 330, 330).Inset(76, 150, 0, 0));
            bottle.Get<Picture>()!.Effect = PaintEffect.Raised;
            var copies = popup.Panel(Spot(0, 1, 130, 62).Inset(300, 428, 0, 0), Skin.Small);
            var paper = popup.Panel(Fill.Inset(480, 140, 56, 60), Skin.Sheet);
            paper.Held(By.Pin, 1);
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                light = light,
                icon = bottle,
                sign = bottle.Porthole(Spot(1, 1, 112, 112)),
                background = background,
                boostedLureAmountText = copies.Text(Fill.Inset(10, 0, 10, 0), Skin.Text.Value.Sized(40)),
                subtitleText = paper.Text(
                    Top(104).Inset(36, 40, 36, 0),
                    Skin.Text.Value.Sized(37).ToLeft.In(Skin.OnPaper) with
                    {
                        Wrap = true,
                    }
                ),
                descriptionText = paper.Text(
                    Fill.Inset(36, 162, 36, 30),
                    Skin.Text.OnPaper.Sized(34) with
                    {
                        Align = new(0, 1),
                    }
                ),
            };
        }
    )
    {
        Open = Examples.Window<MagicItemDescriptionWindowState, MagicItemDescriptionModel>(_ =>
            new(Content.LiveContent.GetMagicItem("magic.lure")!, 5)
        ),
    };
}
