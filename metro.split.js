// Splits the code that the browser's files share, so that 300 KB less come before the sign-in.
//
// Expo makes a file of what each `import()` names, and one more, "__common", of all that several of them need: the start
// page would wait for it. Here that becomes two files, which it doesn't ask for: "__common" with what the first pages need,
// and "__features" with the rest. src/platform/codeChunks.web.ts loads them before the first file that needs them.
//
// Expo has no setting for this. So its list of files is changed when it is about to name them; it writes them itself then,
// with right source maps. When a new Expo does that in another way, the build stops here, or e2e/code-chunks.spec.ts finds the
// sign-in too heavy. Without the call in metro.config.js the app runs all the same: this file can go as soon as Expo can
// keep shared code from the start page, or when nobody minds the 300 KB.
const { join } = require('node:path');
const naming = require('@expo/metro-config/build/serializer/computeChunkFilenames');
const { Chunk } = require('@expo/metro-config/build/serializer/serializeChunks');

const ENTRY = join(__dirname, 'index.ts');
/** What is needed before the first feature. */
const START = [
  ENTRY,
  join(__dirname, 'src/pages/start/sign-in/screens.ts'),
  join(__dirname, 'src/pages/start/home/screens.ts'),
  join(__dirname, 'src/core/logging/crashReporting.ts'),
  require.resolve('expo-sqlite'),
];

/** These modules, and what must be there with them. What `import()` names comes when it is used. */
function withDependencies(modules, graph) {
  const all = new Set(modules);
  for (const { dependencies } of all)
    for (const { absolutePath, data } of dependencies.values()) {
      const module = !data.data.asyncType && graph.dependencies.get(absolutePath);
      if (module) all.add(module);
    }
  return all;
}
/** A line of code for the beginning of a file. */
const lineOf = (code) => ({
  path: 'codeFiles',
  dependencies: new Map(),
  inverseDependencies: new Set(),
  getSource: () => Buffer.from(''),
  output: [{ type: 'js/script/virtual', data: { code, lineCount: 1, map: [] } }],
});

const { precomputeChunkFilenames } = naming;
naming.precomputeChunkFilenames = (build) => {
  const { chunks, chunksByPath, serializerConfig } = build;
  const findChunk = (name) => [...chunks].find((chunk) => chunk.name === name);
  const shared = findChunk('/__common.js');
  if (!shared || !findChunk(ENTRY)) return precomputeChunkFilenames(build); // a chart's page on phones

  const { graph, options } = shared;
  const missing = START.find((path) => !graph.dependencies.has(path));
  if (missing) throw new Error(`metro.split.js names ${missing}, which the app doesn't have`);
  const start = withDependencies(
    START.map((path) => graph.dependencies.get(path)),
    graph,
  );
  const moved = [...shared.deps].filter((module) => !start.has(module));
  const features = new Chunk('/__features.js', moved, graph, options, true, true);
  for (const module of moved) {
    shared.deps.delete(module);
    chunksByPath.set(module.path, features);
  }
  chunks.add(features);
  shared.isAsync = true; // the start page doesn't ask for it

  const names = precomputeChunkFilenames(build);
  const addressOf = (chunk) => `/${names.get(chunk)}`;
  const laterFiles = [...chunks].filter(({ isAsync, sealed }) => isAsync && !sealed); // no workers
  // A file says that it has come: a server may send its start page in place of one that it no longer has.
  for (const file of laterFiles) file.preModules.add(lineOf(`codeFiles.add("${addressOf(file)}");`));
  /** Files that do without what only features need. */
  const early = laterFiles.filter(({ deps }) => {
    const needed = withDependencies(deps, graph);
    return !moved.some((module) => needed.has(module));
  });
  const sharedCode = { first: addressOf(shared), features: addressOf(features), early: early.map(addressOf) };
  const runtime = findChunk('/__expo-metro-runtime.js');
  runtime.preModules.add(lineOf(`var codeFiles = new Set(), sharedCode = ${JSON.stringify(sharedCode)};`));
  // Browsers keep a file by its name, so the name must change with what the file says.
  names.set(runtime, runtime.getFilename(runtime.getStableChunkSource(serializerConfig)));
  return names;
};
