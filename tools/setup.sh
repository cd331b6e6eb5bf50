# Sourced by ./play, ./test and ./bench: brings the missing packages and builds a preset.

here=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$here" || exit 1

# One worker for each core, but no more than memory allows (a compiler takes up to 1 GB).
jobs=${BF_JOBS:-$(nproc)}

# One line for whoever watches: what is going on, and how far. The next one takes its place, an empty one clears it.
progress() {
  [ -t 2 ] && [ "${TERM:-dumb}" != dumb ] && printf '\r\e[?7l%s\e[K\e[?7h' "$1" >&2
}

# Waits until nobody else holds this file or folder, for as long as the subshell lasts. What that has started holds it
# too: if the script is killed, whoever waits goes on when the last of it has ended.
alone_with() {
  exec 9<"$1"
  flock --nonblock 9 && return
  progress "Waiting for another ./play, ./test or ./bench"
  flock 9
}

install_packages() (
  alone_with "$(command -v apt-get)"
  local missing=() installed
  installed=$(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' 2>/dev/null | sed -n 's/^ii  *//p')
  while read -r package; do
    grep -qx "$package" <<<"$installed" || missing+=("$package")
  done < tools/packages.txt
  # Any Node.js with npm will do; it only fetches the icon sets.
  command -v npm >/dev/null || missing+=(npm)
  [ ${#missing[@]} -eq 0 ] && return
  echo "Installing: ${missing[*]}" >&2
  local apt=(env DEBIAN_FRONTEND=noninteractive apt-get -qq -o APT::Status-Fd=1 -o DPkg::Lock::Timeout=300)
  local log line share
  [ "$(id -u)" -eq 0 ] || apt=(sudo "${apt[@]}")
  log=$(mktemp)
  { "${apt[@]}" update && "${apt[@]}" install -y --no-install-recommends "${missing[@]}"; } 2>&1 |
    while IFS= read -r line; do
      IFS=: read -r _ _ share _ <<<"$line"
      case $line in
        dlstatus:*) progress "Fetching packages: ${share%%.*}%" ;;
        pmstatus:*) progress "Installing packages: ${share%%.*}%" ;;
        *) echo "$line" >> "$log" ;;
      esac
    done
  local result=${PIPESTATUS[0]}
  progress ""
  [ "$result" -eq 0 ] || cat "$log" >&2
  rm -f "$log"
  [ "$result" -eq 0 ] && return
  echo "The packages above could not be installed." >&2
  return 1
)

export CCACHE_MAXSIZE=${CCACHE_MAXSIZE:-20G}

# build PRESET FOLDER [targets...]
build() (
  local preset=$1 folder=$2
  shift 2
  local said made_for
  mkdir -p "$folder"
  alone_with "$folder"
  # What was built before the repository was moved or copied would lead back to the old place.
  made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null)
  [ "$made_for" -ef . ] || find "$folder" -mindepth 1 -delete
  progress "Preparing the build"
  [ -f "$folder/build.ninja" ] || said=$(cmake --preset "$preset" 2>&1) || {
    progress ""
    echo "$said" >&2
    return 1
  }
  # Each step tells with this mark how many are done; all else that comes is shown whole.
  NINJA_STATUS=$'\1%f of %t\1' ninja -C "$folder" -j "$jobs" "$@" 2>&1 |
    while IFS= read -r line; do
      case $line in
        # It looks again for what there is to build.
        $'\1'0*) ;;
        $'\1'*) line=${line#?}; progress "Building ${line%%$'\1'*}" ;;
        '-- '* | 'ninja: no work'* | 'ninja: Entering'*) ;;
        *) progress ""; printf '%s\n' "$line" >&2 ;;
      esac
    done
  local result=${PIPESTATUS[0]}
  progress ""
  return "$result"
)
