// Source maps tell which line of the app a crash report means. A release keeps its own in dist-maps, where "npm run stack"
// reads them. They show the app's code, so none stays in a folder that goes out.
const { copyFileSync, existsSync, mkdirSync, readdirSync, rmSync } = require('node:fs');
const { basename, join } = require('node:path');

if (existsSync('.env')) process.loadEnvFile('.env');
const { EXPO_PUBLIC_ENVIRONMENT: environment, EXPO_PUBLIC_VERSION: version, EXPO_PUBLIC_BUILD: build } = process.env;
exports.isRelease = environment === 'PROD';

/** Crash reports give a release the same name: src/core/logging/crashReporting.ts. */
exports.folderOf = (platform, release = `tovi-app@${version || '1.0.0'}.${build || '1'}`) =>
  join('dist-maps', release, platform);

/** After a build that has written into this folder. */
exports.keepMaps = (platform, folder) => {
  const kept = exports.folderOf(platform);
  mkdirSync(kept, { recursive: true });
  for (const file of readdirSync(folder, { recursive: true }).filter((name) => name.endsWith('.map'))) {
    // A map is found by the name of its code. Phones give an update over the air another name.
    const name = basename(file).replace(/^index-\w+\.hbc/, 'update');
    if (!file.startsWith('www.bundle')) copyFileSync(join(folder, file), join(kept, name)); // no reports come from charts
    rmSync(join(folder, file));
  }
};
// "npm run apk" builds without Expo's command line.
if (require.main === module) exports.keepMaps(...process.argv.slice(2));
