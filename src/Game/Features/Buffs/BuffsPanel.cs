using Tarnhook.Content;
using Tarnhook.Features.BuffMeters;
using Tarnhook.Features.MainScreen;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Buffs
{
    /// <summary>The helpers that the player has: a click takes one along into the next fight, or leaves it at home.</summary>
    [MainScreenElement(ElementType.BuffsPanel)]
    sealed class BuffsPanelFacadeBehaviour
        : DefaultElementFacadeBehaviour<BuffsPanelView, BuffsPanelViewModel, BuffsPanelController, MainScreenContext>
    {
        protected override Template<BuffsPanelView> Template => BuffsPanelView.Element;
    }

    public sealed class BuffsPanelViewModel : BaseDynamicWindowElementViewModel
    {
        public IReadOnlyList<BuffModel> Buffs { get; set; } = [];

        /// <summary>Those that are not used up now.</summary>
        public IReadOnlyList<string> Endless { get; set; } = [];

        /// <summary>Those that can be bought when there are none.</summary>
        public IReadOnlyList<BuffModel> Sold { get; set; } = [];

        /// <summary>What can be bought only fills up the first row: the shop has them all.</summary>
        public IEnumerable<BuffModel> Shown =>
            Ready.Concat(Sold.Except(Ready).Take(Math.Max(0, BuffsPanelView.Rows - Ready.Count())));
        public IEnumerable<BuffModel> Ready => Buffs.Where(buff => buff.Amount > 0 || Endless.Contains(buff.Id));
    }

    public sealed class BuffsPanelView : BaseDynamicWindowElementView<BuffsPanelViewModel>
    {
        const float TileSize = 84;
        const float Step = 100;
        public const int Rows = 4;

        public required BuffMeterPreviewPanel buffMeter;

        readonly Dictionary<BuffModel, Tile> tiles = [];

        public static readonly Template<BuffsPanelView> Element = new(
            "main-screen/buffs",
            ui =>
            {
                ui.Place(Centre(96, 400));
                return new() { buffMeter = ui.Put(BuffMeterPreviewPanel.Element, BuffMeterPreviewPanel.Place) };
            }
        );

        sealed record Tile(TkButton Button, CanvasGroup Picture, Node Ring, Label Amount, Label Uses, Node More);

        public OrderedDelegate<BuffModel> BuffClicked { get; } = new();

        /// <summary>A long press: the player wants to know more of it, or have more.</summary>
        public OrderedDelegate<BuffModel> BuffHeld { get; } = new();

        public TkButton? ButtonOf(BuffModel buff) => tiles.GetValueOrDefault(buff)?.Button;

        public override void OnModelUpdated()
        {
            foreach (var tile in tiles.Values)
                tile.Button.Node.Active = false;
            var ready = Model.Ready.ToHashSet();
            foreach (var (place, buff) in Model.Shown.Index())
            {
                if (!tiles.TryGetValue(buff, out var tile))
                    tiles.Add(buff, tile = Build(buff));
                tile.Button.Node.Active = true;
                var (column, row) = int.DivRem(place, Rows);
                tile.Button.Node.Place(Spot(1, 1, TileSize, TileSize).Inset(0, row * Step, column * Step, 0));
                tile.Ring.Active = buff.IsEquipped.Value;
                tile.Amount.Text =
                    Model.Endless.Contains(buff.Id) ? "∞"
                    : ready.Contains(buff) ? $"{buff.Amount}"
                    : "";
                tile.Uses.Text =
                    buff.IsEquipped.Value && Math.Min(buff.Amount, buff.Multiplier) is >= 2 and var uses
                        ? $"×{uses}"
                        : "";
                tile.Picture.Alpha = ready.Contains(buff) ? 1 : .6f;
                tile.More.Active = !ready.Contains(buff);
            }
        }

        Tile Build(BuffModel buff)
        {
            var button = this.Tile(Centre(TileSize, TileSize), Skin.Tile with { Radius = 999 });
            var picture = button.Image(Fill.Inset(16, 16, 16, 16));
            picture.Setup(buff.SmallIcon?.ToDefaultEntry());
            var ring = button.ChosenRim(999);
            (button.enableLongPress, button.timeToLongPress) = (true, .45f);
            // The click that ends a long press is none.
            var isHeld = false;
            button.Pressed.Add(() => isHeld = false);
            button.OnLongpressOn.Add(() =>
            {
                isHeld = true;
                BuffHeld.Invoke(buff);
            });
            button.OnClick.AddListener(() =>
            {
                if (!isHeld)
                    BuffClicked.Invoke(buff);
            });
            ControlAccess?.Overlay?.InitFeatureLock(
                LockFeatureManager.Convert(buff.Type),
                button,
                button,
                TooltipPosition.BelowMiddle
            );
            return new(
                button,
                picture.Node.Add(new CanvasGroup()),
                ring.Node,
                button.Text(Spot(1, 0, 54, 30), Skin.Text.Small.Edged()),
                button.Text(Spot(0, 1, 54, 30), Skin.Text.Small.In(Skin.Sun).Edged()),
                button.Icon(Spot(1, 0, 34, 34), "plus").Node
            );
        }
    }

    public sealed class BuffsPanelController
        : BaseDynamicWindowElementController<BuffsPanelView, MainScreenModel, BuffsPanelViewModel, MainScreenContext>
    {
        readonly BuffMeterPreviewController buffMeter = new() { CanEnterWindow = true };

        protected override void SetupControllers()
        {
            base.SetupControllers();
            SetupChild(buffMeter, View.buffMeter, Context.Game.BuffMeterManager.Model);
        }

        protected override void SetupObserver()
        {
            base.SetupObserver();
            foreach (var buff in Context.Game.PlayerManager.Player.Backpack.Buffs)
            {
                ModelObserver.Observe(buff, Refresh);
                ModelObserver.Observe(buff.IsEquipped, _ => Refresh());
            }
            ModelObserver.Observe(Context.Game.HappyHoursManager.Model, Refresh);
        }

        protected override void CreateDispatcher()
        {
            base.CreateDispatcher();
            Dispatcher.RegisterEvent<BuffModel>(View.BuffClicked, OnBuffClicked);
            Dispatcher.RegisterEvent<BuffModel>(View.BuffHeld, buff => Context.Game.BuffManager.Restock(buff));
            LifeTimeDispatcher.RegisterEvent(Context.Game.ShopManager.ShopTabsUpdated, _ => Refresh());
        }

        void Refresh()
        {
            if (ViewModel is null)
                return;
            var player = Context.Game.PlayerManager.Player;
            ViewModel.Buffs = player.Backpack.Buffs;
            ViewModel.Endless = Context.Game.HappyHoursManager.GetInfiniteBuffs(player.Equipment.LureModel);
            ViewModel.Sold =
            [
                .. Context
                    .Game.BuffManager.GetAvailableBuffs()
                    .Where(each =>
                        LiveContent.PaymentGlobalSettings.FastBuffBuySettings.MainscreenEnabled
                        && Context.Game.BuffManager.GetShopItem(each) is { IsBuyable: true }
                    ),
            ];
            SetActiveState(ViewModel.Shown.Any());
            ViewModel.NotifyChanged();
        }

        void OnBuffClicked(BuffModel buff) =>
            Context.Game.BuffManager.Press(buff, ViewModel.Endless.Contains(buff.Id), onTaken: () => Explain(buff));

        /// <summary>What it will do, now that it comes along.</summary>
        void Explain(BuffModel buff)
        {
            if (View.ButtonOf(buff) is { } button)
                View.ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithTitleAndText(
                        button,
                        buff.ContentItem.ModifierText,
                        false,
                        buff.TranslationId,
                        true,
                        TooltipPosition.Left
                    ),
                    nonBlocking: true
                );
        }
    }
}
