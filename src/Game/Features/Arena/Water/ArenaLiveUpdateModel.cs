using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

/// <summary>Everybody who fishes in the arena, and who of them is seen on the water now.</summary>
public sealed class ArenaLiveUpdateModel : UpdatableModel
{
    /// <summary>Somebody has done something there.</summary>
    readonly record struct LivePlayerEntry(float Timestamp, int PlayerId);

    Dictionary<int, PlayerProfileModel> participants = [];
    readonly List<LivePlayerEntry> queue = [];
    readonly List<int> visible = [];
    int numberOfVisiblePlayers;
    float presentDuration;

    /// <summary>In the order in which they have come.</summary>
    public IReadOnlyList<PlayerProfileModel> VisiblePlayers => [.. visible.Select(id => participants[id])];

    /// <summary>Who is seen stays, if he is still among them.</summary>
    public void Setup(List<PlayerGeneralInfo> players, float seconds)
    {
        participants = players
            .DistinctBy(player => player.playerId)
            .ToDictionary(player => player.playerId, player => new PlayerProfileModel(player));
        presentDuration = seconds;
        queue.RemoveAll(entry => !participants.ContainsKey(entry.PlayerId));
        visible.RemoveAll(id => !participants.ContainsKey(id));
        NotifyChanged();
    }

    public void Update(ArenaLiveUpdateNotification notification, float now)
    {
        if (!participants.ContainsKey(notification.playerId))
            return;
        queue.Add(new(now, notification.playerId));
        if (SyncVisiblePlayers())
            NotifyChanged();
    }

    /// <summary>In each frame.</summary>
    public void Update(float now)
    {
        if (queue.Count == 0)
            return;
        bool hasChanged = false;
        for (int i = queue.Count - 1; i >= 0; i--)
            if (queue[i].Timestamp + presentDuration < now)
            {
                hasChanged |= visible.Remove(queue[i].PlayerId);
                queue.RemoveAt(i);
            }
        if (SyncVisiblePlayers() | hasChanged)
            NotifyChanged();
    }

    /// <summary>Who waits longest comes first.</summary>
    bool SyncVisiblePlayers()
    {
        int before = visible.Count;
        foreach (var entry in queue)
            if (visible.Count < numberOfVisiblePlayers && !visible.Contains(entry.PlayerId))
                visible.Add(entry.PlayerId);
        return visible.Count > before;
    }

    public bool ShouldBeRemoved(PlayerProfileModel player) => !visible.Contains(player.PlayerId);

    /// <summary>None for somebody of whom the server has told nothing.</summary>
    public PlayerProfileModel? GetPlayer(long id) => participants.GetValueOrDefault((int)id);

    public void SetNumberOfVisiblePlayers(int places) => numberOfVisiblePlayers = places;

    public void Clear()
    {
        queue.Clear();
        visible.Clear();
    }
}
