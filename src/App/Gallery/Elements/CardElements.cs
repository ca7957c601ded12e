using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class CardElements
{
    public static void Build(Node area)
    {
        Lures(area.Child(Top(420)));
        Rods(area.Child(Top(330).Up(-440)));
        Fisheries(area.Child(Top(130).Up(-800)));
    }

    static void Lures(Node row)
    {
        var lures = Stage
            .Player.Backpack.Lures.GroupBy(l => l.Rarity)
            .OrderBy(g => g.Key)
            .Select(g => g.First())
            .ToList();
        lures = [.. lures, .. Stage.Player.Backpack.Lures.Where(l => !lures.Contains(l)).Take(7 - lures.Count)];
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
            var card = row.Put(
                LureCards.Card,
                Spot(0, .5f, CardParts.Width, CardParts.Height).Turn(0, .5f).Along(i * 215)
            );
            card.Node.Scale = new(.78f);
            var shown = new LureCardViewModel { LureModel = lure };
            shown.ProgressBarCardAmount = shown.FixedAmount(lure.Amount);
            shown.ShowAsNew.Value = i == 4;
            card.Setup(shown);
            card.OnLureClick.Add(() => MainThread.Forget(card.PlayFuseAnimation()));
        }
    }

    static void Rods(Node row)
    {
        var rods = Stage.RodIds.Take(5).ToList();
        for (int i = 0; i < rods.Count; i++)
        {
            var rod = new RodModel(
                new Rod
                {
                    contentId = rods[i],
                    rodInstanceInfo = new() { level = (uint)i + 1, isNew = i == 1 },
                },
                Stage.Player.Backpack
            );
            row.Put(RodCards.Normal, Spot(0, .5f, 260, 310).Along(i * 290)).Setup(rod);
        }
    }

    static void Fisheries(Node row)
    {
        var fisheries = LiveContent.AllFisheries.Take(4).ToList();
        for (int i = 0; i < fisheries.Count; i++)
        {
            var shown = new FisheryWrapperModel(new FisheryModel(fisheries[i], null, Stage.Player));
            if (i == 0)
                shown.Select();
            row.Put(FisheryThumbnails.Tile, Spot(0, .5f, 318, 116).Along(i * 350)).Setup(shown);
        }
    }

    public static void BuildRewards(Node area)
    {
        var backpack = Stage.Player.Backpack;
        (PackElementType Type, string Id, int Amount)[] things =
        [
            (PackElementType.RESOURCE, ResourceTypes.SOFT_CURRENCY, 2500),
            (PackElementType.RESOURCE, ResourceTypes.HARD_CURRENCY, 10),
            (PackElementType.LURE, backpack.Lures.First().Id, 3),
            (PackElementType.LURE, backpack.Lures.First(l => l.Rarity == LureRarity.EPIC).Id, 12),
            (PackElementType.BOOSTER, backpack.Boosters.First().Id, 1),
            (PackElementType.ROD, Stage.RodIds.First(), 1),
            (PackElementType.BUFF, backpack.Buffs.First().Id, 5),
        ];
        var list = area.Put(RewardElements.List, Top(200));
        list.Setup(
            new()
            {
                RewardsAdapter = new RewardsAdapter(
                    list.RewardElement,
                    things.Select(t => new PackAmountElementWrapper(new(t.Type, t.Id, t.Amount, false, 0), backpack)
                    {
                        IsDuplicate = t.Type == PackElementType.ROD,
                    }),
                    null
                ),
            }
        );
        var claim = area.Button(Top(92).Wide(300).Up(-260), Skin.Gold, "Claim");
        claim.OnClick += () => MainThread.Forget(list.PlayClaimAnimation());
    }
}
