using System.Text.Json;
using Tarnhook.Debug;
using Tarnhook.Features.Clans;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public TestClanManager TestClanManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Clans
{
    /// <summary>For makers: each request about clans by hand, and what the server answers.</summary>
    public sealed class TestClanManager : AbstractRequestGameManager
    {
        static readonly JsonSerializerOptions readable = new() { WriteIndented = true };

        [Cheat(CheatTab.FEATURES, 70, "GetMyClanInfoRequest")]
        public Task<string> GetClan() => Ask<GetMyClanInfoReply>(new GetMyClanInfoRequest());

        [Cheat(CheatTab.FEATURES, 71, "SearchForClanRequest")]
        public Task<string> FindClan(string name = "") =>
            Ask<SearchForClanReply>(new SearchForClanRequest { name = name });

        [Cheat(CheatTab.FEATURES, 72, "CreateClanRequest")]
        public Task<string> CreateClan(
            string name = "Test clan",
            string description = "",
            int badge = -1,
            int location = -1,
            ClanType type = ClanType.OPEN
        ) =>
            Ask<CreateClanReply>(
                new CreateClanRequest
                {
                    name = name,
                    description = description,
                    badge = badge,
                    location = location,
                    type = type,
                    priceId = Content.LiveContent.ClanSettings.CreatePrice.Prices[0].Id,
                }
            );

        [Cheat(CheatTab.FEATURES, 73, "EditClanRequest")]
        public Task<string> EditClan(
            string description = "",
            int badge = -1,
            int location = -1,
            [From(nameof(ClanTypes))] string type = ""
        )
        {
            var request = new EditClanRequest();
            if (description.Length > 0)
                request.description = description;
            if (badge > 0)
                request.badge = badge;
            if (location > 0)
                request.location = location;
            if (type.Length > 0)
                request.type = type.Named<ClanType>();
            return Ask<EditClanReply>(request);
        }

        static IEnumerable<string> ClanTypes => Enum.GetNames<ClanType>();

        [Cheat(CheatTab.FEATURES, 74, "ClanEventsRequest")]
        public Task<string> GetClanEvents() => Ask<ClanEventsReply>(new ClanEventsRequest());

        [Cheat(CheatTab.FEATURES, 75, "JoinClanRequest")]
        public Task<string> JoinClan(int clanId = 1) => Ask<JoinClanReply>(new JoinClanRequest { clanId = clanId });

        [Cheat(CheatTab.FEATURES, 76, "LeaveClanRequest")]
        public Task<string> LeaveClan() => Ask<LeaveClanReply>(new LeaveClanRequest());

        [Cheat(CheatTab.FEATURES, 77, "ChangeClanMemberRoleRequest")]
        public Task<string> ChangeRole(string player = "", ClanRole role = ClanRole.ELDER) =>
            Ask<ChangeClanMemberRoleReply>(new ChangeClanMemberRoleRequest { id = player, newRole = role });

        [Cheat(CheatTab.FEATURES, 78, "DemoteLeaderRequest")]
        public Task<string> DemoteLeader(ClanRole role = ClanRole.CO_LEADER) =>
            Ask<DemoteLeaderReply>(new DemoteLeaderRequest { newRole = role });

        [Cheat(CheatTab.FEATURES, 79, "KickClanMemberRequest")]
        public Task<string> KickPlayer(string player = "") =>
            Ask<KickClanMemberReply>(new KickClanMemberRequest { id = player });

        [Cheat(CheatTab.FEATURES, 80, "ApplyToClanRequest")]
        public Task<string> ApplyToClan(int clanId = 1, string message = "") =>
            Ask<ApplyToClanReply>(new ApplyToClanRequest { clanId = clanId, message = message });

        [Cheat(CheatTab.FEATURES, 81, "GetClanApplicationsRequest")]
        public Task<string> GetApplications() => Ask<GetClanApplicationsReply>(new GetClanApplicationsRequest());

        [Cheat(CheatTab.FEATURES, 82, "ConsiderApplicationRequest")]
        public Task<string> ConsiderApplication(int application = 1, bool isAccepted = true) =>
            Ask<ConsiderApplicationReply>(new ConsiderApplicationRequest { id = application, accepted = isAccepted });

        [Cheat(CheatTab.FEATURES, 83, "AddHooksToChest")]
        public void AddExtraHooks(uint hooks = 1) => SendNotification(new AddHooksToChest { amount = hooks });

        [Cheat(CheatTab.FEATURES, 84, "OpenClanChestRequest")]
        public Task<string> ClaimChest() => Ask<OpenClanChestReply>(new OpenClanChestRequest());

        [Cheat(CheatTab.FEATURES, 89, "SetClanPrestigePoints")]
        public void SetPrestigePoints(int prestigePoints = 100) =>
            SendNotification(new SetClanPrestigePoints { prestigePoints = prestigePoints });

        async Task<string> Ask<T>(ProtoMessage request)
            where T : ProtoMessage
        {
            var reply = await SendRequest<T>(request);
            return $"{typeof(T).Name}\n{JsonSerializer.Serialize(reply, readable)}";
        }
    }
}
