using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="Copies">As many as the reward brings that was tapped.</param>
public sealed record MagicItemDescriptionModel(MagicItemContentModel Item, int Copies) : IModel;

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

    /// <summary>In the colours of the only rarity that it is good for, if there is one.</summary>
    public required Box ground;

    public void Show(MagicItemDescriptionModel model, string? fishery)
    {
        var item = model.Item;
        titleText.Text = Read(item.NamePhraselId);
        subtitleText.Text = Read(item.SubtitlePhraselId);
        descriptionText.Text = Read(item.DescriptionPhraselId);
        boostedLureAmountText.Node.Parent!.Active = item.ItemType == Content.MagicItemType.MAGIC_LURE;
        boostedLureAmountText.Text = Phrasel.Values.MultiplyConverter.Convert(model.Copies);
        icon.Setup(item.ItemIcon.ToDefaultEntry());
        ground.Ramp = LurePreviewElement.Ground(Skin.Rarity(item.MagicItemRestrictionsRarity ?? "SPECIAL").Tone);

        string Read(string key) =>
            key.Length == 0 ? "" : item.ReplaceRarityFisheryRegexInText(Phrasel.GetPhrasel(key), fishery, null, null);
    }

    [Window(typeof(MagicItemDescriptionWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MagicItemDescriptionWindow> Window = new(
        "gear/magic-about",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1080, 560));
            var ground = popup.Box(Left(380).Inset(40, 92, 0, 40), Colour.White);
            (ground.Radius, ground.RampAngle) = (26, 90);
            ground.Rays(Fill.Inset(-30, -30, -30, -30), Colour.White with { A = .4f });
            var copies = ground.Panel(Spot(1, 0, 130, 62).Inset(0, 0, 14, 14), Skin.Small);
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                ground = ground,
                icon = ground.Image(Fill.Inset(50, 60, 50, 60)),
                boostedLureAmountText = copies.Text(Fill.Inset(10, 0, 10, 0), Skin.Text.Value.Sized(40)),
                subtitleText = popup.Text(
                    Top(100).Inset(460, 110, 50, 0),
                    Skin.Text.Value.Sized(36).ToLeft.In(Skin.Sun) with
                    {
                        Wrap = true,
                    }
                ),
                descriptionText = popup.Text(
                    Fill.Inset(460, 220, 50, 50),
                    Skin.Text.Body.Sized(34) with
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
