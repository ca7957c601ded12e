using Tarnhook.Features.Village;
using Tarnhook.Player;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Ui;

/// <summary>Of several currencies the player pays with one, in a window of the real game.</summary>
public sealed class CurrencyChoiceTests : IDisposable
{
    public sealed class StallModel : UpdatableModel;

    public sealed class StallState
        : BaseWindowState<StallState, StallController, StallView, StallModel, TarnhookContext>;

    public sealed class StallView : TkMainView<StallModel>
    {
        public required CurrencyPanelView currencies;

        public static readonly Template<StallView> Window = new(
            "test/stall",
            ui =>
            {
                ui.Place(Fill);
                var frame = ui.FullWindow("claim");
                return new()
                {
                    closeButton = frame.Close,
                    currencies = frame.Room.Put(SelectableWalletElementView.Panel, Centre(900, 64)),
                };
            }
        );
    }

    public sealed class StallController : BaseMainController<StallView, StallModel, TarnhookContext>
    {
        public UpdatableModel<string?> Suggested { get; } = new(null);
        public SelectableCurrencyPanelController Panel { get; private set; } = null!;
        public List<ResourceModel> Owned { get; } =
        [new("small") { Amount = 0 }, new("middle") { Amount = 2 }, new("large") { Amount = 3 }];
        public string? Refuses { get; set; }

        protected override void SetupControllers()
        {
            base.SetupControllers();
            Panel = new(Suggested);
            Panel.OnSelectedCurrencyChanged.Add(wish => wish.Answer(wish.Resource?.Id != Refuses, "ok"));
            Offer(Owned, new ResourceModel("hidden"));
        }

        public void Offer(IEnumerable<ResourceModel> open, params ResourceModel[] locked) =>
            SetupChild(
                Panel,
                View.currencies,
                new CurrencyPanelModel(open, locked),
                Context.Of<CurrencyPanelContext>()
            );
    }

    readonly PlayedGame played = new();
    readonly StallController stall;

    static CurrencyChoiceTests() => GameWindows.States.Add(StallView.Window, new(typeof(StallState)));

    public CurrencyChoiceTests()
    {
        var state = played.Game.GameStateMachine.ChangeState<StallState, StallModel>(new());
        var open = state.WaitForOpen();
        played.Until(() => open.IsCompleted && state.IsActive);
        played.UntilCalm();
        stall = open.Result;
    }

    public void Dispose() => played.Dispose();

    string? Chosen => stall.Panel.SelectedResource.Value?.Id;

    void Press(int place)
    {
        Assert.True(played.View<StallView>().currencies.currencies.TryGetCreateElement(place, out var option));
        played.Engine.Tap(option.Element.Get<WalletElementView>()!.elementButton!.Node.Below<Label>()!);
        played.Engine.Run(10);
    }

    [Fact]
    public void The_first_that_there_is_some_of_is_chosen_and_gives_way_when_it_runs_out()
    {
        Assert.Equal("middle", Chosen);
        Press(2);
        Assert.Equal("large", Chosen);
        stall.Owned[2].Amount = 0;
        Assert.Equal("middle", Chosen);
        stall.Owned[1].Amount = 0;
        Assert.Null(Chosen);
    }

    [Fact]
    public void What_the_owner_refuses_or_nobody_has_met_is_not_chosen()
    {
        stall.Refuses = "large";
        Press(2);
        Press(3);
        Assert.Equal("middle", Chosen);
    }

    [Fact]
    public void What_is_won_flies_to_where_it_is_counted_now()
    {
        stall.Offer([stall.Owned[2], stall.Owned[0]]);
        played.Engine.Run(2);
        Assert.True(ResourceParticleAnimationHelper.TryGetAnimationTarget("small", out var target));
        Assert.Equal("small", target.Above<WalletElementView>()!.ResourceId);
    }

    [Fact]
    public void What_suits_is_chosen_until_nothing_does()
    {
        stall.Suggested.Value = "large";
        Assert.Equal("large", Chosen);
        stall.Suggested.Value = "unheard of";
        Assert.Equal("large", Chosen);
        stall.Suggested.Value = null;
        Assert.Null(stall.Panel.HighlightedResource.Value);
    }
}
