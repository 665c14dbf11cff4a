const longNumber = /^-?\d{16,}$/;
const mayHaveLongNumber = /[:[,]\s*-?\d{16}/;
const textsAndNumbers = /"(?:[^"\\]|\\.)*"|-?\d[\d.eE+-]*/g;

/** The same as JSON.parse, but for long ids: they become texts, which keep all their digits. */
export const parseJson = (text: string): unknown =>
  JSON.parse(
    mayHaveLongNumber.test(text)
      ? text.replace(textsAndNumbers, (found) => (longNumber.test(found) ? `"${found}"` : found))
      : text,
  );
