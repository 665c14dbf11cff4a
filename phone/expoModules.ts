import { readFile } from 'node:fs/promises';
import { glob } from 'tinyglobby';
import type { ExpoModule } from './native/setup';

// Reads the native modules of Expo's packages from their Kotlin sources.

const moduleIn = (source: string): ExpoModule | undefined => {
  const named = (pattern: RegExp) => [
    ...new Set(Array.from(source.matchAll(pattern), ([, name = '']) => name)),
  ];
  // The name is part of the definition, or a constant in the same file.
  const [name] = [...named(/\bName\("(\w+)"\)/g), ...named(/[mM]oduleName = "(\w+)"/g)];
  if (!name || !source.includes('= ModuleDefinition')) return undefined;
  return {
    name,
    functions: named(/(?<!Async)(?<!\w)Function(?:<[^(]*>)?\("(\w+)"/g),
    asyncFunctions: named(/AsyncFunction(?:<[^(]*>)?\("(\w+)"/g),
    viewFunctions: named(/AsyncFunction\("(\w+)"\) \{ view\b/g),
    classes: named(/\bClass(?:<[^(]*>)?\("?(\w+)/g),
    props: named(/\bProp(?:<[^(]*>)?\("(\w+)"/g),
    events: named(/"(on[A-Z]\w+)"/g),
  };
};

export const readExpoModules = async () => {
  const files = await glob('node_modules/{expo,expo-*,@expo/dom-webview}/android/**/*.kt', {
    ignore: '**/test/**',
  });
  const sources = await Promise.all(files.map((file) => readFile(file, 'utf8')));
  return sources.flatMap((source) => moduleIn(source) ?? []);
};
