/*
 * Holds the state of one boat: level, parts, name, skin, trophy and a fixed row of sticker slots.
 * It starts from the content's id, asset and default skin, and Update overwrites the rest from a
 * server reply. Between replies the smaller methods change single values, and BoatManager does the
 * sending. Level, Name, SkinId and TrophyId are models of their own, as is each slot, so they can
 * be followed apart from the boat.
 */
using System.Diagnostics.CodeAnalysis;
using Tarnhook.Assets;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Boats;

/// <summary>A player's boat in one water.</summary>
public sealed class BoatModel : UpdatableModel
{
    /// <summary>
    /// Slots are numbered from 0, so the valid indices are 0 to 2.
    /// </summary>
    const int Slots = 3;

    public BoatModel(BoatContentModel content)
    {
        BoatId = content.Id;
        AssetLoadEntry = content.Asset;
        SkinId.Value = content.DefaultSkinId;
    }

    public UpdatableModel<int> Level { get; } = new(0);

    /// <summary>In the order in which they were built in.</summary>
    public List<string> Parts { get; } = [];

    /// <summary>As its owner has called it.</summary>
    public UpdatableModel<string> Name { get; } = new("");
    /// <summary>
    /// Empty until the first Update from the server; BoatHere takes that as a sign that the boat is
    /// not known yet.
    /// </summary>
    public string FisheryId { get; private set; } = "";
    public UpdatableModel<string> SkinId { get; } = new("");
    public string BoatId { get; }
    public AssetBundleEntryModel? AssetLoadEntry { get; }
    public IReadOnlyList<BoatStickerPlacementModel> Stickers { get; } =
    [.. Enumerable.Range(0, Slots).Select(index => new BoatStickerPlacementModel(index))];

    /// <summary>Of a monster.</summary>
    public UpdatableModel<string> TrophyId { get; } = new("");

    public void Update(BoatGeneralInfo info)
    {
        FisheryId = info.fisheryId;
        Level.Value = info.level;
        // The list object stays the same for whoever holds it. Without the clearing, each reply
        // would add its parts to the earlier ones.
        Parts.Clear();
        Parts.AddRange(info.parts);
        SkinId.Value = info.skinId;
        Name.Value = Said.Read(info.name);
        TrophyId.Value = info.monsterTrophyId;
        UpdateStickers(info.stickers);
        // Comes last, so that followers of the boat find all the values of one reply together.
        NotifyChanged();
    }

    /// <summary>
    /// The placements are the full set: a slot that none of them names is emptied. With only x at
    /// 1, the slots become empty, x, empty. Of two for the same index the first counts, and an
    /// index beyond the slots is ignored.
    /// </summary>
    public void UpdateStickers(IReadOnlyCollection<StickerPlacement> placements)
    {
        foreach (var slot in Stickers)
            if (placements.FirstOrDefault(each => each.index == slot.Index) is { } placement)
                slot.Update(placement);
            else
                slot.Clear();
    }

    /// <param name="partId">The one that the player has chosen for it; empty where there is none.</param>
    public void NextLevel(string? partId)
    {
        // A level without a choice of parts still counts. From level 2, part b gives level 3 and a
        // longer list; an empty id then gives level 4 and the same list.
        if (!string.IsNullOrEmpty(partId))
            Parts.Add(partId);
        Level.Value++;
    }

    public void SetSkin(string skinId) => SkinId.Value = skinId;

    public void SetTrophy(string trophyId) => TrophyId.Value = trophyId;

    public void SetName(string name) => Name.Value = name;

    public bool TryGetStickerWithIndex(int index, [NotNullWhen(true)] out BoatStickerPlacementModel? placement) =>
        (placement = Stickers.FirstOrDefault(slot => slot.Index == index)) is not null;

    /// <summary>
    /// Empty slots hold an empty id, so asking for that finds the first free slot.
    /// </summary>
    public bool TryGetStickerWithId(string id, [NotNullWhen(true)] out BoatStickerPlacementModel? placement) =>
        (placement = Stickers.FirstOrDefault(slot => slot.StickerId == id)) is not null;

    /// <summary>
    /// Writes this slot alone. Trading places with a slot that already has the sticker is done in
    /// BoatManager.SetSticker.
    /// </summary>
    public void SetSticker(string stickerId, int slotIndex)
    {
        if (TryGetStickerWithIndex(slotIndex, out var slot))
            slot.Update(stickerId);
    }

    public void ClearSticker(int slotIndex)
    {
        if (TryGetStickerWithIndex(slotIndex, out var slot))
            slot.Clear();
    }
}

/// <summary>A place for a picture on the hull.</summary>
public sealed class BoatStickerPlacementModel(int index) : UpdatableModel
{
    public int Index => index;
    public string StickerId { get; private set; } = "";
    public bool IsEmpty => StickerId.Length == 0;

    /// <summary>Nobody is told: the boat itself is, once all are there.</summary>
    public void Update(StickerPlacement placement) => StickerId = placement.stickerId;

    /// <summary>
    /// Tells followers of this slot, not those of the boat.
    /// </summary>
    public void Update(string id)
    {
        StickerId = id;
        NotifyChanged();
    }

    public void Clear() => Update("");
}
