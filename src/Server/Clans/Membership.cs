using Tarnhook.Protocol;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans
{
    /// <summary>The clan that the player belongs to.</summary>
    public sealed class Membership : PlayerPart
    {
        /// <summary>Its number; 0 while he has none.</summary>
        public int Clan { get; set; }

        public override void Describe(PlayerGeneralInfo info)
        {
            if (Clan > 0)
                (info.clanId, info.clanName) = (Clan, People.Clan.All.FirstOrDefault(each => each.Id == Clan)?.Name);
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
