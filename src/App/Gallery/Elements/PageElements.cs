using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Rewards;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Mvc;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>A feature that is explained page by page: what there is to know, and what there is to claim.</summary>
static class PageElements
{
    public static void Build(Node sheet)
    {
        Show(sheet.Screen(Spot(0, 1, 760, 570), .53f), 0, Explains());
        Show(sheet.Screen(Spot(0, 1, 760, 570).Along(772), .53f), 1, Rewards());
        var (plain, ring) = (sheet.Child(Spot(0, 0, 400, 300)), sheet.Child(Spot(0, 0, 900, 300).Along(560)));
        plain.Text(Top(28), Skin.Text.Label.Sized(22).ToLeft, "A seal");
        var seal = plain.Panel(Spot(0, 0, 230, 230), Skin.Tile with { Radius = 999 });
        seal.Icon(Centre(130, 130), "crown");
        seal.Node.Add(
            new CircularTextMeshModifier
            {
                radius = 74,
                style = Skin.Text.Small.Edged(),
                Text = "Champion of the lake",
            }
        );
        ring.Text(Top(28), Skin.Text.Label.Sized(22).ToLeft, "Rings");
        Tone[] tones = [Skin.Blue, Skin.Green, Skin.Gold, Skin.Red];
        for (int i = 0; i < tones.Length; i++)
            ring.Ring(Spot(0, .5f, 150, 150).Along(i * 190), tones[i], .2f + i * .22f)
                .Text(Fill, Skin.Text.Value, $"{20 + i * 22}%");
    }

    static void Show(Node place, int current, params InfoPopupSingleWindowViewModel[] pages)
    {
        var popup = place.Put(InfoPopupView.Window, Fill);
        popup.Setup(
            new()
            {
                SingleInfoPopupsAdapter = new TkUniformListAdapter<InfoPopupSingleWindowViewModel>(
                    InfoPopupSingleWindowView.Page,
                    pages
                ).WithAction(page => ((InfoPopupSingleWindowView)page).rewardView.Setup(Won())),
                DotsAdapter = new TkUniformListAdapter<InfoPopupDotIconModel>(
                    InfoPopupDotIconView.Dot,
                    Enumerable.Range(0, 3).Select(i => new InfoPopupDotIconModel(i == current))
                ),
            }
        );
        popup.dotsStateSwitch.ChangeState("on");
        popup.rightArrowStateSwitch.ChangeState("on");
    }

    static InfoPopupRewardPanelViewModel Won() =>
        new()
        {
            Adapter = new TkUniformListAdapter<InfoPopupRewardModel>(
                InfoPopupRewardView.Element,
                new[] { (ResourceTypes.SOFT_CURRENCY, 500), (ResourceTypes.HARD_CURRENCY, 5) }.Select(
                    won => new InfoPopupRewardModel(
                        new PackAmountElementWrapper(
                            new(PackElementType.RESOURCE, won.Item1, won.Item2, false, 0),
                            Stage.Player.Backpack
                        ),
                        false
                    )
                )
            ),
            RewardCountState = "2",
        };

    static InfoPopupSingleWindowViewModel Explains() =>
        new()
        {
            TitleDescriptionId = "album.inPacks",
            Image = LoadEntry.CreateFromResource("packs/pack.chest"),
            DescriptionsAdapter = new TkUniformListAdapter<InfoPopupDescriptionViewModel>(
                InfoPopupDescriptionView.Line,
                [
                    Line("resource_shop_sc_description", "icons/coin", "medium", hasButton: true),
                    Line("resource_shop_hc_description", "icons/pearl", "medium"),
                    Line("album.inPacks", "icons/chest", "small"),
                ]
            ),
        };

    static InfoPopupDescriptionViewModel Line(string text, string icon, string size, bool hasButton = false) =>
        new()
        {
            DescriptionId = text,
            Icon = LoadEntry.CreateFromResource(icon),
            SizeState = size,
            ButtonState = hasButton ? "on" : "off",
        };

    static InfoPopupSingleWindowViewModel Rewards() =>
        new() { HasReward = true, NextButtonTextId = InfoPopupSingleWindowViewModel.INFO_POPUP_LAST_BUTTON_TEXT };
}
