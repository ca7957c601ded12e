using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Player;

/// <summary>
/// What the player carries and what he has caught, as the server has told it, kept on this machine. At the next login
/// the server leaves out what is still the same.
/// </summary>
public sealed class PlayerInfoCache
{
    const string PLAYER_INFO_CACHE_PATH = "playerInfoCache.dat";
    const string TAG = "PlayerInfoCache";

    PlayerInfo known = new();
    bool isChanged;
    bool isDeleted;

    /// <summary>Asks for the profile, and says what is known of it.</summary>
    public MyProfileRequest CreateRequest()
    {
        known = TryGet() ?? new();
        var request = new MyProfileRequest();
        if (known.backpack is { } backpack)
            request.backpackHash = ProfileDigest.Of(backpack);
        if (known.fisheries.Count > 0)
            request.fisheriesHash = ProfileDigest.Of(known.fisheries);
        return request;
    }

    /// <summary>Puts in what the server has left out, and keeps what it has sent.</summary>
    public void Complete(PlayerInfo profile)
    {
        if (profile.backpack is null)
            profile.backpack = known.backpack;
        else
            (known.backpack, isChanged) = (profile.backpack, true);
        if (profile.fisheries.Count == 0)
            profile.fisheries.AddRange(known.fisheries);
        else
        {
            known.fisheries.Clear();
            known.fisheries.AddRange(profile.fisheries);
            isChanged = true;
        }
    }

    /// <summary>Something has changed while the player plays.</summary>
    public void Update(PlayerInfo news)
    {
        if (news.backpack is { } backpack)
            Update(known.backpack ??= new(), backpack);
        foreach (var fishery in news.fisheries)
            Update(fishery);
        isChanged |= news.backpack is not null || news.fisheries.Count > 0;
    }

    /// <summary>A file that has missed the last changes does no harm: the server then sends everything.</summary>
    public void SaveCache()
    {
        if (!isChanged || isDeleted)
            return;
        isChanged = false;
        Files.Write(PLAYER_INFO_CACHE_PATH, known.ToBytes());
    }

    /// <summary>Nothing is kept from now on.</summary>
    public void DeleteCurrentCache()
    {
        isDeleted = true;
        Files.Delete(PLAYER_INFO_CACHE_PATH);
    }

    static PlayerInfo? TryGet()
    {
        try
        {
            return Files.Read(PLAYER_INFO_CACHE_PATH) is { } file ? ProtoMessage.Parse<PlayerInfo>(file) : null;
        }
        catch (ProtoException e)
        {
            Log.Info($"What was kept of the player is unreadable, and begins anew: {e.Message}", TAG);
            return null;
        }
    }

    static void Update(Backpack known, Backpack news)
    {
        UpdateList(known.buffs, news.buffs, buff => buff.id);
        UpdateList(known.boosters, news.boosters, booster => booster.id);
        UpdateList(known.lures, news.lures, lure => lure.id);
        UpdateList(known.rods, news.rods, rod => rod.rodInstanceInfo?.instanceId);
    }

    void Update(Fishery news)
    {
        if (known.fisheries.Find(each => each.fisheryId == news.fisheryId) is not { } fishery)
        {
            known.fisheries.Add(news);
            return;
        }
        UpdateList(fishery.caughtFish, news.caughtFish, fish => fish);
        UpdateList(fishery.caughtBosses, news.caughtBosses, boss => boss);
        fishery.extendedGearInfo = news.extendedGearInfo ?? fishery.extendedGearInfo;
    }

    /// <summary>Each stays in its place; what is new comes last.</summary>
    static void UpdateList<T, TKey>(List<T> known, List<T> news, Func<T, TKey> keyOf)
    {
        // The first profile and what is kept of it are the same lists.
        if (known == news)
            return;
        foreach (var item in news)
        {
            var at = known.FindIndex(each => Equals(keyOf(each), keyOf(item)));
            if (at < 0)
                known.Add(item);
            else
                known[at] = item;
        }
    }
}
