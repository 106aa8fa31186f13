# Debian packages that building, playing and testing need; read by ./play and ./test.

build_packages="g++ cmake ninja-build pkgconf mold libsdl2-dev libx11-dev libxss-dev libsdl2-image-dev libpng-dev
  zlib1g-dev libraqm-dev libfreetype-dev libharfbuzz-dev libfontconfig-dev libopenal-dev libasound2-dev
  libsndfile1-dev libcurl4-openssl-dev libicu-dev libssl-dev libsqlite3-dev nlohmann-json3-dev libgles-dev libegl-dev
  libgl1-mesa-dri librsvg2-bin ca-certificates fonts-motoya-l-maruberi fonts-dosis fonts-vlgothic fonts-noto-core
  fonts-wqy-microhei fonts-symbola"
test_packages="libgtest-dev libbenchmark-dev"

# need PURPOSE PACKAGE...: installs those that are missing, and says so first.
need() {
  purpose=$1
  shift
  # One line for each package that is installed whole; the others are missing.
  installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "$@" 2>/dev/null | sed -n 's/^installed //p')
  missing=
  for package; do
    case " $(echo $installed) " in *" $package "*) ;; *) missing="$missing $package" ;; esac
  done
  [ -n "$missing" ] || return 0
  sudo=
  [ "$(id -u)" = 0 ] || sudo=sudo
  echo "To $purpose, these Debian packages are installed${sudo:+ (with sudo, which may ask for your password)}:$missing" >&2
  if ! command -v apt-get >/dev/null; then
    echo "This isn't a Debian system: install their like yourself." >&2
    exit 1
  fi
  # Another installation may be under way, as when the machine has just started: it is waited for. And a source that
  # fails may be one that has none of these packages.
  said=$($sudo sh -c "exec 2>&1
    for second in \$(seq 600); do
      lists=\$(LC_ALL=C apt-get update -qq 2>&1)
      case \$lists in *'Could not get lock'*) sleep 1 ;; *) break ;; esac
    done
    echo \"\$lists\"
    DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends \\
      -o DPkg::Lock::Timeout=600 $missing") || {
    echo "$said" >&2
    exit 1
  }
}
