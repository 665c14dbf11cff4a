const { readFileSync } = require('node:fs');
const path = require('node:path');

// An import from the entry of rxjs brings the whole library. This names the files behind the entry instead, so that a
// page brings the operators that it uses.

const entry = path.join(path.dirname(require.resolve('rxjs/package.json')), 'dist/esm/index.js');

/** Where each name of the entry comes from: "map" from "./internal/operators/map", under the name that it has there. */
const readSources = () => {
  const sources = new Map();
  const lines = readFileSync(entry, 'utf8').matchAll(/export \{ (.+?) \} from '\.\/(internal\/.+?)';/g);
  for (const [, names, file] of lines)
    for (const name of names.split(', ')) {
      const [own, given = own] = name.split(' as ');
      sources.set(given, { own, file });
    }
  return sources;
};
const sources = readSources();

module.exports = ({ types: t }) => ({
  visitor: {
    ImportDeclaration: (declaration) => {
      const { source, specifiers, importKind } = declaration.node;
      if (source.value !== 'rxjs' || importKind === 'type') return;
      const direct = specifiers.flatMap((specifier) => {
        const known = t.isImportSpecifier(specifier) && sources.get(specifier.imported.name);
        if (!known) return [];
        const named = t.importSpecifier(specifier.local, t.identifier(known.own));
        return t.importDeclaration([named], t.stringLiteral(`rxjs/${known.file}`));
      });
      // Types have no file of their own: they are gone once this has run.
      declaration.replaceWithMultiple(direct);
    },
  },
});
