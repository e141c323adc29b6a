// Builds the tower from the lowest floor up, three floors a level, and takes down what is far below the heroes.
// A floor number is a storey of the world, an index a place in the list of floors that were built in this scene.
#pragma once

#include "engine/core/per_program.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/tower/floors/floor_holder.h"

namespace engine {
class Font;
}

namespace game {

class Unit;

class LevelGenerator : public SingletonBehaviour<LevelGenerator> {
    DESIGNED(LevelGenerator, _floorInfo, _twoPlayerIntroFloor, _endY, FloorUnder, fontTextFloor, underFloor,
             chapterMusic, chapterStings)
public:
    static constexpr int CallOrder = -20;  // the floors are there before anybody looks for his

    Ref<Font> fontTextFloor;

    // ---- which floor
    FloorHolder* GetFloor(int floorNumber) const;                     // that holds the storey, or the first above it
    FloorHolder* GetFloor(float y) const;                             // whose inside holds the height
    FloorHolder* GetFloorByIndex(int floorIndex) const;               // none when it was taken down
    FloorHolder* GetHighestFloorBeforeElevator(int heroFloor) const;  // where the next elevator leads up
    const std::vector<Ref<FloorHolder>>& Floors() const { return _floors; }  // those taken down keep their places

    // ---- building
    void ConsiderAlteringLevel() { _considerAlteringTheLevel = true; }  // a hero has come to another floor
    void GenerateBuildingUntil(float endY);
    void GenerateBuildingUntil(float endY, int num);
    void GenerateBuildingUntilNew();
    void CreateNormalFloor(float& y, FloorInfo& info, bool useElevator, int prefabIndex, int floorIndexNumber,
                           int& elevatorRequiredFloorIndexNumber, int numFloor);
    void RemoveFloorsBelow(float y);
    void TwoPlayerIntroFloor();  // before the start: the first floor is another one for two
    // What the host built, on the other device.
    void P2PApplyGeneration(int generatedFromFloor, float generateUntilY, float removeBelowY, int hostLevel);

    void OnStart() override;
    void OnFrame() override;

private:
    FloorHolder& BuildFloor(float& y, FloorInfo& info, bool useElevator, int prefabIndex, int floorIndexNumber,
                            int& elevatorRequiredFloorIndexNumber, int numFloor);
    const Template& ChooseRoom(const FloorInfo& info, int prefabIndex);
    void TakeFloorsOfScene();
    void AlterLevel();
    void DestroyUnder();
    void PlayMusicOf(int floorNumber) const;

    std::vector<Ref<FloorInfo>> _floorInfo;  // the chapter's floors from the ground up; the last one repeats
    Ref<FloorInfo> _twoPlayerIntroFloor;
    float _endY = 25;  // how far a later building may go beyond what it must; more would shift the floors' numbers
    std::vector<Ref<Template>> FloorUnder;      // below the lowest floor; the second in the chapters in the middle
    std::vector<FloorMusic> chapterMusic;       // on floors that have none of their own
    std::vector<Ref<AudioClip>> chapterStings;  // in place of the sting of a floor that has one
    std::vector<Ref<SceneObject>> underFloor;   // likewise, but standing in the scene

    std::vector<Ref<FloorHolder>> _floors;
    float _startY = -24;
    int _currentGeneratedFromFloor = -24;
    Ref<Unit> _hero;
    float _currentBuildingY = 0;
    int _randomIndex = -1;
    int _elevatorRequiredFloorNumber = -1;
    bool _considerAlteringTheLevel = false;
    Ref<FloorInfo> _lastFloorInfo;
    int _lastRandomFloorPrefabIndex = -1;
    Ref<SceneObject> under;
    bool isFirst = false;
    inline static PerProgram<int> _generationCount{-1};
};

}  // namespace game
