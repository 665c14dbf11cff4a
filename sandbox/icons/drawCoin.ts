import { crc32, deflateSync } from 'node:zlib';

const side = 84;
const cells = 5;
const cellSide = 10;

const chunk = (type: string, data: Uint8Array) => {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const frame = Buffer.alloc(4);
  frame.writeUInt32BE(data.length);
  const check = Buffer.alloc(4);
  check.writeUInt32BE(crc32(body));
  return Buffer.concat([frame, body, check]);
};

/** Full, dark enough for a white sign. */
const colourOf = (seed: number) =>
  [0, 2, 4].map((shift) => Math.round(110 + 80 * Math.cos((seed % 360) * (Math.PI / 180) + shift)));

/** A coin of its own colour with a sign of its own on it, the same on both sides, as a PNG picture. */
export const drawCoin = (coin: string): Buffer => {
  const seed = crc32(coin);
  const isMarked = (x: number, y: number) => (seed >>> (y * 3 + Math.min(x, cells - 1 - x))) & 1;
  const edge = (side - cells * cellSide) / 2;
  const paint = (x: number, y: number) => {
    if (Math.hypot(x + 0.5 - side / 2, y + 0.5 - side / 2) > side / 2) return 0;
    const [column, row] = [x, y].map((place) => Math.floor((place - edge) / cellSide)) as [number, number];
    const isInside = Math.min(column, row) >= 0 && Math.max(column, row) < cells;
    return isInside && isMarked(column, row) ? 2 : 1;
  };
  // Each line begins with the filter that it went through: none.
  const lines = Array.from({ length: side }, (_line, y) => [
    0,
    ...Array.from({ length: side }, (_, x) => paint(x, y)),
  ]);
  const header = Buffer.from([0, 0, 0, side, 0, 0, 0, side, 8, 3, 0, 0, 0]);
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from([0, 0, 0, ...colourOf(seed), 255, 255, 255])),
    chunk('tRNS', Buffer.from([0])),
    chunk('IDAT', deflateSync(Buffer.from(lines.flat()))),
    chunk('IEND', Buffer.alloc(0)),
  ]);
};
