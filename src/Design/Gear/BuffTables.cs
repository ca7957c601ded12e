using Tarnhook.Design.Content;
using Tarnhook.Design.Progress;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Gear;

/// <summary>Writes the helpers that a player can take along for a fight, one of each kind, with their place in the shop.</summary>
sealed class BuffTables : IContentPart
{
    /// <param name="Effect">What it adds: levels, hooks or a share, as the kind has it.</param>
    sealed record Buff(
        string Id,
        BuffTypeEnumProto Type,
        string Name,
        string Hint,
        float Effect,
        string Icon,
        int Pearls
    );

    static readonly Buff[] buffs =
    [
        new("sonar.buff", BuffTypeEnumProto.SONAR, "Sonar", "Shows what is about to bite", 1, "sonar", 4),
        new(
            "lure.buff",
            BuffTypeEnumProto.LURE_LEVEL,
            "Scent",
            "The lure works as if it were three levels higher",
            3,
            "helper-scent",
            6
        ),
        new(
            "chance.buff",
            BuffTypeEnumProto.FISH_PROBABILITY,
            "Ground bait",
            "Rare fish bite twice as often, most of all on the water's own lure",
            1,
            "helper-bait",
            6
        ),
        new(
            "damage.buff",
            BuffTypeEnumProto.DAMAGE,
            "Strong arm",
            "Fish tire a quarter sooner",
            0.33f,
            "helper-arm",
            5
        ),
        new(
            "luck.buff",
            BuffTypeEnumProto.GOOD_LUCK,
            "Lucky coin",
            "Two fish come, and the heavier one bites",
            1,
            "helper-coin",
            8
        ),
        new(
            "multihook.buff",
            BuffTypeEnumProto.MULTI_HOOK,
            "Second hook",
            "A second fish comes up with the first, and is paid like it",
            2,
            "helper-hook",
            8
        ),
        new(
            "line.buff",
            BuffTypeEnumProto.FISHING_LINE,
            "Braided line",
            "The line bears a quarter more",
            0.25f,
            "helper-line",
            5
        ),
    ];

    /// <summary>In the order of the panel.</summary>
    public static IEnumerable<string> Ids => buffs.Select(buff => buff.Id);

    /// <summary>What the shop asks for a helper; none for anything else.</summary>
    public static int? PearlsFor(string id) => buffs.FirstOrDefault(buff => buff.Id == id)?.Pearls;

    /// <summary>The helpers that a level brings.</summary>
    public static IEnumerable<string> NewAt(int level) =>
        buffs.Where(buff => LockTables.LevelOf(LockOf(buff.Type)) == level).Select(buff => buff.Id);

    static string LockOf(BuffTypeEnumProto type) =>
        type switch
        {
            BuffTypeEnumProto.LURE_LEVEL => "BUFF_WEIGHT",
            BuffTypeEnumProto.FISH_PROBABILITY => "BUFF_PROBABILITY",
            BuffTypeEnumProto.DAMAGE => "BUFF_SPEED",
            BuffTypeEnumProto.GOOD_LUCK => "BUFF_LUCK",
            _ => "BUFF_" + type,
        };

    public void Write(ContentDraft draft)
    {
        foreach (var (order, buff) in buffs.Index())
        {
            draft.Root.buffTable.Add(
                new()
                {
                    id = buff.Id,
                    shopItemId = buff.Id,
                    type = buff.Type,
                    order = order,
                    translationId = draft.Text(buff.Id, buff.Name),
                    hintTranslationId = draft.Text(buff.Id + ".hint", buff.Hint),
                    modifier = buff.Effect,
                    icon = Asset("icons", buff.Icon),
                    infiniteIcon = Asset("icons", buff.Icon),
                    // There everybody knows which fish come.
                    availableInDuel = buff.Type != BuffTypeEnumProto.FISH_PROBABILITY,
                    isMultiBuyEnabled = true,
                    lockId = LockOf(buff.Type),
                }
            );
            draft.Root.packTable.Add(
                new() { id = buff.Id, packElements = { Reward(PackElementTypeEnumProto.BUFF_PE, buff.Id, 1) } }
            );
            draft.Root.shopItemTable.Add(
                new()
                {
                    id = buff.Id,
                    reward = buff.Id,
                    translationId = buff.Id,
                    description = buff.Id + ".hint",
                    defaultPrice = Price(0, buff.Pearls),
                    lockId = LockOf(buff.Type),
                    smallIconAssetBundleEntry = Asset("icons", buff.Icon),
                    multiplePurchase = true,
                    autoClaim = AutoClaimEnumProto.SKIP_CLAIM_IN_DUEL,
                }
            );
        }
    }
}
