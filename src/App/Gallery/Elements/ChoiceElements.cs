using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Looks;
using Tarnhook.Framework.Mvc;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>One of several, a long way of rewards, and questions before something is done.</summary>
static class ChoiceElements
{
    public static void Build(Node sheet)
    {
        float down = 0;
        var upper = sheet.Strip(ref down, 400, "A picker, unfolded; rewards along a bar, the grand one beside them");
        Picker(upper);
        Rewards(upper);
        var lower = sheet.Strip(ref down, 400, "Yes or no; asked before the player pays");
        Show(lower, GenericPopupView.Window, 0);
        Show(lower, ConfirmBuyPopup.Window, 740);
    }

    static void Picker(Node area)
    {
        var chosen = new UpdatableModel<string>("pike");
        PickerElementModel Entry(string id, string name, string state) =>
            new(new TabButtonModel<string>(id, chosen, name), LoadEntry.CreateFromResource("icons/fish"), new(7300))
            {
                AdditionalText = { Value = state },
            };
        var picker = area.Put(PickerView.Element, Spot(0, 1, 500, 84));
        picker.Setup(
            new()
            {
                SelectedName = { Value = "Fire pike" },
                SelectedIcon = { Value = LoadEntry.CreateFromResource("icons/fish") },
                SelectedTimeCounter = { Value = new(7300) },
                NotificationCounter = new SimpleAmountNotification(2),
                Elements = new TkUniformListAdapter<IPickerElementModel>(
                    PickerElement.Entry,
                    [
                        Entry("pike", "Fire pike", "4/7"),
                        Entry("carp", "Ice carp", "1/7"),
                        Entry("eel", "Moon eel", "0/7"),
                    ]
                ),
                ExpandedState = { Value = TarnhookStateSwitch.On },
            }
        );
    }

    static void Rewards(Node area)
    {
        var window = area.Screen(Spot(0, 1, 880, 420).Along(560), .6f).Put(Sure, Fill);
        List<ThresholdViewModel> rewards = [.. WindowElements.Thresholds(7)];
        window.Setup(
            new()
            {
                Thresholds = new TkUniformListAdapter<ThresholdViewModel>(ThresholdView.Element, rewards[..6]),
                Progress = .35f,
                PointsText = "96/280",
                EndCounterModel = new(86000),
            }
        );
        window.LastThreshold.Setup(rewards[6]);
        window.progressStateSwitch.ChangeStateImmediately("looped");
        window.lastThresholdVisibleStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.On);
    }

    static readonly Template<ThresholdsWindowView> Sure = new(
        "gallery/thresholds",
        ui => ui.ThresholdsWindow("wheel.sure", "energy")
    );

    static void Show(Node row, ITemplate window, float along) =>
        window.MakeExample(row.Screen(Spot(0, 1, 700, 420).Along(along), .6f)).Node.Place(Fill);
}
