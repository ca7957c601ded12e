using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook;

/// <summary>Covers everything and tells that the game has to start anew. It needs neither windows nor managers.</summary>
public sealed class CrashPopupView : Component
{
    public static readonly Template<CrashPopupView> Template = new(
        "core/crash-popup",
        ui =>
        {
            ui.Place(Fill);
            ui.Add(new Box { Tint = Skin.Shade });
            var popup = ui.Popup(Centre(980, 460));
            popup.Close.Node.Active = false;
            var restart = popup.Button(Bottom(92).Wide(420).Up(56), Skin.Green);
            return new()
            {
                Title = popup.Title,
                Description = popup.Text(Fill.Inset(70, 90, 70, 170), Skin.Text.Body),
                Issue = popup.Text(Bottom(30).Up(12), Skin.Text.Label.Sized(20)),
                Restart = restart,
                RestartText = restart.Text(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Green.Deep)),
            };
        }
    )
    {
        Example = view => view.Say("crash_popup_title", "crash_popup_description_new", "4711"),
    };

    public required Label Title { get; init; }
    public required Label Description { get; init; }

    /// <summary>By which the maker finds the report.</summary>
    public required Label Issue { get; init; }
    public required TkButton Restart { get; init; }
    public required Label RestartText { get; init; }

    /// <param name="buttonKey">The text of the button; that of a new start when there is none.</param>
    public static CrashPopupView Show(
        string titleKey,
        string descriptionKey,
        string? issueId,
        Action onClosed,
        string? buttonKey = null
    )
    {
        var layer = SceneTree.Top.Child("Crash");
        layer.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
        layer.Add(new Canvas { SortingLayer = nameof(WindowLayer.CRITICAL_OVERLAY) });
        return Template.Make(
            layer,
            view =>
            {
                view.Say(titleKey, descriptionKey, issueId, buttonKey);
                view.Restart.OnClick.AddListener(() =>
                {
                    layer.Destroy();
                    onClosed();
                });
            }
        );
    }

    void Say(string titleKey, string descriptionKey, string? issueId, string? buttonKey = null)
    {
        Title.Text = Texts.Get(titleKey);
        Description.Text = Texts.Get(descriptionKey);
        RestartText.Text = Texts.Get(buttonKey ?? "crash_popup_restart");
        Issue.Text = Label.Escape(issueId ?? "");
    }
}
