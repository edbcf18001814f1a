# Where long columns close up, every card finds its new place. Here all of them are long.
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
build=$(dirname "$1")
cp -rs "$build"/resources/* "$folder"
table=Prefabs/Klondike/Table.json
rm "$folder/$table"
sed 's/"columnLength": *[0-9]*/"columnLength": 520/' "$build/resources/$table" > "$folder/$table"
export SOLITAIRE_RESOURCES="$folder"

"$build/playtest" /dev/stdin <<PLAY
until HomePage 3
klondike soak 10
PLAY
