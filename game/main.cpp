#include "engine/app/app.h"

int main(int argc, char** argv) {
    engine::Options options;
    if (!engine::ReadOptions(argc, argv, options)) return 2;
    return engine::Run({}, options);
}
