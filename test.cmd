@echo off
rem What ./test does, for Windows: all tests but those that need tools of Linux. .\test quick leaves out the slow ones, too;
rem .\test NAME ... runs those of one project (Engine, Game, Play ...); further words go to its runner, see -help.
setlocal
cd /d "%~dp0"
dotnet --version >nul 2>nul
if errorlevel 1 (
  echo test: needs the .NET 10 SDK, https://dotnet.microsoft.com/download
  exit /b 2
)
set skip=-trait- Needs=Display
if "%~1"=="" goto all
if "%~1"=="quick" goto quick
dotnet build "tests\%~1\%~1.Tests.csproj" -v q -clp:NoSummary
if errorlevel 1 exit /b 1
dotnet "tests\%~1\bin\Debug\net10.0\Tarnhook.%~1.Tests.dll" %skip% %2 %3 %4 %5 %6 %7 %8 %9
exit /b %errorlevel%

:quick
set skip=%skip% -trait- Speed=Slow
:all
dotnet build Tarnhook.slnx -v q -clp:NoSummary
if errorlevel 1 exit /b 1
set failed=0
for /d %%p in (tests\*) do call :run %%~np
exit /b %failed%

:run
if not exist "tests\%1\%1.Tests.csproj" exit /b 0
dotnet "tests\%1\bin\Debug\net10.0\Tarnhook.%1.Tests.dll" -noLogo %skip%
if errorlevel 1 set failed=1
exit /b 0
