#pragma once

// Where the data set lies that was made for all tests.
const char* SampleDataFolder();
