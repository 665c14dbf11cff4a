export const subscripts = '₀₁₂₃₄₅₆₇₈₉';
const subscript = (count: number) => [...String(count)].map((digit) => subscripts[Number(digit)]).join('');

/** Abbreviates leading zeros: 0.00001234 becomes 0.0₄1234. `from`: minimum number of zeros. */
export const withSubscriptZeros = (text: string, from = 4): string =>
  text.replace(/^(\D*0\D)(0+)(?=[1-9])/, (run, start: string, zeros: string) =>
    zeros.length < from ? run : `${start}0${subscript(zeros.length)}`,
  );
