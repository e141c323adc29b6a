/*
 * Checks that an applicant's clothes go by the chapter and stay so after he has been out of sight.
 * For each of four chapters a new one is copied, sent far away and back, and looked over part by
 * part.
 */
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/render/mesh_renderer.h"
#include "game/character/character_physics.h"
#include "game/character/unit.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace game;

TEST(SetCollider, OfficeClothesStayInTheOffice) {
    tests::Played game{"Practice"};
    game.Run(0.1f);
    for (const int chapter : {0, 1, 2, 3}) {
        SCOPED_TRACE(chapter);
        // Set before the copy is made, so that the applicant dresses for this chapter.
        DataManager::Instance()->SetCurrentChap(chapter);
        SceneObject& applicant = Assets::Get<Template>("Applicant").Copy();
        applicant.SetPosition({2, 0, 0});
        game.Run(0.2f);
        CharacterPhysics& body = *applicant.GetComponentInChildren<CharacterPhysics>();
        for (const float away : {60.0f, -60.0f}) {  // what is out of sight rests, and comes back as it was
            body.TeleportPosition({away, 0, 0});
            game.Run(0.3f);
        }
        // Chapters 0 and 3 come out elegant; 1 and 2 show the chest and the mended vest.
        const bool isElegant = chapter % 3 == 0;
        for (const char* const part : {"Collar", "Badge", "Tie"})
            EXPECT_EQ(applicant.FindBelow(part)->GetComponent<MeshRenderer>()->IsEnabled(), isElegant) << part;
        EXPECT_EQ(applicant.FindBelow("Chest")->GetComponent<MeshRenderer>()->IsEnabled(), !isElegant);
        const SceneObject& vest = *applicant.FindBelow("Spine 1")->FindChild("Look");
        EXPECT_EQ(vest.GetComponent<MeshRenderer>()->model->Name(), isElegant ? "Spine 1" : "Spine 1 mended");
        Destroy(&applicant);
    }
}
