using Tarnhook.Features.LuresAlbum;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>Everything in the windows of lures and rods can be read, in every language and on every screen.</summary>
public sealed class WindowTextTests : IDisposable
{
    static readonly (int Width, int Height)[] screens = [(1920, 1080), (1280, 720), (2560, 1080)];

    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData("en-US")]
    [InlineData("en-XA")]
    [InlineData("ar-XB")]
    public void Nothing_is_cut_and_nothing_overlaps(string language)
    {
        played.Until(() => LocalizationsService.Setup(language).IsCompleted);
        var lure = played.Lure("catfish.lure");
        var rods = played.Player.Backpack.Rods;
        var faults = new List<string>();
        Look<LuresAlbumWindowState, LuresAlbumWindowModel>(new());
        Look<LuresAlbumWindowState, LuresAlbumWindowModel>(new(lure, false));
        var far = played.Player.Backpack.Lures.First(each => each is { IsAvailable: false, Fishery.Id: "fjord" });
        Look<LuresAlbumWindowState, LuresAlbumWindowModel>(new(far, false));
        Look<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        Look<GearWindowState, GearStateModel>(new());
        Look<GearWindowState, GearStateModel>(
            new() { InitialFishery = played.Game.FisheryManager.GetFishery("fjord") }
        );
        Look<GearWindowState, GearStateModel>(
            new(),
            () => played.Engine.Tap(played.View<GearMainView>().rodPanelView.displayRodsView.rodDetailsView.luresButton)
        );
        Look<RodUpgradeWindowState, UpgradeRodWindowModel>(UpgradeRodWindowModel.Create(rods.First(), rods));
        Assert.Empty(faults);

        void Look<TState, TModel>(TModel model, Action? before = null)
            where TState : class, IWindowState<TState, TModel>, new()
        {
            var state = played.Game.GameStateMachine.ChangeState<TState, TModel>(model);
            played.Until(() => state.IsActive);
            played.UntilCalm();
            before?.Invoke();
            foreach (var (width, height) in screens)
            {
                played.Engine.Resize(width, height);
                played.Engine.Run(40);
                faults.AddRange(
                    TextFit
                        .Faults((BaseWindow)played.Game.LegacyWindowManager.TopWindow!)
                        .Select(fault => $"{typeof(TState).Name} {width}: {fault}")
                );
            }
            played.Game.GameStateMachine.RemoveLastState();
            played.Until(() => played.Shore.IsActive);
        }
    }
}
