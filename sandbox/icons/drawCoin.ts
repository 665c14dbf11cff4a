// Draws the icons of simulated coins.

import { crc32 } from 'node:zlib';
import { drawPng } from './drawPng';

const size = 84;
const cellsPerSide = 5;
const cellSize = 10;

/** A saturated colour, dark enough for a white symbol. */
const colourOf = (seed: number) =>
  [0, 2, 4].map((shift) => Math.round(110 + 80 * Math.cos((seed % 360) * (Math.PI / 180) + shift)));

/** Draws a PNG icon for a coin. The code determines its colour and its symmetrical symbol. */
export const drawCoin = (coin: string): Buffer => {
  const seed = crc32(coin);
  // Each cell of the left half and the middle column has a bit of the seed. The right half mirrors the left one.
  const isMarked = (x: number, y: number) => (seed >>> (y * 3 + Math.min(x, cellsPerSide - 1 - x))) & 1;
  const edge = (size - cellsPerSide * cellSize) / 2;
  /** Returns an index in `colours`: 0 outside of the circle (transparent), 1 for its background, 2 for the symbol. */
  const paint = (x: number, y: number) => {
    if (Math.hypot(x + 0.5 - size / 2, y + 0.5 - size / 2) > size / 2) return 0;
    const [column, row] = [x, y].map((position) => Math.floor((position - edge) / cellSize)) as [
      number,
      number,
    ];
    const isInside = Math.min(column, row) >= 0 && Math.max(column, row) < cellsPerSide;
    return isInside && isMarked(column, row) ? 2 : 1;
  };
  const colours = [[0, 0, 0], colourOf(seed), [255, 255, 255]];
  return drawPng({ width: size, height: size, colours, paint });
};
