// The globals `$st` and `$num` use the current language. Views call `st` and `num` instead, which render again when it changes.

/** The global functions, and the names of their counterparts in views. */
const localNames = { $st: 'st', $num: 'num', $stn: 'num' };

const names = {
  create: (context) => ({
    'Program:exit'() {
      for (const { variables } of context.sourceCode.scopeManager.scopes)
        for (const { name, defs } of variables) {
          const own = defs.find(({ type }) => type !== 'ImportBinding');
          if (own && Object.hasOwn(localNames, name) && !isGlobal(context.filename))
            context.report({
              node: own.name,
              message: `${name} is reserved for the global function: name a local one "${localNames[name]}".`,
            });
        }
    },
  }),
};

/** Files that define the globals. */
const isGlobal = (file) => /\bsrc\/base\/texts\/(translate|numbers)\.ts$/.test(file);

/** Functions that call their callback immediately. */
const synchronous =
  /^(every|filter|find|findIndex|findLast|flatMap|forEach|from|map|reduce|some|sort|toSorted|useMemo)$/;

const isFunction = ({ type }) => /^(ArrowFunctionExpression|Function(Expression|Declaration))$/.test(type);

const nameOf = ({ type, name, property }) => (type === 'MemberExpression' ? property.name : name);

/** Name of a function, also if it is wrapped: `const Row = memo(() => …)`. */
const functionName = ({ id, parent }) => {
  if (id) return id.name;
  const holder = parent.type === 'CallExpression' ? parent.parent : parent;
  return holder.type === 'VariableDeclarator' ? holder.id.name : undefined;
};

/** Whether a call runs during a render, and not in an event handler. */
const isInRender = (node, file) => {
  let own = node.parent;
  while (own && !isFunction(own)) own = own.parent;
  if (!own) return false;
  const { parent } = own;
  if (parent.type === 'CallExpression' && (parent.callee === own || synchronous.test(nameOf(parent.callee))))
    return isInRender(own, file);
  const name = functionName(own) ?? '';
  const isDefault = parent.type === 'ExportDefaultDeclaration';
  return /^use[A-Z]/.test(name) || (file.endsWith('.tsx') && (isDefault || /^[A-Z]/.test(name)));
};

const inRender = {
  create: (context) => ({
    CallExpression(node) {
      const { type, name } = node.callee;
      if (type === 'Identifier' && Object.hasOwn(localNames, name) && isInRender(node, context.filename))
        context.report({
          node,
          message: `The view would not render again when the language changes: use "${localNames[name]}" from a hook instead of ${name}.`,
        });
    },
  }),
};

export default { meta: { name: 'translations' }, rules: { names, render: inRender } };
