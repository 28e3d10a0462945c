#!/usr/bin/env bash
# Makes the icon files and the logo in resources/shared/icons/ from the drawings in resources/art/. They are kept in the
# repository, so this runs only after a drawing was changed. Needs librsvg2-bin, icoutils, netpbm and fonts-liberation.
set -euo pipefail
cd "$(dirname "$0")/../resources"

readonly drawings=art/icons.svg
readonly sizes=(32 48 64) # for screens at 100, 150 and 200 %
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT

# make_icon FILE PART...: the parts of the drawing, one over the other
make_icon() {
  local file=$1 pictures=()
  shift
  sed "s|</svg>|$(printf '<use href="#%s"/>' "$@")</svg>|" $drawings >"$work/icon.svg"
  for size in "${sizes[@]}"; do
    rsvg-convert --width "$size" --height "$size" "$work/icon.svg" --output "$work/$size.png"
    pictures+=(--raw "$work/$size.png")
  done
  icotool --create "${pictures[@]}" --output "shared/icons/$file.ico"
}

rm -f shared/icons/*
for symbol in $(sed -n 's/.*<symbol id="\([a-z0-9_]*\)".*/\1/p' $drawings); do
  make_icon "${symbol}_on" tile "$symbol"
  make_icon "${symbol}_off" "$symbol"
done
rsvg-convert art/logo.svg | pngtopnm | ppmtobmp -quiet -bpp 24 >shared/icons/logo.bmp
