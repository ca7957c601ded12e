using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans
{
    /// <summary>The clan that the player belongs to.</summary>
    public sealed class Membership : PlayerPart
    {
        /// <summary>Its number; 0 while he has none.</summary>
        public int Clan { get; set; }

        [Command("Makes the player a member of this clan: 1 to 40, or 0 for none")]
        public void Join(int clan = 1) => Clan = People.Clan.Find(clan)?.Id ?? 0;

        public override void Describe(PlayerGeneralInfo info)
        {
            if (People.Clan.Find(Clan) is { } found)
                (info.clanId, info.clanName, info.clanBadge) = (Clan, found.Name, found.Badge);
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Clans.Membership Membership => Part<Clans.Membership>();
    }
}
