using System.Globalization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Badges;

/// <summary>A badge at its level: grey while it is nothing to be proud of.</summary>
public sealed class ProgressiveBadgeIcon : BaseElement<ProgressiveBadgeElementModel>
{
    public required LoadableImage icon;
    public required LoadableImage frameImage;
    public required Picture field;
    public required Label levelText;
    public required Bar progress;
    public TkButton? button;

    /// <summary>The way to the next level is told elsewhere.</summary>
    public bool HidesProgress { get; set; }

    /// <summary>The number is shown whatever the model says.</summary>
    public bool ForceShowingLevel { get; set; }

    public OrderedDelegate<ProgressiveBadgeElementModel> Clicked { get; } = new();

    public bool IsProgressElementEnabled =>
        Model is { IsProfileOfCurrentPlayer: true, ShowProgress: true, ShowProgressElement: true };

    /// <summary>Only to be looked at.</summary>
    public static readonly Template<ProgressiveBadgeIcon> Element = new("badges/icon", ui => Build(ui, ui));

    /// <summary>Tells when it is pressed.</summary>
    public static readonly Template<ProgressiveBadgeIcon> Button = new(
        "badges/button",
        ui =>
        {
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var icon = Build(ui, button);
            icon.button = button;
            return icon;
        }
    );

    static ProgressiveBadgeIcon Build(Node ui, INode on)
    {
        ui.Place(Centre(132, 160));
        var frame = on.Image(Fill.Inset(0, 0, 0, 22), "Frame");
        var field = on.Picture(Fill.Inset(0, 0, 0, 22), "ui/shield-field");
        (field.Mode, field.CatchesPointer) = (PictureMode.Contain, false);
        var icon = on.Image(Fill.Inset(32, 28, 32, 56));
        var level = on.Level(Spot(.5f, 0, 40, 44).Up(20));
        return new()
        {
            frameImage = frame,
            field = field,
            icon = icon,
            levelText = level,
            progress = on.Bar(Bottom(16).Inset(6, 0, 6, 0), Skin.Gold),
        };
    }

    /// <summary>Fills the bar up to where the player is. It ends in any case.</summary>
    public async Task AnimateProgressLevelRatio()
    {
        Model.SkipShowProgress = false;
        await progress
            .Node.Add(
                new Sequence(Step.Value(0, Model.ProgressLevelRatio, 1, share => progress.Value = share, Curve.EaseOut))
            )
            .PlayAsync();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.Live?.OnClick, () => Clicked.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        var grey = Model.IsGrey ? PaintEffect.Grey : null;
        Show(icon, Model.IconImageModel.ToDefaultEntry(), Model.IconColor, grey);
        Show(frameImage, Model.FrameImageModel.ToDefaultEntry(), grey is null ? Model.FrameColor : Colour.White, grey);
        field.Tint = Colour.White with { A = Model.IsGrey ? .55f : 1 };
        levelText.Text = Model.Level.ToString(CultureInfo.CurrentCulture);
        levelText.Node.Parent!.Active = ForceShowingLevel || Model is { ShowProgress: true, ShowLevelNumber: true };
        progress.Node.Active = !HidesProgress && IsProgressElementEnabled;
        progress.Value = Model.SkipShowProgress ? 0 : Model.ProgressLevelRatio;
    }

    static void Show(LoadableImage image, ILoadEntry entry, Colour tint, PaintEffect? effect)
    {
        image.Setup(entry);
        if (image.Node.Get<Picture>() is { } picture)
            (picture.Tint, picture.Effect) = (tint, effect);
    }
}
