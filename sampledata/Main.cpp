#include "Contents.h"
#include "DataSet.h"

#include <cstdio>
#include <filesystem>

// make_sampledata FOLDER: writes the sample data set there.
int main(int count, char** arguments)
{
    // A folder named like an option is one that nobody wants.
    if (count != 2 || arguments[1][0] == '-')
    {
        std::fprintf(stderr, "usage: %s FOLDER\n", arguments[0]);
        return 2;
    }
    DataSet set;
    AddAllContents(set);
    std::string error;
    if (!set.WriteTo(std::filesystem::absolute(arguments[1]).string(), error))
    {
        std::fprintf(stderr, "%s: %s\n", arguments[0], error.c_str());
        return 1;
    }
    return 0;
}
