#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"

namespace engine {

// The player's folder, and whole files in it. A name is a path relative to that folder; an absolute path is taken as it
// is. Errors name the file.
class Files {
 public:
  // Where the desktop keeps a program's data: $XDG_DATA_HOME/program or ~/.local/share/program.
  static std::string DefaultFolder(std::string_view program);
  // Makes the folder when it is missing, closed to others. One that was there is closed too if it is the program's own;
  // somebody may have named one that is also for other things. To be called before everything else here; until then it
  // is the working folder.
  static Result<> SetFolder(const std::string& folder, bool isOwn = false);
  static const std::string& Folder();
  // Keeps other programs that ask out of the folder, until this one ends or claims another. False when one is in it.
  // Whoever gets it finishes what a killed one had half done; see Together.
  static bool Claim();
  static std::string Path(std::string_view name);

  static bool Exists(std::string_view name);
  // Sees what WriteSoon has taken, written or not.
  static Result<std::string> Read(std::string_view name);
  // Replaces the file in one step: after a failure or a power cut it holds the old content or the new one, whole. Only
  // the player may read it. Missing folders are made. Fails for a file that is owed with others; see Together.
  static Result<> Write(std::string_view name, std::string_view content);
  // The same without waiting for the disk. Of several contents for one file, only the last may get written. A failure
  // is told to the player. The outcome is also reported on a thread of its own, unless a later content for the file
  // came before this one's turn. What the file shall hold is made of the content there too, if told how.
  using Pack = std::function<std::string(std::string_view content)>;
  // A content that others need too is shared, not copied.
  using Content = std::shared_ptr<const std::string>;
  static void WriteSoon(std::string_view name, Content content, std::function<void(const Result<>&)> done = {},
                        Pack pack = {});
  static void WriteSoon(std::string_view name, std::string content) {
    WriteSoon(name, std::make_shared<const std::string>(std::move(content)));
  }
  // What WriteSoon is given while one of these exists belongs together: a kill or a full disk leaves all of it or none.
  // What the disk refuses stays owed, as a whole: until all of it can be written, whatever else belongs together joins
  // it, and so does each later content for one of its files. The outcome is reported at each attempt. Nothing is
  // written until the last one is gone, so keep it for a moment only.
  class Together {
   public:
    Together();
    Together(const Together&) = delete;
    ~Together();
  };
  // A second copy of what belongs together, for when that is damaged: never ahead of it, nor in its way.
  static void WriteAfter(std::string_view name, Content content);
  // Waits until all of it is on the disk or was refused. False when something is owed; it has had another chance. Done
  // by itself at the program's end.
  static bool Finish();

  // A missing file or folder counts as deleted. What was to be written there is forgotten.
  static Result<> Delete(std::string_view name);
  static Result<> DeleteTree(std::string_view name);
  static Result<> MakeFolder(std::string_view name);
  // The names of the files (without those of its folders), sorted.
  static std::vector<std::string> List(std::string_view folder);

  // Renames a file that can't be read, so that nothing is lost, and tells the player.
  static void SetAside(std::string_view name, std::string_view why);
  // The same for a content that can't be read and never was in that file: it is saved beside it, without waiting, and
  // owed until it is.
  static void KeepAside(std::string_view name, std::string_view why, Content content,
                        std::function<void(const Result<>&)> done = {});
};

}  // namespace engine
