# What ./play and ./check share: the packages that the client needs, and one build folder for each of the two.

packages=(
	g++ mold cmake ninja-build ccache pkg-config python3
	libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libpixman-1-dev libfreetype-dev fonts-wqy-microhei fonts-symbola
	ca-certificates libcurl4-openssl-dev libasio-dev libsecret-1-dev libarchive-dev libsimdjson-dev
	libsqlite3-dev libcrypt-dev libgtest-dev libbenchmark-dev
)
jobs=${JOBS:-$(nproc)}

say() { echo "== $*" >&2; }

fail() {
	echo "== FAILED: $*" >&2
	exit 1
}

install_missing() {
	local states missing=() package
	states=$(dpkg-query -W -f='${Package} ${db:Status-Status}\n' "${packages[@]}" 2>/dev/null)
	for package in "${packages[@]}"; do
		[[ $'\n'$states$'\n' == *$'\n'"$package installed"$'\n'* ]] || missing+=("$package")
	done
	[ ${#missing[@]} -eq 0 ] && return
	local as_root=()
	if [ "$(id -u)" -ne 0 ]; then
		as_root=(sudo)
		if ! command -v sudo >/dev/null || ! { sudo -n true 2>/dev/null || [ -t 0 ]; }; then
			fail "some packages are missing; install them as root with:
apt-get update && apt-get install -y --no-install-recommends ${missing[*]}"
		fi
	fi
	say "installing ${missing[*]}"
	local log
	log=$(mktemp)
	if ! { "${as_root[@]}" apt-get update &&
		"${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"; } \
		>"$log" 2>&1; then
		tail -n 20 "$log" >&2
		fail "the packages could not be installed"
	fi
	rm -f "$log"
}

# build FOLDER [cmake options] [--target NAME]: nothing is said when there is nothing to do.
build() {
	local folder=build/$1 target=all options=()
	shift
	while [ $# -gt 0 ]; do
		case $1 in
			--target) target=$2; shift 2 ;;
			*) options+=("$1"); shift ;;
		esac
	done
	install_missing
	if [ ! -f "$folder/build.ninja" ]; then
		say "preparing $folder"
		cmake -S . -B "$folder" -G Ninja "${options[@]}" >/dev/null ||
			fail "the build could not be prepared"
	fi
	# Only somebody who has to wait is told why.
	{ sleep 3 >/dev/null 2>&1 && say "building (the first time takes some minutes)"; } &
	local notice=$! status
	ninja -C "$folder" -j "$jobs" --quiet "$target" 2>&1 | grep -Ev '^(ninja: no work to do|-- )'
	status=${PIPESTATUS[0]}
	kill "$notice" 2>/dev/null
	[ "$status" -eq 0 ] || fail "the build failed"
}
