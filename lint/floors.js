import { isBuiltin } from 'node:module';
import path from 'node:path';

// Imports point down only. The floors of the house, from the ground up; docs/architecture.md tells what lives there.

const floors = [
  { name: 'src/platform', has: /^platform\b/ },
  { name: 'src/network', has: /^network\b/ },
  { name: 'src/base', has: /^base\b/ },
  { name: 'shared views', has: /^component\b/ },
  { name: 'data of the areas', has: /^(?!app\b|\w+\/(views|screens)\b)/ },
  { name: 'views that areas share', has: /^\w+\/views\b/ },
  { name: 'screens of the areas', has: /^\w+\/screens\b/ },
  { name: 'src/app', has: /^app\b/ },
];
const data = 4;
const screens = 6;

const floorOf = (file) => floors.findIndex((floor) => floor.has.test(file));
const areaOf = (file) => file.split('/')[0];

/** Kept, though no page needs it. */
const isSpare = (file) => /\/spare\//.test(file);

/** A file of the project that an import names, from the project's root; nothing for a package. */
const fileOf = (importer, source) => {
  if (source.startsWith('@/')) return `src/${source.slice(2)}`;
  return source.startsWith('.') ? path.posix.join(path.posix.dirname(importer), source) : undefined;
};

/**
 * What is wrong with an import, or nothing. Paths start at the project's root; `isLazy` is an `import()`, by which
 * views and screens are opened from below, and from other areas.
 */
export const problemOf = (importer, source, isLazy = false) => {
  const target = fileOf(importer, source);
  if (importer.startsWith('sandbox/') && target?.startsWith('src/'))
    return 'The sandbox plays the servers: it knows nothing of the app.';
  if (!importer.startsWith('src/')) return undefined;

  const isTest = /(\.test|ForTests)\.tsx?$/.test(importer);
  if (!isTest && isBuiltin(source)) return 'The app runs on phones and in browsers, which have no Node.';
  if (!target) return undefined;
  if (!target.startsWith('src/')) return isTest ? undefined : 'The app imports nothing from outside src.';

  const [from, to] = [importer.slice(4), target.slice(4)];
  if (!isTest && isSpare(to) && !isSpare(from)) return 'It is needed now: move it out of the spare parts.';
  const [fromFloor, toFloor] = [floorOf(from), floorOf(to)];
  if (isLazy && fromFloor >= data && toFloor > data && toFloor <= screens) return undefined;
  if (toFloor > fromFloor)
    return `${floors[fromFloor].name} stands below ${floors[toFloor].name}: move what both need down, or hand it in from above.`;
  if (/^\w+\/area$/.test(to) && from !== 'app/areas.ts')
    return "An area's card is read by src/app/areas.ts only.";
  if (toFloor === screens && fromFloor === screens && areaOf(from) !== areaOf(to))
    return 'Screens of another area are opened by route name, and its sheets by their openers.';
  return undefined;
};

const rule = {
  create(context) {
    const importer = path.relative(context.cwd, context.filename).split(path.sep).join('/');
    const check = (node) => {
      const source = node.source?.value;
      const message =
        typeof source === 'string' && problemOf(importer, source, node.type === 'ImportExpression');
      if (message) context.report({ node: node.source, message });
    };
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
    };
  },
};

export default { meta: { name: 'house' }, rules: { floors: rule } };
