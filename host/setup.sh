# Sourced by play and check: goes to the repository and brings what building needs. Quick when all is there.
cd "$(dirname "${BASH_SOURCE[0]}")/.."

stop() {
    echo "$1" >&2
    exit 1
}

# Waits for another apt, which apt itself does for one of its locks only.
apt_get() {
    local said
    until said=$("${as_root[@]}" env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -qq "$@" 2>&1 > /dev/null); do
        [[ $said == *"Could not get lock"* ]] || { echo "$said" >&2; return 1; }
        sleep 3
    done
}

install_packages() {
    local missing=() package
    while read -r package; do
        [[ -z $package || $package == \#* ]] && continue
        # npm may have come with another package
        command -v "$package" > /dev/null && continue
        [[ $(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null) == installed ]] || missing+=("$package")
    done < host/packages.txt
    ((${#missing[@]})) || return 0

    local as_root=()
    ((EUID == 0)) || as_root=(sudo)
    echo "Installing with apt, as soon as it is free: ${missing[*]}"
    apt_get update || true # a source that doesn't answer may not be needed
    apt_get install -y --no-install-recommends "${missing[@]}" ||
        stop "These packages are needed. Root can install them: apt-get install ${missing[*]}"
}

# As many at once as the machine has cores, and not more than its free memory holds: one takes up to 1 GB.
compilers() {
    awk -v most="$(nproc)" '/^MemAvailable/ && $2 / 2^20 < most { most = int($2 / 2^20) + 1 }
        END { print most }' /proc/meminfo
}

# build PRESET TARGET...
build() {
    local preset=$1 cache=build/$1/CMakeCache.txt made
    shift
    [[ -z $(find build -maxdepth 2 ! -writable 2> /dev/null) ]] ||
        stop "You can't write to all of build/, as if root had built it. Let root type: chown -R $(id -un) '$PWD/build'"
    # CMake refuses a folder that was moved or copied, and a fresh cache would forget the archive key.
    made=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache" 2> /dev/null) || true
    [[ -z $made || $made -ef . ]] ||
        stop "This folder was built as $made. To build it here, first type this, and add what else you have set:
    cmake --fresh --preset $preset -S '$PWD' '-D$(grep ^VELMORRAND_ARCHIVE_KEY "$cache")'"
    cmake --preset "$preset" > /dev/null
    cmake --build --preset "$preset" --parallel "${CMAKE_BUILD_PARALLEL_LEVEL:-$(compilers)}" --target "$@"
}
