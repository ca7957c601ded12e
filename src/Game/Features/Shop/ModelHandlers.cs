using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public ModelHandlers ModelHandlers { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>Turns what can be won or bought into what slots show.</summary>
    public sealed class ModelHandlers : BaseManager<Game>
    {
        static ModelHandlers? currentInstance;

        public ModelHandlers() => currentInstance = this;

        public static PackElementModelHandler PackModelHandlerInstance => currentInstance!.PackElementModelHandler;
        public static IconModelHandler IconModelHandlerInstance => currentInstance!.IconModelHandler;

        public PackElementModelHandler PackElementModelHandler { get; private set; } = null!;
        public IconModelHandler IconModelHandler { get; private set; } = null!;

        public override void OnCreated()
        {
            base.OnCreated();
            PackElementModelHandler = new(() => Game.PlayerManager.Player);
            IconModelHandler = new();
        }
    }
}
