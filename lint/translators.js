// `$st` and `$num` write in the language of the moment. Views have `st` and `num`, which draw them again in the next one.

const views = { $st: 'st', $num: 'num', $stn: 'num' };

const names = {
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

/** Where they are made. */
const isGlobal = (file) => /\bsrc\/base\/texts\/(translate|numbers)\.ts$/.test(file);

/** What is handed to these runs at once. */
const atOnce =
  /^(every|filter|find|findIndex|findLast|flatMap|forEach|from|map|reduce|some|sort|toSorted|useMemo)$/;

const isFunction = ({ type }) => /^(ArrowFunctionExpression|Function(Expression|Declaration))$/.test(type);

const nameOf = ({ type, name, property }) => (type === 'MemberExpression' ? property.name : name);

/** The name of a function, also of one that is wrapped: `const Row = memo(() => …)`. */
const ownName = ({ id, parent }) => {
  if (id) return id.name;
  const holder = parent.type === 'CallExpression' ? parent.parent : parent;
  return holder.type === 'VariableDeclarator' ? holder.id.name : undefined;
};

/** Whether something runs while a view is drawn, and not when it is pressed. */
const isDrawn = (node, file) => {
  let own = node.parent;
  while (own && !isFunction(own)) own = own.parent;
  if (!own) return false;
  const { parent } = own;
  if (parent.type === 'CallExpression' && (parent.callee === own || atOnce.test(nameOf(parent.callee))))
    return isDrawn(own, file);
  const name = ownName(own) ?? '';
  const isDefault = parent.type === 'ExportDefaultDeclaration';
  return /^use[A-Z]/.test(name) || (file.endsWith('.tsx') && (isDefault || /^[A-Z]/.test(name)));
};

const drawn = {
  create: (context) => ({
    CallExpression(node) {
      const { type, name } = node.callee;
      if (type === 'Identifier' && Object.hasOwn(views, name) && isDrawn(node, context.filename))
        context.report({
          node,
          message: `A view keeps what ${name} writes when the language changes: call its own "${views[name]}".`,
        });
    },
  }),
};

export default { meta: { name: 'translators' }, rules: { names, drawn } };
