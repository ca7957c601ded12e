/*
 * Gives a player short ways to his Looks and BadgeBook.
 */
using Tarnhook.Server.Badges;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.State;

public partial class Player
{
    public Looks Looks => Part<Looks>();
    public BadgeBook BadgeBook => Part<BadgeBook>();
}
