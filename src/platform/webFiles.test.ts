import { readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /\.tsx?$/.test(file) && !file.includes('.test.'));
const textOf = (file: string) => readFileSync(join('src', file), 'utf8');
const nameOf = (file: string) => file.replace(/(\.web)?\.tsx?$/, '');

// The compiler and the unit tests only read the files for phones.
test('files for browsers export all that is imported from them', () => {
  const browsers = new Map(files.filter((file) => file.includes('.web.')).map((file) => [nameOf(file), textOf(file)]));
  const missing = files
    .filter((file) => file.includes('.web.') || !browsers.has(nameOf(file)))
    .flatMap((file) =>
      [...textOf(file).matchAll(/^import \{([^}]*)\} from '([^']*)'/gm)].flatMap(([, names = '', from = '']) => {
        const source = from.startsWith('.') ? posix.join(posix.dirname(file), from) : from.replace('@/', '');
        const text = browsers.get(source);
        const values = names.split(',').flatMap((name) => /^\s*(?!type )(\w+)/.exec(name)?.[1] ?? []);
        return text
          ? values
              .filter((name) => !RegExp(`^export .*\\b${name}\\b`, 'm').test(text))
              .map((name) => `${source}: ${name}`)
          : [];
      }),
    );
  expect(missing).toEqual([]);
});
