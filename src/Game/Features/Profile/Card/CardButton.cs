using Tarnhook.Features.Profile;
using Tarnhook.Player;

namespace Tarnhook.Features.Profile
{
    /// <summary>What a feature offers to do with the player whose card is open.</summary>
    /// <param name="IsOffered">Asked when the card opens, and again when the work is done. Never for the player himself.</param>
    /// <param name="Work">Begins with a press; until it is done, further ones are not heard.</param>
    public sealed record CardButton(
        string TextKey,
        string Icon,
        Predicate<PlayerProfileModel> IsOffered,
        Func<PlayerProfileModel, Task> Work
    );
}

namespace Tarnhook.Player
{
    // What can be done with others.
    public partial class PlayerManager
    {
        readonly List<CardButton> cardButtons = [];

        internal IReadOnlyList<CardButton> CardButtons => cardButtons;

        /// <summary>For the card of every other player.</summary>
        public void AddCardButton(CardButton button) => cardButtons.Add(button);
    }
}
