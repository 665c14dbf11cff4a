/*
 * Looks up the names that code uses in the lists of gaps: globals that no scope declares, and
 * members written as `object.name`. Dates made from text are reported by their form alone.
 */
import { browserGaps, iPhoneGaps, openGaps } from '../phone/gaps.js';

// Reports features that the phones' JavaScript engines don't have.

const missing = new Set([...openGaps, ...browserGaps]);
/**
 * Only the last part is kept, as the rule can't see the type of a receiver: the name is reported
 * on any object.
 */
const iPhoneMethods = new Set(iPhoneGaps.map((name) => name.split('.').at(-1)));

/**
 * A template has no `value` of its own, so its type decides. Numbers, and a missing argument, are
 * not text.
 */
const isText = (node) => node?.type === 'TemplateLiteral' || typeof node?.value === 'string';
const dates = 'Phones parse only few date formats: use dayjs.';

const rule = {
  create(context) {
    const report = (node, message) => context.report({ node, message });
    const check = (node, name) => {
      if (missing.has(name)) report(node, `Phones have no ${name}: move browser code to a .web.ts file.`);
    };
    return {
      Program() {
        // `through` holds the references left unresolved, so a parameter called `open` passes.
        for (const { identifier, isTypeReference } of context.sourceCode.scopeManager.globalScope.through)
          if (!isTypeReference) check(identifier, identifier.name);
      },
      MemberExpression(node) {
        const name = node.property.name;
        if (iPhoneMethods.has(name)) report(node.property, `iPhones don't support ${name} for numbers.`);
        if (node.object.name === 'Date' && name === 'parse') report(node, dates);
        check(node, `${node.object.name}.${name}`);
      },
      NewExpression(node) {
        if (node.callee.name === 'Date' && isText(node.arguments[0])) report(node, dates);
      },
    };
  },
};

export default { meta: { name: 'phones' }, rules: { unsupported: rule } };
