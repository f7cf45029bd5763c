// Reads the outlines that the icons use from the installed icon packages into src/icons/glyphs.generated.ts.
// The list of names is src/icons/glyphs.json: Phosphor's filled ones on a grid of 256, Tabler's lines on one of 24.
const { existsSync, readFileSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');

const root = join(__dirname, '..');
const names = JSON.parse(readFileSync(join(root, 'src/icons/glyphs.json'), 'utf8'));
const folders = {
  fill: (name) => `@phosphor-icons/core/assets/fill/${name}-fill.svg`,
  line: (name) => `@tabler/icons/icons/outline/${name}.svg`,
};
const outlineOf = (file) => {
  const path = join(root, 'node_modules', file);
  if (!existsSync(path)) throw new Error(`No such icon: ${file}`);
  const paths = [...readFileSync(path, 'utf8').matchAll(/<path(?![^>]*stroke="none")[^>]*? d="([^"]+)"/g)];
  return paths.map(([, d]) => d).join('');
};
const tables = Object.entries(folders).map(([kind, file]) => {
  const rows = names[kind].map((name) => `  '${name}': '${outlineOf(file(name))}',\n`);
  return `export const ${kind} = {\n${rows.join('')}} as const;\n`;
});
const target = join(root, 'src/icons/glyphs.generated.ts');
const text = `// Made by scripts/glyphs.cjs from the installed icon packages.\n${tables.join('')}`;
if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text);
