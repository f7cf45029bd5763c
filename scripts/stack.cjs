// Puts the app's files and lines into a crash report: npm run stack tovi-app@1.0.0.1 android, then paste the report, and end
// it with Enter and Ctrl+D.
const { existsSync, readFileSync } = require('node:fs');
const { join } = require('node:path');
const { originalPositionFor, TraceMap } = require('@jridgewell/trace-mapping');
const { folderOf } = require('./maps.cjs');

const [, , release = 'RELEASE', platform = 'PLATFORM'] = process.argv;
const folder = folderOf(platform, release);
if (!existsSync(folder)) {
  console.error(`There is no ${folder}. Example: npm run stack tovi-app@1.0.0.1 android`);
  process.exit(1);
}
const maps = new Map();
function mapOf(code) {
  if (code === 'InternalBytecode.js') return undefined; // the phone's engine itself
  const file = [`${code}.map`, 'update.map'].map((name) => join(folder, name)).find(existsSync);
  if (file && !maps.has(file)) maps.set(file, new TraceMap(readFileSync(file, 'utf8')));
  return maps.get(file);
}
const report = readFileSync(0, 'utf8').replaceAll(String.raw`\n`, '\n'); // the stack is within JSON
console.log(
  report.replace(/(?:address at )?[^\s(@]*?([^\s(@/]+):(\d+):(\d+)/g, (place, code, line, column) => {
    const map = mapOf(code);
    const original = map && originalPositionFor(map, { line: Number(line), column: Number(column) });
    return original?.source ? `${original.source.replace(/^\//, '')}:${original.line}` : place;
  }),
);
