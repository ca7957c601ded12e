using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook;

/// <summary>What a <see cref="CrashPopupView"/> says.</summary>
/// <param name="Title">A key, as the description is, unless they are translated.</param>
/// <param name="ButtonClicked">Told true when the player has pressed the button.</param>
public sealed record PopupModel(
    string Title,
    string Description,
    Action<bool>? ButtonClicked = null,
    bool IsTranslated = false
)
{
    /// <summary>By which the maker finds the report.</summary>
    public string? IssueId { get; init; }
    public bool HasIssueId => !string.IsNullOrEmpty(IssueId);

    /// <summary>The text of the button; that of a new start when there is none.</summary>
    public string? ButtonTextId { get; init; }
}

/// <summary>Covers everything and tells that the game has to start anew. It needs neither windows nor managers.</summary>
public sealed class CrashPopupView : Component
{
    /// <summary>Whoever still taps from before has not read it yet.</summary>
    const float ReadAfter = .4f;

    /// <summary>Above the sign that the connection is lost.</summary>
    const int AboveAll = 2000;

    static readonly KeyCode[] keys = [KeyCode.Space, KeyCode.Return, KeyCode.KeypadEnter, KeyCode.Escape, KeyCode.Back];

    static CrashPopupView? shown;
    float shownFor;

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
                Issue = popup.Text(Bottom(30).Up(12), Skin.Text.Label.Sized(22)),
                Restart = restart,
                RestartText = restart.Text(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Green.Deep)),
            };
        }
    )
    {
        Example = view => view.Say(new("crash_popup_title", "crash_popup_description_new") { IssueId = "4711" }),
    };

    public required Label Title { get; init; }
    public required Label Description { get; init; }

    /// <summary>By which the maker finds the report.</summary>
    public required Label Issue { get; init; }
    public required TkButton Restart { get; init; }
    public required Label RestartText { get; init; }

    /// <summary>One at a time: the first cause counts.</summary>
    public static CrashPopupView Show(PopupModel model)
    {
        if (shown.Live is { } first)
            return first;
        var layer = SceneTree.Top.Child("Crash");
        layer.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
        layer.Add(new Canvas { SortingLayer = nameof(WindowLayer.CRITICAL_OVERLAY), Order = AboveAll });
        return shown = Template.Make(
            layer,
            view =>
            {
                view.Say(model);
                view.Restart.OnClick.AddListener(() =>
                {
                    view.Close();
                    model.ButtonClicked?.Invoke(true);
                });
            }
        );
    }

    public void Close()
    {
        shown = null;
        Node.Parent?.Destroy();
    }

    protected override void EachFrame()
    {
        shownFor += Clock.RealDelta;
        if (shownFor > ReadAfter && Array.Exists(keys, Keyboard.Down))
            Restart.Press();
    }

    void Say(PopupModel model)
    {
        Title.Text = model.IsTranslated ? model.Title : Texts.Get(model.Title);
        Description.Text = (model.IsTranslated ? model.Description : Texts.Get(model.Description)).Replace(
            "{error_code}",
            Label.Escape(model.IssueId ?? "")
        );
        RestartText.Text = Texts.Get(model.ButtonTextId ?? "crash_popup_restart");
        Issue.Text = Label.Escape(model.IssueId ?? "");
    }
}
