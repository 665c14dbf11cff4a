// Punycode, see RFC 3492. The numbers below are its constants.
const base = 36;
const digits = 'abcdefghijklmnopqrstuvwxyz0123456789';

/** Adapts the bias to the characters encoded so far. */
const adapt = (delta: number, count: number, isFirst: boolean) => {
  let rest = Math.floor(delta / (isFirst ? 700 : 2));
  rest += Math.floor(rest / count);
  let k = 0;
  for (; rest > 455; k += base) rest = Math.floor(rest / 35);
  return k + Math.floor((36 * rest) / (rest + 38));
};

const encodeNumber = (value: number, bias: number) => {
  let text = '';
  let rest = value;
  for (let k = base; ; k += base) {
    const limit = Math.min(Math.max(k - bias, 1), 26);
    if (rest < limit) return text + digits.charAt(rest);
    text += digits.charAt(limit + ((rest - limit) % (base - limit)));
    rest = Math.floor((rest - limit) / (base - limit));
  }
};

/** Encodes a label, the part of a host between two dots. */
const encodeLabel = (label: string): string => {
  const points = Array.from(label, (letter) => letter.codePointAt(0) ?? 0);
  const asciiPoints = points.filter((point) => point < 128);
  if (asciiPoints.length === points.length) return label;
  let text = `xn--${String.fromCodePoint(...asciiPoints)}${asciiPoints.length ? '-' : ''}`;
  // Letters are inserted in the order of their code points. `delta` counts the combinations of code point and position that were
  // skipped since the last insertion.
  let [encodedCount, minPoint, delta, bias] = [asciiPoints.length, 128, 0, 72];
  while (encodedCount < points.length) {
    const next = Math.min(...points.filter((point) => point >= minPoint));
    delta += (next - minPoint) * (encodedCount + 1);
    for (const point of points) {
      if (point < next) delta += 1;
      if (point !== next) continue;
      text += encodeNumber(delta, bias);
      bias = adapt(delta, encodedCount + 1, encodedCount === asciiPoints.length);
      delta = 0;
      encodedCount += 1;
    }
    delta += 1;
    minPoint = next + 1;
  }
  return text;
};

/** Converts a host to ASCII, which exposes letters that only look like others. Needed as the phones' `URL` doesn't do it. */
export const toAsciiHost = (host: string): string =>
  host.normalize('NFKC').toLowerCase().split('.').map(encodeLabel).join('.');
