using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fisheries;

/// <summary>What a player has done in a fishery that is open to him.</summary>
public sealed class Visited
{
    /// <summary>The lure that he fished with there last.</summary>
    public string Lure { get; set; } = "";
    public List<string> CaughtFish { get; set; } = [];
}

/// <summary>Where the player can fish, where he is, and with which lure.</summary>
public sealed class Travels : PlayerPart
{
    public string Current { get; set; } = "";
    public string LastOpened { get; set; } = "";
    public Dictionary<string, Visited> Fisheries { get; set; } = [];

    /// <summary>Waters whose season is over, and those that are away for now: he goes on there when they are back.</summary>
    public Dictionary<string, Visited> Closed { get; set; } = [];

    /// <summary>How many waters there were when he last could have come to new ones.</summary>
    public int Known { get; set; }

    /// <summary>Waters have come meanwhile: he may be far enough for them.</summary>
    [JsonIgnore]
    public override DateTimeOffset? Due => Known == World.Content.Fisheries.Count ? null : World.Now;

    public override void Beat()
    {
        Known = World.Content.Fisheries.Count;
        OpenWhatIsDue();
    }

    public FisheryProto Here => World.Content.Fisheries[Current];
    public LureProto Lure => World.Content.Lures[Fisheries[Current].Lure];

    public bool IsOpen(string fishery) => Fisheries.ContainsKey(fishery);

    /// <summary>Also of a water that has closed meanwhile; none where he has never been.</summary>
    public Visited? VisitedOf(string fishery) =>
        Fisheries.GetValueOrDefault(fishery) ?? Closed.GetValueOrDefault(fishery);

    public override void Begin()
    {
        Known = World.Content.Fisheries.Count;
        var first = World.Content.Fisheries[World.Content.Settings.initialFisheryId!];
        Open(first);
        Current = first.id!;
        if (World.Content.Lures.Find(World.Content.Start.equipedLure) is { } lure && lure.fisheryId == Current)
            Fisheries[Current].Lure = lure.id!;
    }

    public override void Mend()
    {
        foreach (var (id, visited) in Fisheries.ToList())
            if (World.Content.Fisheries.Find(id) is not { } fishery)
                (Closed[id], _) = (visited, Fisheries.Remove(id));
            else if (!World.Content.Lures.Has(visited.Lure))
                visited.Lure = fishery.defaultLure!;
        if (Fisheries.Count == 0)
            Begin();
        else if (!IsOpen(Current))
            Current = Fisheries.Keys.First();
        if (!IsOpen(LastOpened))
            LastOpened = Newest;
    }

    string Newest =>
        World
            .Content.Fisheries.Last(each => IsOpen(each.id!) && each.type != FisheryProto.FisheryTypeProto.SEASONAL)
            .id!;

    /// <summary>Opens every fishery for which the player has come far enough.</summary>
    public void OpenWhatIsDue()
    {
        foreach (var fishery in World.Content.Fisheries)
        {
            if (
                IsOpen(fishery.id!)
                || fishery.type == FisheryProto.FisheryTypeProto.SEASONAL
                || Player.Profile.Level < fishery.minimalLevel!.level
                || Player.Profile.CaughtFish < (fishery.requirements?.fishCaughtNumber ?? 0)
            )
                continue;
            if (Closed.Remove(fishery.id!, out var visited))
            {
                Fisheries[fishery.id!] = visited;
                LastOpened = Newest;
                continue;
            }
            Open(fishery);
            var message = new UnlockedFisheryMessage { fisheryId = fishery.id };
            if (World.Content.Packs.Find(fishery.unlockReward) is { } pack)
                message.reward = Player.RewardBook.Make(pack.packElements, "UnlockedFishery");
            Player.Send(message);
        }
    }

    void Open(FisheryProto fishery)
    {
        Fisheries[fishery.id!] = new() { Lure = fishery.defaultLure! };
        LastOpened = fishery.id!;
        Player.Did(new(DeedKind.WaterOpened, fishery.id!) { Water = fishery.id });
        if (Player.LureBox.Find(fishery.defaultLure) is not { Amount: > 0 })
            Player.LureBox.Add(fishery.defaultLure!, 1);
        foreach (var rod in World.Content.Rods.Where(rod => rod.isDefault && rod.fishery == fishery.id))
            Player.RodRack.Add(Player.RodRack.Draw(rod));
    }

    /// <summary>It is not the player's newest water: whatever asks for that goes by what stays.</summary>
    public void OpenForSeason(string id)
    {
        if (IsOpen(id) || World.Content.Fisheries.Find(id) is not { } fishery)
            return;
        var newest = LastOpened;
        if (Closed.Remove(id, out var visited))
            Fisheries[id] = visited;
        else
            Open(fishery);
        LastOpened = newest;
        Player.Send(new UnlockedFisheryMessage { fisheryId = id });
    }

    public void CloseAfterSeason(string id)
    {
        if (!Fisheries.Remove(id, out var visited))
            return;
        Closed[id] = visited;
        if (Current == id)
            Current = LastOpened;
    }

    public void GoTo(string? fishery)
    {
        RefusedException.Unless(fishery != null && IsOpen(fishery), $"no way to \"{fishery}\"");
        Current = fishery!;
    }

    /// <summary>A lure of another water takes the player there.</summary>
    public void EquipLure(string? id)
    {
        var (lure, _) = Player.LureBox.Owned(id);
        RefusedException.Unless(IsOpen(lure.fisheryId!), "the lure is for a water that is still closed");
        Fisheries[lure.fisheryId!].Lure = lure.id!;
        Current = lure.fisheryId!;
    }

    public override void Tell(PlayerInfo info)
    {
        info.currentFishery = Current;
        info.lastUnlockedFishery = LastOpened;
        // A new water brings its licence along.
        Player.Licences.Tell(info);
        foreach (var (id, visited) in Fisheries)
        {
            var gear = World.Content.Fisheries[id].eqId;
            var fishery = new Fishery
            {
                fisheryId = id,
                extendedGearInfo = new() { gearId = gear },
            };
            fishery.caughtFish.AddRange(visited.CaughtFish);
            fishery.caughtBosses.AddRange(
                World.Content.Fisheries[id].bossesData.ConvertAll(boss => boss.bossId!).Intersect(visited.CaughtFish)
            );
            info.fisheries.Add(fishery);
        }
        // Told even when empty: without it the client hides every fish.
        info.activationElements.Add(new() { type = ActivationElementCollectionInfo.Type.FISH });
        info.equipment ??= new();
        info.equipment.extendedGearId = Here.eqId;
        info.equipment.ending = Fisheries[Current].Lure;
    }
}
