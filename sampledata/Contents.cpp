#include "Contents.h"

#include "DataSet.h"

void AddAllContents([[maybe_unused]] DataSet& set) {}
