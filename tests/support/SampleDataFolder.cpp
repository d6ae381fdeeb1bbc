/*
 * Compares the stamp beside the sample data with the generator's sum, once per run, and names the
 * folder "outdated" if they differ.
 */
#include "support/SampleDataFolder.h"

#include <fstream>
#include <string>

static std::string FirstLineOf(const char* path)
{
    std::string line;
    std::getline(std::ifstream(path), line);
    return line;
}

const char* SampleDataFolder()
{
    // What another generator has made counts as nothing.
    static const bool isOfToday = FirstLineOf(SAMPLE_DATA "/.made-by") == FirstLineOf(GENERATOR_SUM);
    return isOfToday ? SAMPLE_DATA : SAMPLE_DATA "/outdated";
}
