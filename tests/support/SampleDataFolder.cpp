#include "support/SampleDataFolder.h"

const char* SampleDataFolder()
{
    return SAMPLE_DATA;
}
