using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers
{
    /// <summary>The fish that a maker wants on each of his casts, until he has seen enough of it.</summary>
    public sealed class ForcedFish : PlayerPart
    {
        /// <summary>None for whatever comes.</summary>
        public string? Fish { get; set; }
        public float Share { get; set; }

        /// <summary>Never for a match or a guest: they know their own fish.</summary>
        internal Bite? Next => World.Content.Fish.Find(Fish) is { } fish ? new(fish, Share) { Variant = "" } : null;

        [Command("Brings this fish at each cast; points count for more than its weight")]
        public void Force(string fish, float weight, int points = 0)
        {
            var found = World.Content.Fish.Find(fish) ?? throw new RefusedException($"no fish \"{fish}\"");
            float share = points > 0 ? points / (float)found.maxPoints : weight / found.maxWeight;
            RefusedException.Unless(float.IsFinite(share) && share > 0, $"a fish of {weight} kg");
            (Fish, Share) = (found.id, share);
        }

        [Command("Lets any fish bite again")]
        public void Clear() => Fish = null;
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Developers.ForcedFish ForcedFish => Part<Developers.ForcedFish>();
    }
}
