using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.People;

/// <summary>Parts of a design that are for some players only say for whom.</summary>
static class Groups
{
    /// <summary>What they can ask for; a design may call it "playerLevel" or "LEVEL".</summary>
    static readonly (string Word, Func<Player, string> Of)[] known =
    [
        ("level", player => $"{player.Profile.Level}"),
        ("fishery", player => player.Travels.LastOpened),
        ("fish", player => $"{player.Profile.CaughtFish}"),
    ];

    static Func<Player, string>? Find(BucketingParameterProto asked) =>
        Array.Find(known, each => (asked.id ?? "").Contains(each.Word, StringComparison.OrdinalIgnoreCase)).Of;

    extension(Player player)
    {
        /// <summary>He is all that is asked for. What nobody here knows makes no difference.</summary>
        public bool IsAmong(List<BucketingParameterProto> definition) =>
            definition.TrueForAll(asked =>
                Find(asked)?.Invoke(player) is not { } value || Fits(asked, value) != asked.negation
            );
    }

    static bool Fits(BucketingParameterProto asked, string value) =>
        asked.values.Count > 0
            ? asked.values.Contains(value)
            : int.TryParse(value, out int number) && number >= asked.from && (!asked.toSpecified || number <= asked.to);
}
