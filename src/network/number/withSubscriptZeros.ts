const subscripts = '₀₁₂₃₄₅₆₇₈₉';
const subscript = (count: number) => [...String(count)].map((digit) => subscripts[Number(digit)]).join('');

/** Counts a long run of zeros after the point instead of writing it: 0.00001234 becomes 0.0₄1234. */
export const withSubscriptZeros = (text: string): string =>
  text.replace(
    /^(\D*0\D)(0{4,})(?=[1-9])/,
    (_run, start: string, zeros: string) => `${start}0${subscript(zeros.length)}`,
  );
