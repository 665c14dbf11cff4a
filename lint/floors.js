import path from 'node:path';

// Imports point down only. The floors of the house, from the ground up; docs/architecture.md tells what lives there.

const floors = [
  { name: 'src/platform', has: (file) => file.startsWith('platform/') },
  { name: 'src/network', has: (file) => file.startsWith('network/') },
  { name: 'src/app/base', has: (file) => file.startsWith('app/base/') },
  { name: 'shared views', has: (file) => /^(component|trade_ui)\//.test(file) },
  {
    name: 'data of the areas',
    has: (file) => !/^\w+\/screens\//.test(file) && !file.startsWith('app/shell/'),
  },
  { name: 'screens of the areas', has: (file) => /^\w+\/screens\//.test(file) },
  { name: 'src/app/shell', has: () => true },
];

const floorOf = (file) => floors.findIndex((floor) => floor.has(file));
const areaOf = (file) => file.split('/')[0];
const isTest = (file) => /\.(test|e2e)\.tsx?$/.test(file);

/** A file of the project that an import names, from the project's root; nothing for a package. */
const fileOf = (importer, source) => {
  if (source.startsWith('@/')) return `src/${source.slice(2)}`;
  return source.startsWith('.') ? path.posix.join(path.posix.dirname(importer), source) : undefined;
};

/** What is wrong with an import, or nothing. Paths start at the project's root. */
export const problemOf = (importer, source) => {
  if (isTest(importer) || !importer.startsWith('src/'))
    return importer.startsWith('sandbox/') &&
      !isTest(importer) &&
      fileOf(importer, source)?.startsWith('src/')
      ? 'The sandbox plays the servers: it knows nothing of the app.'
      : undefined;
  if (source.startsWith('node:')) return 'The app runs on phones and in browsers, which have no Node.';
  const target = fileOf(importer, source);
  if (!target) return undefined;
  if (!target.startsWith('src/')) return 'The app imports nothing from outside src.';

  const [from, to] = [importer.slice(4), target.slice(4)];
  const [fromFloor, toFloor] = [floorOf(from), floorOf(to)];
  if (toFloor > fromFloor)
    return `${floors[fromFloor].name} stands below ${floors[toFloor].name}: move what both need down, or hand it in from above.`;
  if (/^\w+\/area$/.test(to) && from !== 'app/shell/areas.ts')
    return "An area's card is read by src/app/shell/areas.ts only.";
  if (floors[toFloor].name === 'screens of the areas' && fromFloor === toFloor && areaOf(from) !== areaOf(to))
    return 'Screens of another area are opened by route name, and its sheets by their openers.';
  return undefined;
};

const rule = {
  create(context) {
    const importer = path.relative(context.cwd, context.filename).split(path.sep).join('/');
    const check = (node) => {
      const message = node.source && problemOf(importer, node.source.value);
      if (message) context.report({ node: node.source, message });
    };
    return { ImportDeclaration: check, ExportNamedDeclaration: check, ExportAllDeclaration: check };
  },
};

export default { meta: { name: 'house' }, rules: { floors: rule } };
