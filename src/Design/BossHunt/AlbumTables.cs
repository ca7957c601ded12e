/*
 * Fills the draft with the boss album: its settings, two reward packs, and for each hunt a
 * collection with an entry for each boss and two thresholds that pay out. The packs are written
 * once, before the loop, and all hunts refer to them by id. The stories of the bosses are only
 * named here; BossTables writes their texts under the same keys.
 */
using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.BossHunt;

/// <summary>Writes the album: a collection for each hunt, with a place for each of its bosses.</summary>
sealed class AlbumTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        root.bossCollectionsSettings = new()
        {
            id = "boss-album",
            enabled = true,
            enabledFromLevel = 14,
            resourceId = "TICKET",
        };
        draft.Pack("album.two", Reward(BOOSTER_PE, "pack.big", 1));
        draft.Pack("album.all", Reward(BOOSTER_PE, "pack.chest", 1), Reward(RESOURCE_PE, "PURSE", 5));
        foreach (var hunt in Bosses.Hunts)
        {
            var collection = new BossCollectionProto
            {
                enabled = true,
                id = hunt.Id,
                name = draft.Text("album." + hunt.Id, hunt.Collection),
                story = draft.Text($"album.{hunt.Id}.story", hunt.Story),
                order = (uint)root.bossCollectionTable.Count,
                type = BossCollectionProto.BossCollectionTypeProto.REGULAR,
                image = Asset($"fishery-{hunt.Legend.Water}", "card"),
            };
            foreach (var boss in hunt.Bosses)
                collection.entries.Add(new() { id = boss.Id, storyText = $"boss.{boss.Id}.story" });
            // A hunt needs more than two bosses: the id of a threshold is made of hunt and number,
            // so with two both would have the same one.
            Threshold(2, "album.two", "pack.big");
            Threshold(hunt.Bosses.Length, "album.all", "pack.chest");
            // Added last, since order is the count before it: 0 for the first hunt, then 1.
            root.bossCollectionTable.Add(collection);

            void Threshold(int bosses, string reward, string picture) =>
                collection.thresholds.Add(
                    new()
                    {
                        id = $"{hunt.Id}.{bosses}",
                        icon = Asset("packs", picture),
                        rewardId = reward,
                        requiredEntriesNo = (uint)bosses,
                    }
                );
        }
    }
}
