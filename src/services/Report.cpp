/*
 * Sends formatted reports to standard error when they are switched on, and ends the program on a
 * fatal failure whether they are or not. Until ShowReports is called with true, reports are
 * dropped.
 */
#include "services/Report.h"

#include "platform/Platform.h"

#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <string_view>

static bool g_bShowReports = false;

void ShowReports(bool show)
{
    g_bShowReports = show;
}

static void PrintReport(const char* kind, const char* format, va_list arguments)
{
    if (!g_bShowReports)
        return;
    std::fputs(kind, stderr);
    std::vfprintf(stderr, format, arguments);
    // Looks at the format, not the finished text, so a newline that comes from an argument does
    // not count.
    if (!std::string_view(format).ends_with('\n'))
        std::fputc('\n', stderr);
}

void ReportError(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    PrintReport("error: ", format, arguments);
    va_end(arguments);
}

void ReportWarning(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    PrintReport("warning: ", format, arguments);
    va_end(arguments);
}

void DebugPrint(const char* text)
{
    if (g_bShowReports)
        std::fputs(text, stderr);
}

void FatalStop(const char* text)
{
    std::fprintf(stderr, "Drevanox has to stop: %s", text);
    if (!std::string_view(text).ends_with('\n'))
        std::fputc('\n', stderr);
    // A headless run has the text on standard error alone and does not wait for a message box.
    if (!Platform::IsHeadless())
        Platform::ShowMessageBox("Drevanox", text);
    Platform::Stop();
    // No destructors: the objects of the game may be half built.
    std::fflush(nullptr);
    // May leave buffered output unwritten, so the flush has to come first.
    std::_Exit(EXIT_FAILURE);
}
