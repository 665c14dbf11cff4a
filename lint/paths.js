import path from 'node:path';

// Imports use './…' for files in the same folder or below, and '@/…' for all others.

/** Returns the expected path of an import, or undefined if it is correct. `importer` is a path from the project's root. */
export const expectedPath = (importer, source) => {
  const folder = path.posix.dirname(importer);
  const isShared = source.startsWith('@/');
  if (!importer.startsWith('src/') || !(isShared || source.startsWith('.'))) return undefined;
  const target = isShared ? `src/${source.slice(2)}` : path.posix.join(folder, source);
  // Tests also import from the sandbox.
  if (!target.startsWith('src/')) return undefined;
  const expected = target.startsWith(`${folder}/`)
    ? `./${target.slice(folder.length + 1)}`
    : `@/${target.slice(4)}`;
  return expected === source ? undefined : expected;
};

const isMock = ({ type, object }) => type === 'MemberExpression' && object.name === 'vi';

const rule = {
  meta: { fixable: 'code' },
  create(context) {
    const importer = path.relative(context.cwd, context.filename).split(path.sep).join('/');
    const check = (source) => {
      const expected = typeof source?.value === 'string' && expectedPath(importer, source.value);
      if (expected)
        context.report({
          node: source,
          message: `Write '${expected}'.`,
          fix: (fixer) => fixer.replaceText(source, `'${expected}'`),
        });
    };
    const checkSource = (node) => check(node.source);
    return {
      ImportDeclaration: checkSource,
      ExportNamedDeclaration: checkSource,
      ExportAllDeclaration: checkSource,
      ImportExpression: checkSource,
      TSImportType: checkSource,
      CallExpression: (node) => isMock(node.callee) && check(node.arguments[0]),
    };
  },
};

export default { meta: { name: 'imports' }, rules: { path: rule } };
