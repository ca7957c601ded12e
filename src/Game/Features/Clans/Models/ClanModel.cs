using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Clans;

/// <summary>What somebody is in his clan; the lower number stands higher.</summary>
public enum RoleInClan
{
    Leader = 1,
    Coleader = 2,
    Elder = 3,
    Member = 4,
    ExMember = 5,
}

/// <summary>Who can come in.</summary>
public enum TypeOfClan
{
    Open = 1,
    Invite = 2,
}

/// <summary>Who may do what in a clan, and how that is called.</summary>
public static class ClanModelHelper
{
    public static string GetTranslation(TypeOfClan type) =>
        type switch
        {
            TypeOfClan.Open => "clanTypeOpen",
            TypeOfClan.Invite => "clanTypInvite",
            _ => throw new ArgumentException($"Wrong clan type {type}", nameof(type)),
        };

    public static string GetTranslation(RoleInClan role) =>
        role switch
        {
            RoleInClan.Leader => "clanRoleLeader",
            RoleInClan.Coleader => "clanRoleColeader",
            RoleInClan.Elder => "clanRoleElder",
            RoleInClan.Member => "clanRoleMember",
            RoleInClan.ExMember => " ",
            _ => throw new ArgumentException($"Wrong clan role {role}", nameof(role)),
        };

    public static bool CanEditClan(RoleInClan role) => role is RoleInClan.Leader or RoleInClan.Coleader;

    public static bool CanEditBoard(RoleInClan role) => CanEditClan(role);

    public static RoleInClan GetHigherRole(RoleInClan role) =>
        role is > RoleInClan.Leader and <= RoleInClan.Member
            ? role - 1
            : throw new ArgumentException($"Wrong clan role {role}", nameof(role));

    public static RoleInClan GetLowerRole(RoleInClan role) =>
        role is >= RoleInClan.Leader and < RoleInClan.Member
            ? role + 1
            : throw new ArgumentException($"Wrong clan role {role}", nameof(role));

    /// <summary>Whoever makes a co-leader the leader steps back himself.</summary>
    public static bool CanPromote(RoleInClan own, RoleInClan target) =>
        own switch
        {
            RoleInClan.Leader => target > RoleInClan.Leader,
            RoleInClan.Coleader => target is RoleInClan.Elder or RoleInClan.Member,
            RoleInClan.Elder => target == RoleInClan.Member,
            _ => false,
        };

    public static bool CanDemote(RoleInClan own, RoleInClan target) =>
        own switch
        {
            RoleInClan.Leader => target is RoleInClan.Coleader or RoleInClan.Elder,
            RoleInClan.Coleader => target == RoleInClan.Elder,
            _ => false,
        };

    public static bool CanDiscard(RoleInClan own, RoleInClan target) =>
        own switch
        {
            RoleInClan.Leader => true,
            RoleInClan.Coleader => target is RoleInClan.Elder or RoleInClan.Member,
            _ => false,
        };
}

/// <summary>Somebody in a clan.</summary>
public sealed record ClanMemberModel(
    int Place,
    RoleInClan Role,
    int Donations,
    PlayerProfileModel Profile,
    bool IsChampion
) : IModel
{
    public bool IsMe => Profile.IsCurrentPlayer;
}

/// <summary>Somebody who wants to come in.</summary>
/// <param name="ExpireTime">When he has asked.</param>
public sealed record ClanApplicationModel(int Id, PlayerProfileModel Player, TimeModel ExpireTime) : IModel;

/// <summary>A clan: its sign, its people, and for the own one the chest.</summary>
public sealed class ClanModel : UpdatableModel
{
    readonly TimerTask donationTimer;

    /// <summary>What the player is writing for the wall, and has not sent yet.</summary>
    public string Draft { get; set; } = "";

    public ClanModel()
    {
        Chest = new();
        donationTimer = TimerTask.Create(NotifyChanged, "ClanModelTimer-nextDonation", this);
    }

    public ClanModel(ClanInfo info)
        : this() => Update(info);

    public long Id { get; private set; }
    public string Name { get; private set; } = "";
    public int MembersCount { get; private set; }
    public int MembersLimit { get; private set; }
    public TypeOfClan Type { get; private set; } = TypeOfClan.Open;
    public int DonationsByWeek { get; private set; }

    /// <summary>Who has given most stands first.</summary>
    public IReadOnlyList<ClanMemberModel> Members { get; private set; } = [];
    public ClanChestModel Chest { get; }
    public ClanAvatarContentModel? Avatar { get; private set; }

    public CountryContentModel? Country { get; private set; }

    /// <summary>Who joins needs so much.</summary>
    public long PowerScoreRequiredToJoinClan { get; private set; }

    /// <summary>Those who wait to be let in.</summary>
    public IReadOnlyList<ClanApplicationModel> Applications { get; private set; } = [];
    public ClanBoardModel Board { get; } = new();

    /// <summary>It plays in it, or has done so last.</summary>
    public ClanSeasonLeagueContentModel? League { get; private set; }
    public AssetBundleEntryModel? Frame { get; private set; }
    public int PrestigePoints { get; private set; }

    /// <summary>Where its matches have brought it.</summary>
    public ClanLeagueContentModel? LegacyLeague => LiveContent.GetClanLeagueFor(PrestigePoints);
    public long PowerScore { get; private set; }
    public string Description { get; private set; } = "";

    /// <summary>The player waits for an answer.</summary>
    public bool ApplicationSend { get; private set; }

    /// <summary>Until the player can ask for cards again.</summary>
    public TimeModel? NextDonation { get; private set; }
    public bool CanRequestDonation => NextDonation is not { IsFinished: false };
    public bool IsFull => MembersCount >= MembersLimit;
    public ClanMemberModel? Me => Members.FirstOrDefault(member => member.IsMe);

    /// <summary>Its sign in the frame of its league.</summary>
    public ClanAvatarModel CreateBadge() => new(new(Id, Name, Avatar, Frame));

    public void Update(ClanInfo info)
    {
        Id = info.id;
        Name = info.name ?? "";
        (MembersCount, MembersLimit) = (info.members, info.membersLimit);
        Description = ClanTexts.Read(info.description);
        Avatar = LiveContent.FindClanAvatar(info.badge);
        League = LiveContent.FindClanSeasonLeague(info.lastKnownClanSeasonId, info.lastKnownClanSeasonLeagueId);
        Country = LiveContent.GetCountry(info.location);
        // One that lets nobody in may still invite.
        Type = info.type == ClanType.OPEN ? TypeOfClan.Open : TypeOfClan.Invite;
        ApplicationSend = info.applicationSend;
        (PowerScore, PrestigePoints) = (info.powerScore, info.prestigePoints);
        Frame = LiveContent.GetClanFrame(League, LegacyLeague);
        NotifyChanged();
    }

    public void Update(DetailedClanInfo info)
    {
        Lock();
        Update(info.overallInfo!);
        DonationsByWeek = info.donationsByWeek;
        PowerScoreRequiredToJoinClan = info.requiredPowerScore;
        var seen = info.membersLastActivityInfo.ToLookup(each => each.playerId);
        Members =
        [
            .. info
                .members.OrderBy(member => member.place)
                .Select(member => new ClanMemberModel(
                    member.place,
                    (RoleInClan)member.role,
                    member.donations,
                    new(
                        member.info!,
                        seen[member.info!.id].FirstOrDefault() is { } last ? new PlayerLastActivityModel(last) : null
                    ),
                    member.isClanChampion
                )),
        ];
        Unlock();
    }

    public void Update(GetMyClanInfoReply reply)
    {
        Lock();
        Update(reply.info!);
        if (reply.timeToNextLureRequestSpecified)
            UpdateDonation(reply.timeToNextLureRequest);
        Chest.Update(Members, reply.chest);
        Unlock();
    }

    public void Update(IEnumerable<ClanApplicationInfo> applications)
    {
        Applications = [.. applications.Select(Read)];
        NotifyChanged();
    }

    public void AddApplication(ClanApplicationInfo application)
    {
        Applications = [.. Applications.Where(each => each.Id != application.id), Read(application)];
        NotifyChanged();
    }

    /// <param name="more">Who else has come meanwhile; some servers name again who has waited before.</param>
    public void OnApplicationsConsider(int id, IReadOnlyList<ClanApplicationInfo> more)
    {
        var known = more.Select(each => each.id).Append(id).ToHashSet();
        Applications = [.. Applications.Where(each => !known.Contains(each.Id)), .. more.Select(Read)];
        NotifyChanged();
    }

    static ClanApplicationModel Read(ClanApplicationInfo each) =>
        new(each.id, new(each.playerInfo), TimeModel.FromSecondsFromNowPast(each.lifeTime));

    public void Update(ClanChestInfo chest)
    {
        Chest.Update(Members, chest);
        NotifyChanged();
    }

    public void UpdateDonation(int timeToNext)
    {
        NextDonation = timeToNext > 0 ? TimeModel.FromSecondsFromNow(timeToNext) : null;
        donationTimer.Schedule(timeToNext);
        NotifyChanged();
    }

    public void NotifyApplicationsSend()
    {
        ApplicationSend = true;
        NotifyChanged();
    }

    public override void Dispose()
    {
        base.Dispose();
        donationTimer.Dispose();
    }
}

/// <summary>What others say travels as a key, with a name behind a bar: everybody reads it in his own language.</summary>
static class ClanTexts
{
    public static string Read(string? text) => Said.Read(text);
}
