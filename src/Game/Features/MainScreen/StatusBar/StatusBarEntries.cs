using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The entries of a status bar: a picture, an amount, and what a press does.</summary>
static class StatusBarEntries
{
    /// <summary>For lists of them.</summary>
    public static readonly Template<SingleResourceView> Element = new(
        "main-screen/resource",
        ui =>
        {
            ui.Place(Centre(176, 56));
            return Fill(ui.Pill(At.Fill, "", plus: false));
        }
    );

    extension(Node bar)
    {
        public SingleResourceView Resource(float width)
        {
            var pill = bar.Pill(Centre(width, 56), "");
            return pill.Node.Add(Fill(pill));
        }

        /// <summary>The currencies of events, as wide as there is room for.</summary>
        public EventCurrencyGroupView EventCurrencies(int most)
        {
            var group = bar.Child(Centre(most * 176 + (most - 1) * 26, 56), "Event currencies");
            var row = group.Child(At.Fill, "Separate");
            row.Add(new HorizontalGroup { Spacing = 26, Align = new(1, .5f) });
            var dropdown = group.Child(Right(176), "Dropdown");
            var unfolded = dropdown.Panel(Top(260).Up(-66), Skin.Popup with { Shadow = 4 }).Node;
            unfolded.Active = false;
            return group.Add(
                new EventCurrencyGroupView
                {
                    MaxSeparateEcDisplayCount = most,
                    SeparateEcContainer = row.Add(new LayoutGroupViewContainer()),
                    DropdownCurrencyView = dropdown.Add(
                        new DropdownCurrencyView
                        {
                            DropDownSelectionControl = dropdown.Resource(176),
                            Unfolded = unfolded,
                            ViewContainer = unfolded.List(At.Fill.Inset(12, 16, 12, 12), Flow.Down(10)),
                        }
                    ),
                }
            );
        }
    }

    static SingleResourceView Fill(Pill pill)
    {
        var whole = pill.Button(At.Fill, Colour.White with { A = 0 });
        // The plus stays above it.
        whole.Node.SiblingIndex = 0;
        return new()
        {
            resourceAmountText = pill.Value,
            icon = pill.Icon.Node.Add(new LoadableImage()),
            rootButton = whole,
            actionButton = pill.Plus,
        };
    }

    public static Adapter List(
        IController owner,
        IEnumerable<ResourceModel> resources,
        Func<SingleResourceStatusController> controller
    ) =>
        new TkUniformListAdapter<
            SingleResourceStatusController,
            SingleResourceView,
            ResourceModel,
            SingleResourceViewModel,
            StatusBarContext
        >(owner, Element, resources).WithControllerGenerator(controller);
}
