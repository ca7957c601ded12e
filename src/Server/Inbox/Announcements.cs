using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Inbox;

/// <summary>What the player is told on his main screen, until he has seen it.</summary>
public sealed class Announcements : PlayerPart
{
    /// <summary>Title and text by the id.</summary>
    public Dictionary<string, string[]> Waiting { get; set; } = [];

    [Command("Says something on the main screen")]
    public void Say(string title, string text)
    {
        Waiting[title] = [title, text];
        Greet();
    }

    public override void Greet()
    {
        if (Waiting.Count == 0)
            return;
        var message = new BackendPopupsNotification();
        foreach (var (id, said) in Waiting)
            message.popups.Add(
                new()
                {
                    id = id,
                    title = said[0],
                    description = said[1],
                    icon = new() { bundleName = "icons", assetName = "inbox" },
                }
            );
        Player.Send(message);
    }
}

/// <summary>Hears what has been seen.</summary>
public sealed class AnnouncementHandler : Handler
{
    public void See(Player player, BackendPopupSeenNotification message) =>
        player.Part<Announcements>().Waiting.Remove(message.id ?? "");
}
