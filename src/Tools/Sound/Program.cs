namespace Tarnhook.Tools.Sound;

static class Program
{
    static int Main(string[] args) => 0;
}
