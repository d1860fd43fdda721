# Shared by ./play and ./test: installs what is missing, then builds.  Prepare PRESET TARGET...

# What root builds and saves, the folder's owner couldn't change any more.
if [ "${SUDO_USER:-root}" != root ] && [ ! -O . ]; then exec sudo -Hu "$SUDO_USER" "./${0##*/}" "$@"; fi

mkdir -p build
[ -w "${HOME:-}" ] || export HOME=$PWD/build  # ccache and npm need one, and who runs in a container may have none
trap 'exit 130' INT  # Ctrl-C ends it all, whatever the program that runs makes of it

Say() { printf '%s\n' "$*" >&2; }
Stop() { Say "$*"; exit 1; }

InstallMissing() {
  command -v dpkg-query >/dev/null || Stop "This needs Debian's packages: see packages.txt for what to install."
  local missing=() package
  for package in $(grep -v '^#' packages.txt); do
    dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null | grep -q '^installed$' || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  local root=()
  [ "$(id -u)" = 0 ] || root=(sudo)
  Say "Installing: ${missing[*]}"
  "${root[@]}" true || Stop "Please install as root: apt-get install ${missing[*]}"
  # Where no name is answered, it would go on for hours.
  "${root[@]}" timeout --foreground 180 apt-get update -qq || Stop "The package lists can't be fetched: is there a network?"
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null ||
    Stop "The packages can't be installed; the lines above say why."
}

FreeSpace() { df -Pk . | awk 'NR == 2 {print int($4 / 1024)}'; }  # MB

Prepare() {
  local preset=$1 folder=build/$1 source
  shift
  flock --nonblock 5 || { Say "Another build is under way here; this one waits for it."; flock 5; }
  InstallMissing
  [ -d "$folder" ] || [ "$(FreeSpace)" -gt 4000 ] || Stop "The build needs 4 GB of disk space; there are $(FreeSpace) MB."
  # In a folder that was moved or copied, the build would go on with the sources in the former place.
  source=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null) || true
  [ "$source" -ef . ] || rm -f "$folder/build.ninja"
  if [ ! -f "$folder/build.ninja" ]; then
    cmake --fresh --preset "$preset" >"$folder.log" 2>&1 || { cat "$folder.log" >&2; Stop "The build can't be set up."; }
  fi
  NINJA_STATUS='[%p, %e s] ' ninja -C "$folder" "$@" && return
  [ "$(FreeSpace)" -gt 500 ] || Stop "The build failed: the disk is nearly full."  # compilers and linkers just crash
  Stop "The build failed; the first error stands above."
} 5>build/preparing  # locked meanwhile: two builds at once would write the same files
