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
            var popup = ui.Popup(Centre(980, 460), "");
            popup.Close.Node.Active = false;
            return new()
            {
                Title = popup.Title,
                Description = popup.Text(Fill.Inset(70, 90, 70, 170), Skin.Text.Body),
                Issue = popup.Text(Bottom(30).Up(12), Skin.Text.Label.Sized(20)),
                Restart = popup.Button(Bottom(92).Wide(420).Up(56), Skin.Green, Texts.Get("crash_popup_restart")),
            };
        }
    );

    public required Label Title { get; init; }
    public required Label Description { get; init; }

    /// <summary>By which the maker finds the report.</summary>
    public required Label Issue { get; init; }
    public required TkButton Restart { get; init; }

    public static CrashPopupView Show(string titleKey, string descriptionKey, string? issueId, Action onClosed)
    {
        var layer = SceneTree.Top.Child("Crash");
        layer.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
        layer.Add(new Canvas { SortingLayer = nameof(WindowLayer.CRITICAL_OVERLAY) });
        return Template.Make(
            layer,
            view =>
            {
                view.Title.Text = Texts.Get(titleKey);
                view.Description.Text = Texts.Get(descriptionKey);
                view.Issue.Text = Label.Escape(issueId ?? "");
                view.Restart.OnClick.AddListener(() =>
                {
                    layer.Destroy();
                    onClosed();
                });
            }
        );
    }
}
