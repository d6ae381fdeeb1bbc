#pragma once

#include "Motions.h"
#include "PersonBody.h"

#include <map>
#include <set>
#include <string>
#include <tuple>

class DataSet;

// Files of people's motions. Many names stand for the same motion, and then for the same bytes.
class PersonFiles
{
public:
    explicit PersonFiles(DataSet& set) : m_Set(set) {}

    void Add(const std::string& name, Motion (*motion)(Hold), Hold hold, Sex sex);

private:
    DataSet& m_Set;
    std::map<std::tuple<Motion (*)(Hold), Hold, Sex>, std::string> m_First; // of each motion
    std::set<std::string> m_Names;
};

// Cultists, initiates and civilians, who have a soldier's body and most of his motions.
void AddCrowd(DataSet& set, PersonFiles& files);
