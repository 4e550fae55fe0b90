// Writes the outlines of the glyphs that the game uses to a file. Each line holds a glyph's name, a tab and its SVG path.
// Usage: node tools/glyphs.mjs OUT FILE…
// A glyph counts as used if its name stands in one of the files.
import { readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';

function glyphSet() {
    try {
        return createRequire(import.meta.url)('@iconify-json/game-icons/icons.json').icons;
    } catch {
        console.error('The glyphs are missing. Run "npm ci" in the folder of this checkout, then build again.');
        process.exit(1);
    }
}

const [out, ...files] = process.argv.slice(2);
const words = new Set(files.flatMap((file) => readFileSync(file, 'utf8').match(/[a-z0-9]+(-[a-z0-9]+)*/g) ?? []));
const lines = Object.entries(glyphSet())
    .filter(([name]) => words.has(name))
    .map(([name, { body }]) => `${name}\t${body.match(/ d="([^"]*)"/)[1]}\n`);
writeFileSync(out, lines.join(''));
