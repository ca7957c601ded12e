using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using Tarnhook.Rules.People;

namespace Tarnhook.Design.Friends;

/// <summary>Writes what friends say, and what it brings to name who has invited one.</summary>
sealed class FriendTables : IContentPart
{
    const int MostFriends = 50;

    public void Write(ContentDraft draft)
    {
        draft.Root.settings!.maxFriendsCount = MostFriends;
        draft.Root.viralitySettings = new()
        {
            id = "friends",
            enabled = true,
            reward = draft.Pack(
                "friends.invited",
                ContentDraft.RewardPearls(10),
                ContentDraft.Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", 3)
            ),
        };
        foreach (var (kind, lines) in FriendLines.All)
        foreach (var (number, line) in lines.Index())
            draft.Text(FriendLines.Key(kind, number), line);
    }
}
