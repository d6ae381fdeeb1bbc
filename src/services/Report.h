#pragma once

// Texts for whoever develops the game. They are dropped unless the setting "Reports" is not 0, which sends
// them to standard error; callers go on with their failure value either way.
void ReportError(const char* format, ...) __attribute__((format(printf, 1, 2)));
void ReportWarning(const char* format, ...) __attribute__((format(printf, 1, 2)));
void DebugPrint(const char* text);
void ShowReports(bool show);

// For failures after which nothing can go on: shows the text and ends the program in an orderly way.
[[noreturn]] void FatalStop(const char* text);
