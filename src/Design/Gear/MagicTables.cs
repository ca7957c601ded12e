using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Gear;

/// <summary>Writes the rewards that make a lure better which the player chooses.</summary>
sealed class MagicTables : IContentPart
{
    /// <summary>Brings copies.</summary>
    public const string Lure = "magic.lure";

    /// <summary>Brings all that the next level takes.</summary>
    public const string Pack = "magic.pack";

    const int Copies = 5;

    public void Write(ContentDraft draft)
    {
        draft.Text("magic.done", "More of your lure");
        draft.Text("magic.great", "Great!");
        draft.Text("magic.subtitle", "You choose the lure when you open it");
        draft.Root.magicItemTable.Add(
            Item(draft, Lure, "Magic lure", $"{Copies} cards of a lure that you choose", isPack: false)
        );
        draft.Root.magicItemTable.Add(
            Item(
                draft,
                Pack,
                "Magic potion",
                "All cards that a lure of your choice needs for its next level",
                isPack: true
            )
        );
        draft.Root.magicItemExchangeSettings = new() { exchangeUnobtainedLuresFlags = new() };
    }

    static MagicItemProto Item(ContentDraft draft, string id, string name, string about, bool isPack) =>
        new()
        {
            id = id,
            namePhraselId = draft.Text(id, name),
            subtitlePhraselId = "magic.subtitle",
            descriptionPhraselId = draft.Text(id + ".about", about),
            claimWindowTitlePhraselId = "magic.done",
            claimButtonPhraselId = "magic.great",
            lureUpgradeAmount = isPack ? 0 : Copies,
            isFillToNextLevel = isPack,
            itemIcon = Asset("rewards", "magic-item"),
            recompensationItems = { Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", 2) },
        };
}
