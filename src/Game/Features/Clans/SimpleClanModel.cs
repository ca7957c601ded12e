using Tarnhook.Assets;
using Tarnhook.Content;

namespace Tarnhook.Features.Clans;

/// <summary>What a player's profile says of his clan.</summary>
public sealed class SimpleClanModel : UpdatableModel
{
    public SimpleClanModel() { }

    public SimpleClanModel(long id, string name, ClanAvatarContentModel? avatar, AssetBundleEntryModel? frame) =>
        Take(id, name, avatar, frame);

    public long ClanId { get; private set; }
    public string Name { get; private set; } = "";
    public ClanAvatarContentModel? Avatar { get; private set; }
    public AssetBundleEntryModel? Frame { get; private set; }
    public bool HasClan => ClanId > 0;

    public void Update(long id, string name, ClanAvatarContentModel? avatar, AssetBundleEntryModel? frame)
    {
        Take(id, name, avatar, frame);
        NotifyChanged();
    }

    /// <summary>Nobody is told.</summary>
    public void Clear() => Take(0, "", null, null);

    void Take(long id, string name, ClanAvatarContentModel? avatar, AssetBundleEntryModel? frame) =>
        (ClanId, Name, Avatar, Frame) = (id, name, avatar, frame);
}
