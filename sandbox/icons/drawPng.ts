// Draws pictures for the simulated exchange.

import { crc32, deflateSync } from 'node:zlib';

/** Encodes a chunk of a PNG file: length, type, data and checksum. */
const chunk = (type: string, data: Uint8Array) => {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const checksum = Buffer.alloc(4);
  checksum.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, checksum]);
};
const toTwoBytes = (length: number) => [length >> 8, length & 255];

interface Drawing {
  width: number;
  height: number;
  /** Red, green and blue of each colour. The first one is transparent. */
  colours: number[][];
  /** Returns the index of a pixel's colour. */
  paint: (x: number, y: number) => number;
}

/** Draws a PNG picture with a colour palette. */
export const drawPng = ({ width, height, colours, paint }: Drawing): Buffer => {
  // Each line begins with its filter type, here none.
  const lines = Array.from({ length: height }, (_line, y) => [
    0,
    ...Array.from({ length: width }, (_, x) => paint(x, y)),
  ]);
  // Width and height in 4 bytes each, then 8 bits per pixel, which are an index of the palette.
  const header = Buffer.from([0, 0, ...toTwoBytes(width), 0, 0, ...toTwoBytes(height), 8, 3, 0, 0, 0]);
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from(colours.flat())),
    chunk('tRNS', Buffer.from([0])),
    chunk('IDAT', deflateSync(Buffer.from(lines.flat()))),
    chunk('IEND', Buffer.alloc(0)),
  ]);
};
