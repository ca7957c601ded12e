using Tarnhook.Server.Rewards;

namespace Tarnhook.Server.State;

public partial class Player
{
    public RewardBook RewardBook => Part<RewardBook>();
    public Belongings Belongings => Part<Belongings>();
    public FreePacks FreePacks => Part<FreePacks>();
}
