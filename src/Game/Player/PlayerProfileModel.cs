using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.PowerScore;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>What anybody may know of a player.</summary>
public partial class PlayerProfileModel : UpdatableModel
{
    readonly Dictionary<string, FishRecordModel> fishRecords = [];
    string id = "";
    string name = "";
    string country = "";
    int rank;
    string facebookUserId = "";
    int caughtFishAmount;
    int lureUpgradesAmount;
    FisheryContentModel? lastUnlockedFishery;
    int trophies;
    string leagueId = "";
    int level;
    int playerId;
    string avatarId = "";
    string avatarFrameId = "";
    string botVisualsId = "";
    string clanName = "";
    long clanId;
    bool wasEventWindowSeen;

    public PlayerProfileModel() => BestFish.Register(NotifyChanged);

    public PlayerProfileModel(PlayerGeneralInfo info) => Update(info);

    public string Id => id;
    public string Name => name;

    /// <summary>Two letters, or "--".</summary>
    public string Country => country;
    public int Rank => rank;
    public string FacebookUserId => facebookUserId;
    public int CaughtFishAmount => caughtFishAmount;
    public int LureUpgradesAmount => lureUpgradesAmount;
    public FisheryContentModel? LastUnlockedFishery => lastUnlockedFishery;
    public int Trophies => trophies;
    public string LeagueId => leagueId;
    public int LegendaryTrophies { get; private set; }
    public int DuelWins { get; private set; }
    public int DuelLoses { get; private set; }
    public int DuelDraws { get; private set; }
    public int DuelsPlayed => DuelWins + DuelLoses + DuelDraws;
    public virtual int Level => level;
    public int PlayerId => playerId;
    public string AvatarId => avatarId;
    public string AvatarFrameId => avatarFrameId;
    public string? BotVisualsId => botVisualsId.Length > 0 ? botVisualsId : null;
    public bool IsBot => botVisualsId.Length > 0;
    public bool IsInClan => clanId != 0;
    public string ClanName => clanName;
    public long ClanId => clanId;
    public bool WasEventWindowSeen => wasEventWindowSeen;
    public PowerScorePointsModel PowerScoreModel { get; } = new(0);
    public bool IsPowerScoreEnabled => PowerScoreModel.PowerScoreEnabled;
    public FishRecordModel BestFish { get; } = new();
    public LureModel? BestFishLure { get; private set; }

    /// <summary>His best fish.</summary>
    public ILoadEntry Avatar =>
        LoadEntry.CreateFromResource(BestFish.Fish?.SmallIcon?.DefaultModel.Path ?? "fish/perch-icon");
    public AssetBundleEntryModel? FlagBundle => AssetBundleEntryModel.GetFlagAssetBundleEntry(country);

    /// <summary>It is the player who sits here.</summary>
    public bool IsCurrentPlayer => id.Length > 0 && id == PlayerManager.PlayerId;

    public void Update(PlayerGeneralInfo info)
    {
        Lock();
        UpdateValue(ref id, info.id ?? "");
        UpdateValue(ref name, info.name ?? "");
        UpdateValue(ref country, info.country ?? "");
        UpdateValue(ref rank, info.rank);
        UpdateValue(ref facebookUserId, info.facebookUserId);
        UpdateValue(ref trophies, info.throphies);
        UpdateValue(ref leagueId, info.leagueId ?? "");
        UpdateValue(ref level, info.level);
        UpdateValue(ref playerId, info.playerId);
        UpdateValue(ref avatarId, info.avatarId);
        UpdateValue(ref avatarFrameId, info.avatarFrameId);
        UpdateValue(ref botVisualsId, info.botVisualsId);
        UpdateValue(ref clanName, info.clanName);
        UpdateValue(ref clanId, info.clanId);
        PowerScoreModel.Update(info.powerScore);
        Unlock();
    }

    public void Update(PlayerInfo info) => InternalUpdate(info);

    public void Update(string botName) => UpdateValue(ref name, botName);

    public void NotifyClanKickOut()
    {
        clanName = "";
        clanId = 0;
        NotifyChanged();
    }

    public FishRecordModel? GetFishRecord(string fishId) => fishRecords.GetValueOrDefault(fishId);

    internal void InternalUpdate(PlayerInfo info)
    {
        Lock();
        if (info.generalInfo is { } general)
            Update(general);
        if (info.caughtFishAmountSpecified)
            UpdateValue(ref caughtFishAmount, info.caughtFishAmount);
        if (info.lureUpgradesAmountSpecified)
            UpdateValue(ref lureUpgradesAmount, info.lureUpgradesAmount);
        if (info.lastUnlockedFisherySpecified && LiveContent.GetFishery(info.lastUnlockedFishery, true) is { } newest)
            UpdateValue(ref lastUnlockedFishery, newest);
        if (info.wasEventWindowSeenSpecified)
            UpdateValue(ref wasEventWindowSeen, info.wasEventWindowSeen);
        if (info.duelsInfo is { } duels)
            (DuelWins, DuelLoses, DuelDraws, LegendaryTrophies) = (
                duels.noOfWins,
                duels.noOfLosses,
                duels.noOfDraws,
                duels.legendaryTrophies
            );
        UpdateRecords(info);
        Unlock();
    }

    void UpdateRecords(PlayerInfo info)
    {
        if (info.bestFish is { } best && LiveContent.GetFish(best.fishId, canBeNull: true) is { } fish)
        {
            BestFish.Update(best);
            BestFishLure = fish.Lure is { } lure ? new(lure) : null;
        }
        foreach (var instance in info.fishRecords)
            if (LiveContent.GetFish(instance.fishId, canBeNull: true) is not null)
                (fishRecords[instance.fishId!] = new()).Update(instance);
    }
}
