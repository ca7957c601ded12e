namespace Tarnhook.Ui.Shared;

/// <summary>For windows that drive their rows of stars; the view makes the places itself.</summary>
public sealed class StarsController : BaseController<StarsView, StarsModel, TarnhookContext>
{
    /// <summary>The newest ones appear, one after another.</summary>
    public Task AnimateStars() => View.AnimateStars();
}
