using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class CardElements
{
    public static void Build(Node sheet)
    {
        float down = 0;
        Lures(sheet.Strip(ref down, 300, "Lures: one of each rarity, and what a card can say; a tap plays its effect"));
        Covered(sheet.Strip(ref down, 300, "Not owned yet, offered in a shop, previewed, closed, covered"));
        Fisheries(sheet.Strip(ref down, 120, "Fisheries: chosen, open, closed; the title of a group"));
    }

    static List<LureModel> Kinds()
    {
        var all = Stage.Player.Backpack.Lures;
        var kinds = all.GroupBy(l => l.Rarity).OrderBy(g => g.Key).Select(g => g.First()).ToList();
        return [.. kinds, .. all.Where(l => !kinds.Contains(l)).Take(7 - kinds.Count)];
    }

    static void Lures(Node row)
    {
        var lures = Kinds();
        for (int i = 0; i < lures.Count; i++)
        {
            var lure = lures[i];
            lure.Update(
                i switch
                {
                    0 => 1,
                    1 => 40,
                    5 => 0,
                    _ => 3,
                },
                i == 2 ? lure.MaxLevel
                    : i == 5 ? 0
                    : i % 3 + 1
            );
            lure.IsEquipped = i == 3;
            Card(row, lure, i, shown => shown.ShowAsNew.Value = i == 4);
        }
    }

    static void Covered(Node row)
    {
        var spare = Stage.Player.Backpack.Lures.Except(Kinds()).Take(5).ToList();
        for (int i = 0; i < spare.Count; i++)
        {
            spare[i].Update(0, 0);
            var card = Card(
                row,
                spare[i],
                i,
                shown =>
                {
                    shown.IsInShop.Value = i == 1;
                    shown.ForceActive.Value = shown.PreviewModeEnabled.Value = i == 2;
                }
            );
            if (i == 3)
                card.lockedStateSwitch.ChangeState("Locked");
            if (i == 4)
                card.cardStatusStateSwitch.ChangeState("Covered");
        }
    }

    static LureCardMainView Card(Node row, LureModel lure, int place, Action<LureCardViewModel> change)
    {
        var card = row.Put(
            LureCards.Card,
            Spot(0, .5f, CardParts.Width, CardParts.Height).Turn(0, .5f).Along(8 + place * 215)
        );
        card.Node.Scale = new(.76f);
        var shown = new LureCardViewModel { LureModel = lure };
        shown.ProgressBarCardAmount = shown.FixedAmount(lure.Amount);
        change(shown);
        card.Setup(shown);
        card.OnLureClick.Add(() => MainThread.Forget(card.PlayFuseAnimation()));
        return card;
    }

    static void Fisheries(Node row)
    {
        var fisheries = LiveContent.AllFisheries.Take(3).ToList();
        for (int i = 0; i < fisheries.Count; i++)
        {
            var shown = new FisheryWrapperModel(new FisheryModel(fisheries[i], null, Stage.Player));
            shown.Fishery.IsUnlocked = i < 2;
            if (i == 0)
                shown.Select();
            row.Put(FisheryThumbnails.Tile, Spot(0, .5f, 318, 116).Along(i * 350)).Setup(shown);
        }
        row.Put(FisheryGroupHeaders.Header, Spot(0, .5f, 318, 64).Along(1080).Up(34))
            .Setup(new("seasons_regular_fishery", "gear.perks", "basicCardDescription"));
        row.Put(FisheryGroupHeaders.Header, Spot(0, .5f, 318, 64).Along(1080).Up(-34))
            .Setup(new("seasons_seasonal_fishery"));
    }
}
