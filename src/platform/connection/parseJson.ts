const longNumber = /^-?\d{16,}$/;
const mayHaveLongNumber = /[:[,]\s*-?\d{16}/;
const textsAndNumbers = /"(?:[^"\\]|\\.)*"|-?\d[\d.eE+-]*/g;

/** Like `JSON.parse`, but returns integers with 16 or more digits as strings, to keep ids exact. */
export const parseJson = (text: string): unknown =>
  JSON.parse(
    mayHaveLongNumber.test(text)
      ? text.replace(textsAndNumbers, (found) => (longNumber.test(found) ? `"${found}"` : found))
      : text,
  );
