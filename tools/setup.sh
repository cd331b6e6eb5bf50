# Sourced by ./play, ./test and ./bench: brings the missing packages and builds a preset.

here=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$here" || exit 1

# One worker for each core, but no more than memory allows (a compiler takes up to 1 GB).
jobs=${BF_JOBS:-$(nproc)}

install_packages() {
  local missing=() installed
  installed=$(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' 2>/dev/null | sed -n 's/^ii  *//p')
  while read -r package; do
    grep -qx "$package" <<<"$installed" || missing+=("$package")
  done < tools/packages.txt
  # Any Node.js with npm will do; it only fetches the icon sets.
  command -v npm >/dev/null || missing+=(npm)
  [ ${#missing[@]} -eq 0 ] && return
  echo "Installing: ${missing[*]}" >&2
  local root=()
  [ "$(id -u)" -eq 0 ] || root=(sudo)
  "${root[@]}" apt-get update -qq >&2 &&
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends \
      -o DPkg::Lock::Timeout=300 "${missing[@]}" >&2 || {
    echo "The packages above could not be installed." >&2
    exit 1
  }
}

export CCACHE_MAXSIZE=${CCACHE_MAXSIZE:-20G}

# build PRESET FOLDER [targets...]
build() {
  local preset=$1 folder=$2
  shift 2
  local said made_for
  # What was built before the repository was moved or copied would lead back to the old place.
  made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null)
  [ "$made_for" -ef . ] || rm -rf "$folder"
  [ -f "$folder/build.ninja" ] || said=$(cmake --preset "$preset" 2>&1) || {
    echo "$said" >&2
    return 1
  }
  ninja -C "$folder" -j "$jobs" --quiet "$@" 2>&1 | grep -v -e '^ninja: no work' -e '^-- ' -e '^ninja: Entering' >&2
  return "${PIPESTATUS[0]}"
}
