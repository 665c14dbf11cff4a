// Reports `value || 0`: an unknown balance, fee or limit would be shown as 0.

const rule = {
  create: (context) => ({
    LogicalExpression({ operator, right }) {
      if (operator === '||' && right.type === 'Literal' && right.value === 0)
        context.report({
          node: right,
          message:
            'Unknown numbers stay NaN, and read "--". Use `toNumberOrZero` if a missing value really means 0; SafeDecimal accepts empty fields.',
        });
    },
  }),
};

export default { meta: { name: 'numbers' }, rules: { 'zero-fallback': rule } };
