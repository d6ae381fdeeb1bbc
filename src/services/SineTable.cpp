/*
 * Builds the table of sines once at program start and turns angles into steps of it. A step is at
 * most 4095, so adding the cosine offset stays inside the table.
 */
#include "services/SineTable.h"

#include "services/Trigonometry.h"

#include <cstddef>
#include <cstdint>

namespace
{

auto MakeTable()
{
    std::array<float, SINE_STEPS + COSINE_OFFSET> table{};
    for (size_t i = 0; i < table.size(); i++)
    {
        // Rounded at these two places, as the positions of models on the screen expect it.
        const float degrees = static_cast<float>(i) * 360 / SINE_STEPS;
        const auto angle = static_cast<float>(static_cast<double>(degrees) / 360 * 6.2831855f);
        table[i] = static_cast<float>(GameSin(angle));
    }
    return table;
}

} // namespace

const std::array<float, SINE_STEPS + COSINE_OFFSET> g_SineTable = MakeTable();

int SineStep(float degrees)
{
    const double step = static_cast<double>(degrees) * 11.377777777777778;
    // Written so that NaN fails too; values outside would not fit the 64-bit integer.
    if (!(step > -9e18 && step < 9e18))
        return 0;
    // The fraction is dropped towards zero and the mask wraps the rest: -1 degree gives -11, hence
    // 4085.
    return static_cast<int>(static_cast<int64_t>(step) & (SINE_STEPS - 1));
}
