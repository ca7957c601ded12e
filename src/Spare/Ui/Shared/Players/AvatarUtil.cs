using Tarnhook.Net;

namespace Tarnhook.Ui.Shared;

/// <summary>Pictures of players that stand somewhere on the web. Each is fetched once for as long as the game runs.</summary>
public static class AvatarUtil
{
    const string Tag = "HVN";

    static readonly Dictionary<string, Art> avatars = [];

    /// <summary>Ends without calling back when there is no picture at the address.</summary>
    public static async Task GetAvatarFromUrl(string url, Action<Art> onAvatarLoaded)
    {
        if (!avatars.TryGetValue(url, out var avatar))
        {
            if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
            {
                Log.Error($"{url} is no address of a picture.", Tag);
                return;
            }
            var answer = await NetworkRequest.Get(url).SendRequest();
            if (answer.Result is not RequestResult.Code.Success || Art.FromFile(answer.Data) is not { } loaded)
            {
                Log.Error($"No picture from {address.Host}: {answer.Error}", Tag);
                return;
            }
            // Another one who has asked meanwhile may have been faster.
            avatars.TryAdd(url, loaded);
            avatar = loaded;
        }
        onAvatarLoaded(avatar);
    }
}
