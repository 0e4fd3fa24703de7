@rem Starts the game. "dotnet run" builds it first if a source file has changed.
@echo off
setlocal
rem Run dotnet in this folder, where global.json selects the SDK version.
pushd "%~dp0"
dotnet --version >nul 2>nul
if errorlevel 1 (
  popd
  echo The game requires the .NET 10 SDK: https://dotnet.microsoft.com/download
  pause
  exit /b 1
)
popd
if not exist "%~dp0src\Desktop\bin\Release\net10.0\kroble-arena.exe" echo Building the game. The first build takes a few minutes.
rem Warnings must not keep players from playing.
dotnet run -c Release --property:TreatWarningsAsErrors=false --project "%~dp0src\Desktop" -- %*
set result=%errorlevel%
rem Keep the window open after an error: started by a double click, it would close before anyone can read the message.
if not %result%==0 pause
exit /b %result%
