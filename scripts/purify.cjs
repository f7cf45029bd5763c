// Writes DOMPurify, which cleans HTML, as a text into src/pages/goods/catalogue/description/purify.generated.ts. It becomes a part
// of the editor's page, which can't load anything.
const { existsSync, readFileSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');

const root = join(__dirname, '..');
const script = readFileSync(join(root, 'node_modules/dompurify/dist/purify.min.js'), 'utf8')
  .replace(/\/\/# sourceMappingURL.*/, '')
  .replaceAll(/<(?=!--|\/?script)/gi, '\\x3c'); // within a page these would change where the script ends
const target = join(root, 'src/pages/goods/catalogue/description/purify.generated.ts');
const text = `// Made by scripts/purify.cjs from the installed package.\nexport const purify = ${JSON.stringify(script)};\n`;
if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text);
