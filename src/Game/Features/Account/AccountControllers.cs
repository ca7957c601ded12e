namespace Tarnhook.Features.Account;

/// <summary>Signs the player in to the service of his platform. The game runs without one.</summary>
public abstract class AccountController(Game game)
{
    protected Game Game => game;

    /// <summary>The service knows who sits here.</summary>
    public abstract bool Authenticated { get; }

    /// <summary>What the settings say about it; none where there is nothing to sign in to.</summary>
    public virtual LoginPlatform? Platform => null;

    public virtual void Init() { }

    public virtual void Destroy() { }

    /// <param name="silent">Without asking the player anything.</param>
    /// <param name="force">As somebody else than before.</param>
    public abstract void AuthenticateSocial(bool silent, bool force);
    public abstract void OnSocialAuthenticated(bool success);
    public abstract void Logout(Action<bool>? onFinish);
}

/// <summary>There is no such service: nobody is signed in, and whoever signs out is out at once.</summary>
public sealed class EditorAccountController(Game game) : AccountController(game)
{
    public override bool Authenticated => false;

    public override void AuthenticateSocial(bool silent, bool force) => OnSocialAuthenticated(false);

    public override void OnSocialAuthenticated(bool success) { }

    public override void Logout(Action<bool>? onFinish)
    {
        Game.AccountManager.OnLogoutSuccess();
        onFinish?.Invoke(true);
    }
}

public static class AccountsControllersFactory
{
    /// <summary>A platform with a service of its own gets its controller here.</summary>
    public static AccountController Create(Game game) => new EditorAccountController(game);
}
