using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Inbox;

/// <summary>A message from a friend, as a list of friends shows it.</summary>
public sealed class InboxFriendMessageModel(FriendMessageInfo info) : IModel
{
    readonly InboxMessageModel message = new(info);

    public PlayerProfileModel FriendModel => message.Sender;
    public string Message => message.Text;
    public TimeModel MessageTime { get; } = TimeModel.FromSecondsFromNowPast(info.secondsSinceCreation);
}
