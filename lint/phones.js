import { browserGaps, iPhoneGaps, openGaps } from '../phone/gaps.js';

// The app uses nothing that phones lack.

const missing = new Set([...openGaps, ...browserGaps]);
const iPhoneMethods = new Set(iPhoneGaps.map((name) => name.split('.').at(-1)));

const isText = (node) => node?.type === 'TemplateLiteral' || typeof node?.value === 'string';
const dates = 'Phones read few forms of dates: dayjs reads them all.';

const rule = {
  create(context) {
    const refuse = (node, message) => context.report({ node, message });
    const check = (node, name) => {
      if (missing.has(name)) refuse(node, `Phones have no ${name}: files for browsers end with .web.ts.`);
    };
    return {
      Program() {
        for (const { identifier, isTypeReference } of context.sourceCode.scopeManager.globalScope.through)
          if (!isTypeReference) check(identifier, identifier.name);
      },
      MemberExpression(node) {
        const name = node.property.name;
        if (iPhoneMethods.has(name)) refuse(node.property, `iPhones have no ${name} for numbers.`);
        if (node.object.name === 'Date' && name === 'parse') refuse(node, dates);
        check(node, `${node.object.name}.${name}`);
      },
      NewExpression(node) {
        if (node.callee.name === 'Date' && isText(node.arguments[0])) refuse(node, dates);
      },
    };
  },
};

export default { meta: { name: 'phones' }, rules: { gaps: rule } };
