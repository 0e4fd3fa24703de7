global using Core.Reactive;
