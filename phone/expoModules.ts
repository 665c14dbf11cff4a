import { readFile } from 'node:fs/promises';
import { glob } from 'tinyglobby';
import type { ExpoModule } from './native/setup';

// Reads the native modules of Expo's packages from their Kotlin sources: definitions, or classes with annotations. The stand-in
// for the native side provides functions with the same names.

const moduleIn = (source: string): ExpoModule | undefined => {
  const namesIn = (pattern: RegExp) => [
    ...new Set(Array.from(source.matchAll(pattern), ([, name = '']) => name)),
  ];
  const [annotated] = namesIn(/@ExpoModule\("(\w+)"\)/g);
  // The name is part of the definition, or a constant in the same file.
  const [name = annotated] = [...namesIn(/\bName\("(\w+)"\)/g), ...namesIn(/[mM]oduleName = "(\w+)"/g)];
  if (!name || !(annotated || source.includes('= ModuleDefinition'))) return undefined;
  return {
    name,
    functions: namesIn(/(?:\bFunction(?:<[^(]*>)?\("|@JS\s+fun )(\w+)/g),
    asyncFunctions: namesIn(/(?:AsyncFunction(?:<[^(]*>)?\("|@JS\s+suspend fun )(\w+)/g),
    // Functions of a module's views, which get the view as their first parameter. `asyncFunctions` contains them, too.
    viewFunctions: namesIn(/AsyncFunction\("(\w+)"\) \{ view\b/g),
    classes: namesIn(/\bClass(?:<[^(]*>)?\("?(\w+)/g),
    props: namesIn(/\bProp(?:<[^(]*>)?\("(\w+)"/g),
    events: namesIn(/"(on[A-Z]\w+)"/g),
  };
};

export const readExpoModules = async () => {
  const files = await glob('node_modules/{expo,expo-*,@expo/dom-webview}/android/**/*.kt', {
    ignore: '**/test/**',
  });
  const sources = await Promise.all(files.map((file) => readFile(file, 'utf8')));
  return sources.flatMap((source) => moduleIn(source) ?? []);
};
