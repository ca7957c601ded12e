using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Duels;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Vanity;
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
    bool wasEventWindowSeen;
    ILoadEntry? avatar;

    public PlayerProfileModel() => BestFish.Register(NotifyChanged);

    /// <param name="info">None of somebody whom the server does not name: he keeps his place in a list.</param>
    public PlayerProfileModel(PlayerGeneralInfo? info) => Update(info ?? new());

    public PlayerProfileModel(PlayerGeneralInfo? info, PlayerLastActivityModel? lastActivity)
        : this(info) => LastActivityModel = lastActivity;

    /// <summary>Somebody of whom only the face is known.</summary>
    public PlayerProfileModel(AssetBundleEntryModel avatar) =>
        (Avatar, LastActivityModel) = (avatar.ToDefaultEntry(), new());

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

    /// <summary>None before the first duel.</summary>
    public LeagueContentModel? League => LiveContent.FindLeague(leagueId);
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
    public SimpleClanModel Clan { get; } = new();
    public bool IsInClan => Clan.HasClan;
    public string ClanName => Clan.Name;
    public long ClanId => Clan.ClanId;
    public ClanAvatarContentModel? ClanAvatar => Clan.Avatar;

    /// <summary>Of the league in which his clan has last played.</summary>
    public AssetBundleEntryModel? ClanSeasonLeagueFrameIcon => Clan.Frame;

    /// <summary>Where the matches of his clan have brought it.</summary>
    public ClanLeagueContentModel? LegacyClanLeague { get; private set; }

    /// <summary>None for a player of whom nobody asked.</summary>
    public PlayerLastActivityModel? LastActivityModel { get; private set; }
    public CustomerSupportModel CustomerSupportModel { get; } = new();
    public bool WasEventWindowSeen => wasEventWindowSeen;
    public PowerScorePointsModel PowerScoreModel { get; } = new(0);
    public bool IsPowerScoreEnabled => PowerScoreModel.PowerScoreEnabled;
    public FishRecordModel BestFish { get; } = new();
    public LureModel? BestFishLure { get; private set; }

    /// <summary>The face that he has chosen, else the one he was given.</summary>
    public ILoadEntry Avatar
    {
        get => VanityItemAvatar?.Graphic?.ToDefaultEntry() ?? avatar ?? DefaultAvatar;
        set
        {
            Lock();
            avatarId = "";
            avatar = value;
            Unlock();
        }
    }
    public VanityItemAvatarContentModel? VanityItemAvatar => LiveContent.GetVanityItemAvatar(avatarId);

    /// <summary>He has chosen a face himself.</summary>
    public bool HasVanityAvatar =>
        VanityItemAvatar is { Graphic: not null } chosen && chosen != LiveContent.DefaultAvatar;
    public bool UseFacebookAvatar => facebookUserId.Length > 0 && !HasVanityAvatar;
    public VanityItemAvatarFrameContentModel? VanityItemAvatarFrame =>
        LiveContent.GetVanityItemAvatarFrame(avatarFrameId);
    public bool HasVanityAvatarFrame => VanityItemAvatarFrame is { Graphic: not null };
    public CountryContentModel? CountryModel =>
        string.Equals(field?.CountryCode, country, StringComparison.OrdinalIgnoreCase)
            ? field
            : field = LiveContent.GetCountry(country);
    public AssetBundleEntryModel? FlagBundle =>
        CountryModel?.FlagBundle ?? AssetBundleEntryModel.GetFlagAssetBundleEntry(country);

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
        LegacyClanLeague = LiveContent.GetClanLeagueFor(info.prestigePoints);
        Clan.Update(
            info.clanId,
            info.clanName ?? "",
            info.clanBadgeSpecified ? LiveContent.FindClanAvatar(info.clanBadge) : null,
            LiveContent.GetClanFrame(
                LiveContent.FindClanSeasonLeague(info.lastKnownClanSeasonId, info.lastKnownClanSeasonLeagueId),
                LegacyClanLeague
            )
        );
        PowerScoreModel.Update(info.powerScore);
        Unlock();
    }

    public void Update(PlayerInfo info) => InternalUpdate(info);

    public void Update(string botName) => UpdateValue(ref name, botName);

    public void NotifyClanKickOut()
    {
        Clan.Clear();
        NotifyChanged();
    }

    public void UpdateLastActivityInfo(PlayerLastActivityModel? lastActivity)
    {
        if (LastActivityModel == lastActivity)
            return;
        LastActivityModel = lastActivity;
        NotifyChanged();
    }

    /// <summary>All species that he has caught.</summary>
    public IReadOnlyCollection<string> CaughtSpecies => fishRecords.Keys;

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
        // Some servers tell them only with the card.
        var statistics = info.vanityStats.Count > 0 ? info.vanityStats : info.vanityItemsPublicInfo?.stats ?? [];
        if (statistics.Count > 0)
            UpdateVanityStats(statistics);
        if (info.customerSupportInfo is { } support)
            CustomerSupportModel.Update(support);
        Unlock();
    }

    /// <summary>Nobody is without a face.</summary>
    static ILoadEntry DefaultAvatar => LiveContent.DefaultAvatar?.Graphic?.ToDefaultEntry() ?? LoadEntry.EmptyLoadEntry;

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
