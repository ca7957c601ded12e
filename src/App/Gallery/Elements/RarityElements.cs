using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Common;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>The colours of each rarity as the game's content has them. A press on one copies its block for the content.</summary>
static class RarityElements
{
    const float Width = 372;
    const float Height = 440;
    const float Line = 60;

    public static void Build(Node sheet)
    {
        foreach (var (i, rarity) in Enum.GetValues<LureRarity>().Index())
            Show(sheet.Tile(Spot(0, 1, Width, Height).Along(i % 4 * 384).Up(-(i / 4) * 456), Skin.Panel), rarity);
    }

    static void Show(TkButton card, LureRarity rarity)
    {
        var colors = LiveContent.GetRarityColors(rarity);
        card.OnClick.AddListener(() => Desktop.Clipboard = GenerateContentModel(rarity.ToString(), colors));
        var head = card.Box(Top(66).Inset(12, 12, 12, 0), colors.RarityBackgroundColor);
        var name = head.Box(Fill.Inset(8, 8, 8, 8), colors.RarityNameBackgroundColor);
        head.Radius = name.Radius = 14;
        name.Text(
            Fill,
            Skin.Text.Value.Edged(),
            Phrasel.GetPhrasel(LiveContent.GetFishRarity(rarity.ToRarityId()).RarityNamePhraselId)
        );
        (string Use, Colour Colour)[] uses =
        [
            ("Fish", colors.FishColor),
            ("Lure", colors.LureColor),
            ("Rod", colors.RodColor),
            ("Skill", colors.SkillColor),
            ("Skill's frame", colors.SkillFrameColor),
        ];
        foreach (var (i, (use, colour)) in uses.Index())
        {
            var line = card.Node.Child(Top(Line).Inset(20, 0, 20, 0).Up(-96 - i * (Line + 6)));
            line.Box(Left(Line), colour).Radius = 12;
            line.Text(Fill.Inset(Line + 16, 0, 0, 0), Skin.Text.Body.ToLeft, use);
            line.Text(Fill, Skin.Text.Small.ToRight, ColorHelper.ToHexOpaque(colour));
        }
    }

    /// <summary>To be pasted into the content, a line for each colour.</summary>
    static string GenerateContentModel(string rarityName, FishRarityColorsContentModel colors)
    {
        (string Element, Colour Colour)[] lines =
        [
            ("fishColor", colors.FishColor),
            ("lureColor", colors.LureColor),
            ("rodColor", colors.RodColor),
            ("skillColor", colors.SkillColor),
            ("skillFrameColor", colors.SkillFrameColor),
            ("rarityBackgroundColor", colors.RarityBackgroundColor),
            ("rarityNameBackgroundColor", colors.RarityNameBackgroundColor),
        ];
        return string.Join(
            '\n',
            lines
                .Select(line => $"<{line.Element} value =\"{ColorHelper.ToHexOpaque(line.Colour)}\"/>")
                .Prepend($"<id value =\"{rarityName}\"/>")
        );
    }
}
