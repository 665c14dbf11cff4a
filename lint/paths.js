import path from 'node:path';

// One way to import a file: './…' from the same folder and those in it, '@/…' from everywhere else.

/** How an import should name its file, or nothing where it does. Paths start at the project's root. */
export const betterPath = (importer, source) => {
  const folder = path.posix.dirname(importer);
  const isShared = source.startsWith('@/');
  if (!importer.startsWith('src/') || !(isShared || source.startsWith('.'))) return undefined;
  const target = isShared ? `src/${source.slice(2)}` : path.posix.join(folder, source);
  // What tests need of the sandbox stands outside.
  if (!target.startsWith('src/')) return undefined;
  const better = target.startsWith(`${folder}/`)
    ? `./${target.slice(folder.length + 1)}`
    : `@/${target.slice(4)}`;
  return better === source ? undefined : better;
};

const isMock = ({ type, object }) => type === 'MemberExpression' && object.name === 'vi';

const rule = {
  meta: { fixable: 'code' },
  create(context) {
    const importer = path.relative(context.cwd, context.filename).split(path.sep).join('/');
    const check = (source) => {
      const better = typeof source?.value === 'string' && betterPath(importer, source.value);
      if (better)
        context.report({
          node: source,
          message: `Call it '${better}'.`,
          fix: (fixer) => fixer.replaceText(source, `'${better}'`),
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

export default { meta: { name: 'paths' }, rules: { shortest: rule } };
