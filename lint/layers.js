import { isBuiltin } from 'node:module';
import path from 'node:path';

// Enforces the layers described in docs/architecture.md: imports point to the same layer or a lower one. The data and views of
// areas have an order, too, while screens may use those of all areas.

/** From bottom to top. A file belongs to the first layer that matches. */
const layers = [
  { name: 'src/platform', has: /^platform\b/ },
  { name: 'src/network', has: /^network\b/ },
  { name: 'src/base', has: /^base\b/ },
  { name: 'src/component', has: /^component\b/ },
  { name: 'data of areas', has: /^(?!app\b|\w+\/(views|screens)\b)/ },
  { name: 'views of areas', has: /^\w+\/views\b/ },
  { name: 'screens of areas', has: /^\w+\/screens\b/ },
  { name: 'src/app', has: /^app\b/ },
];
/** Positions in `layers`. */
const data = 4;
const views = 5;
const screens = 6;

/** Order of the areas, from bottom to top: their data and views import only from areas before them. */
const areas = [
  'change',
  'account',
  'market',
  'share',
  'order',
  'futures',
  'spot',
  'wallet',
  'earn',
  'settings',
  'community',
  'rewards',
  'bot',
  'card',
  'onchain',
  'home',
];
/** Areas that need each other: which later ones an area may import, and why. */
const exceptions = {
  futures: {
    wallet:
      'One-click positions are paid from the spot account, and the wallet transfers to the futures account.',
    rewards: 'Bonuses pay for one-click positions, and open their form.',
    bot: 'One-click positions are stored as bots, and futures grids follow the rules of positions.',
  },
  spot: { bot: 'Stop-limit orders are stored as bots.' },
  earn: { bot: 'Repeated dual investments are both earn products and bots.' },
  community: { bot: 'Posts contain published bots, which have comments and likes.' },
};

const layerOf = (file) => layers.findIndex((layer) => layer.has.test(file));
const areaOf = (file) => file.split('/')[0];
const isSpare = (file) => /\/spare\//.test(file);

/** Path of an imported file from the project's root. Undefined for packages. */
const fileOf = (importer, source) => {
  if (source.startsWith('@/')) return `src/${source.slice(2)}`;
  return source.startsWith('.') ? path.posix.join(path.posix.dirname(importer), source) : undefined;
};

/**
 * Returns what is wrong with an import, or undefined. `importer` is a path from the project's root. Lazy imports, `import()`, may
 * also load views and screens of higher layers and other areas.
 */
export const problemOf = (importer, source, isLazy = false) => {
  const target = fileOf(importer, source);
  if (importer.startsWith('sandbox/') && target?.startsWith('src/'))
    return 'The sandbox stands in for the servers, and must not import from the app.';
  if (!importer.startsWith('src/')) return undefined;

  const isTest = /(\.test|ForTests)\.tsx?$/.test(importer);
  if (!isTest && isBuiltin(source)) return 'Node modules are not available on phones and in browsers.';
  if (!target) return undefined;
  if (!target.startsWith('src/')) return isTest ? undefined : 'The app must not import files outside src.';

  const [from, to] = [importer.slice(4), target.slice(4)];
  if (!isTest && isSpare(to) && !isSpare(from))
    return 'Spare code is unused by definition: move this file out of "spare".';
  const [fromLayer, toLayer] = [layerOf(from), layerOf(to)];
  if (isLazy && fromLayer >= data && toLayer > data && toLayer <= screens) return undefined;
  if (toLayer > fromLayer)
    return `"${layers[fromLayer].name}" is a lower layer than "${layers[toLayer].name}": move the shared code down, or pass it in as an argument.`;
  if (/^\w+\/area$/.test(to) && from !== 'app/areas.ts') return 'Only src/app/areas.ts imports areas.';
  if (toLayer >= data && fromLayer <= views && !isLazy && !isTest && !isSpare(from)) {
    const [area, other] = [areaOf(from), areaOf(to)];
    if (areas.indexOf(other) > areas.indexOf(area) && !exceptions[area]?.[other])
      return `"${area}" comes before "${other}" in lint/layers.js: move the shared code to "${area}" or below, or pass it in as an argument.`;
  }
  if (toLayer === screens && fromLayer === screens && areaOf(from) !== areaOf(to))
    return 'Open pages of other areas by their route name, and sheets by the functions that open them.';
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

export default { meta: { name: 'architecture' }, rules: { layers: rule } };
