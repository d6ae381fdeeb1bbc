# Writes down which commit the program is built from, so that players can tell whether they have the same one.
cmake_minimum_required(VERSION 3.25)
execute_process(COMMAND git describe --always --dirty --abbrev=32 --match=none
  WORKING_DIRECTORY ${SOURCE} OUTPUT_VARIABLE commit OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
file(CONFIGURE OUTPUT ${TARGET} CONTENT "extern const char* const g_szCommit;\nconst char* const g_szCommit = \"@commit@\";\n")
