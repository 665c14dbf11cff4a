// `$st` and `$num` write in the language of the moment. Views have `st` and `num`, which draw them again in the next one.

const views = { $st: 'st', $num: 'num' };

const rule = {
  create: (context) => ({
    'Program:exit'() {
      for (const { variables } of context.sourceCode.scopeManager.scopes)
        for (const { name, defs } of variables) {
          const own = defs.find(({ type }) => type !== 'ImportBinding');
          if (own && Object.hasOwn(views, name) && !isGlobal(context.filename))
            context.report({
              node: own.name,
              message: `${name} is the global function: call what a view or a caller hands in "${views[name]}".`,
            });
        }
    },
  }),
};

/** Where the two are made. */
const isGlobal = (file) => /\bsrc\/base\/texts\/(translate|numbers)\.ts$/.test(file);

export default { meta: { name: 'translators' }, rules: { names: rule } };
