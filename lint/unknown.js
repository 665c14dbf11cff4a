// What nobody has told is no 0: its user would take it for a balance, a fee or a limit.

const rule = {
  create: (context) => ({
    LogicalExpression({ operator, right }) {
      // A figure that isn't known is NaN: this makes it 0 without a word.
      if (operator === '||' && right.type === 'Literal' && right.value === 0)
        context.report({
          node: right,
          message:
            'An unknown figure stays NaN, and reads "--". `numberOf` is for what truly is 0 where it is missing; SafeDecimal reads an empty field by itself.',
        });
    },
  }),
};

export default { meta: { name: 'unknown' }, rules: { zero: rule } };
