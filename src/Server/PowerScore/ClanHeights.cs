using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.PowerScore;

/// <summary>The highest league in which the player has helped his clan. It stays, whatever becomes of the clan.</summary>
public sealed class ClanHeights : PlayerPart, IPower
{
    public string Best { get; set; } = "";

    public PowerScoreFactor Factor => PowerScoreFactor.CLAN_LEAGUES;

    public double Power => Worth(Best);

    public override void Hear(Deed deed)
    {
        if (Player.Membership.Clan != 0 && Worth(Player.ClanLeague.LeagueId) > Worth(Best))
            Best = Player.ClanLeague.LeagueId;
    }

    double Worth(string league) =>
        Formula.SettingsOf(World.Content).clanLeaguesSettings is { enabled: true } settings
            ? settings.pointWeight * (settings.leagueWeights.Find(each => each.leagueId == league)?.weight ?? 0)
            : 0;
}
