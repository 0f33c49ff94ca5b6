#pragma once

#include <random>
#include <string>

// Hands damaged copies of a good sample to a reader, always the same ones. The reader has to survive them:
// the sanitizer builds tell what it did wrong.
template <class Reader>
void Fuzz(const std::string& sample, int count, Reader&& read)
{
    std::mt19937 random(1);
    for (int i = 0; i < count; i++)
    {
        std::string bytes = sample;
        for (int changes = 1 + random() % 4; changes > 0 && !bytes.empty(); changes--)
        {
            const size_t place = random() % bytes.size();
            switch (random() % 8)
            {
            case 0:
                bytes.resize(place);
                break;
            case 1:
                bytes.insert(place, bytes.substr(random() % bytes.size(), 8));
                break;
            case 2:
                bytes[place] = static_cast<char>(random() % 2 ? 0xff : 0);
                break;
            default:
                bytes[place] = static_cast<char>(random());
            }
        }
        read(bytes);
    }
}
