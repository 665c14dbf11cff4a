import jsQR from 'jsqr';
import { expect, test } from 'vitest';
import { logoCells, qrCode } from './qrCode';

const pixelsPerCell = 4;
/** Margin around the code, in cells. */
const margin = 2;

/** Simulates a photo of the code, with a dark square in place of the logo. */
const photograph = (text: string) => {
  const { side, cells } = qrCode(text, logoCells);
  const width = (side + 2 * margin) * pixelsPerCell;
  const logoStart = (side - logoCells) / 2;
  // The logo covers half of the outermost cells in its space. They stay light here.
  const isLogo = (position: number) => position > logoStart && position < logoStart + logoCells - 1;
  const shade = (x: number, y: number) => {
    if (x < 0 || y < 0 || x >= side || y >= side) return 255;
    return cells[y * side + x] || (isLogo(x) && isLogo(y)) ? 0 : 255;
  };
  const pixels = new Uint8ClampedArray(width * width * 4).fill(255);
  for (let i = 0; i < width * width; i++) {
    const [x, y] = [i % width, Math.floor(i / width)].map(
      (position) => Math.floor(position / pixelsPerCell) - margin,
    );
    pixels.fill(shade(x ?? 0, y ?? 0), i * 4, i * 4 + 3);
  }
  return { pixels, width };
};

test.each([
  'https://www.velkor.test/signUp?r=V1',
  'https://www.velkor.test/signUp?r=V10000001',
  `https://www.velkor.test/copy_bot/future_grid_v4/${'7'.repeat(24)}?inviteCode=V10000001`,
])('the app can read %s from its own code with a logo', (link) => {
  const { pixels, width } = photograph(link);
  expect(jsQR(pixels, width, width)?.data).toBe(link);
});
