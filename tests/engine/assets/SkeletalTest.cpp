/*
 * Checks rigs, the text descriptions from which moving pictures are made, and the state that plays
 * them. The first test builds a small rig and follows its clips by hand through time scale,
 * callbacks, loops and missing data. The second goes through rigs of the built art and looks up
 * the picture of each part at several moments, so it needs the build's files.
 */
#include "engine/assets/Pictures.h"

#include "BuildPaths.h"

namespace engine {

// Keys are written time:value, and the number behind a clip's names is its length. $picture is
// filled in when the rig is made.
constexpr std::string_view kRig = R"(
rig box
  part back shade size=10 colour=#00000080
  part lid $picture in=back at=0,10 size=4
  clip open,dakai 2
    lid y 0:0 1:20
    lid picture 0:$picture 1:up
    back alpha 0:1 2:0.5
  clip idle 1
    back scale 0:2 1:2
)";

TEST(Skeletal, ClipsMoveTheirParts) {
  SkeletalData::Rigs rigs;
  ASSERT_EQ(rigs.Add("r", kRig), "");
  EXPECT_FALSE(rigs.Make("bag", {}));
  SkeletalState state(rigs.Make("box", {{"picture", "down"}}));
  ASSERT_EQ(state.Pose().size(), 2u);
  EXPECT_EQ(state.Pose()[1].picture, "down");
  EXPECT_EQ(state.Pose()[1].place.t, (Vec2{0, 10}));

  int completed = 0;
  // The callback starts another clip on the track that has just ended, so the state must bear
  // being changed from within it.
  state.Play(0, "dakai", false, [&] {
    ++completed;
    state.Play(0, "idle", true, [&] { ++completed; });
  });
  EXPECT_EQ(state.Playing(0), "open");
  state.SetTimeScale(2);
  // At time scale 2 this reaches 0.5 in the clip, halfway from 0 to 20: the 10 is added to the
  // lid's own 10, which makes 20.
  state.Advance(0.25f);
  EXPECT_NEAR(state.Pose()[1].place.t.y, 20, 1e-4f);
  state.Advance(0.25f);
  EXPECT_EQ(state.Pose()[1].picture, "up");
  // Now the clip stands at 2, its full length, so it completes and the callback starts "idle".
  state.Advance(0.5f);
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(state.Playing(0), "idle");
  // The parent's scale holds for what hangs on it.
  state.Advance(0);
  // "idle" begins with the back at scale 2 and does not move the lid, whose 10 therefore counts as
  // 20.
  EXPECT_NEAR(state.Pose()[1].place.t.y, 20, 1e-4f);
  // Half a second at scale 2 is one round of "idle", so the two calls add two completions to the
  // first.
  state.Advance(0.5f);
  state.Advance(0.5f);
  EXPECT_EQ(completed, 3);
  state.ClearTracks();
  state.Advance(0);
  EXPECT_EQ(state.Pose()[1].place.t, (Vec2{0, 10}));

  // Something plays for every name; without data a clip just ends.
  state.Play(0, "nobody knows", false);
  EXPECT_EQ(state.Playing(0), "open");
  SkeletalState empty;
  // Though asked to loop, it completes once in two steps, which takes the count from 3 to 4.
  empty.Play(0, "open", true, [&] { ++completed; });
  empty.Advance(0.1f);
  empty.Advance(0.1f);
  EXPECT_EQ(completed, 4);
  EXPECT_TRUE(empty.Pose().empty());

  EXPECT_EQ(rigs.Add("r", "rig a\n  part b c in=d\n  b x 0:1\n"),
            "r:2: no part 'd' above\nr:3: 'b' is no part, or stands before any clip, or has no keys\n");
}

// Every rig moves pictures that exist, whatever clip and moment.
TEST(Content, MovingPicturesAreComplete) {
  const auto loaded = Pictures::Load(BF_BUILD_DIR "/assets/art");
  ASSERT_TRUE(loaded) << loaded.Error();
  const auto& pictures = *loaded;
  EXPECT_TRUE(pictures->Find("icon/shop"));
  EXPECT_TRUE(pictures->Find("SpritesBundle/Dynamic/Archer.png"));
  EXPECT_FALSE(pictures->Find("nothing"));
  EXPECT_FALSE(pictures->FindSkeletal("SpritesBundle/Dynamic/Archer.png"));
  for (const char* key :
       {"SpineNew/TreasureBox/Chest_gold_SkeletonData.asset", "A/Expression/laugh_SkeletonData",
        "SpineNew/ArtifactCharge/23-sqjh_SkeletonData.asset", "A/qiuzhang/GiftBtn/lb_SkeletonData.asset",
        "SpineNew/MainReady/VersusSpine_SkeletonData", "SpineNew/Items/UniversalCard/tyk-4_SkeletonData",
        "A/Loading_Season2/LoadingBGSpine_Season2.asset", "SpineNew/Any/thing_SkeletonData.asset"}) {
    const auto data = pictures->FindSkeletal(key);
    ASSERT_TRUE(data) << key;
    for (const SkeletalData::Clip& clip : data->Clips()) {
      SkeletalState state(data);
      state.Play(0, clip.names[0], false);
      for (int i = 0; i < 10; ++i) {
        // Nine such steps reach the clip's end and the tenth goes past it, so the pose after the
        // end is tested too.
        state.Advance(clip.length / 9);
        for (const SkeletalState::Posed& part : state.Pose()) {
          EXPECT_TRUE(pictures->Find(part.picture)) << key << " " << clip.names[0] << " " << part.picture;
        }
      }
    }
  }
}

}  // namespace engine
