// Draws the receipt of a simulated payment.

import { drawPng } from '../../icons/drawPng';

const [width, height] = [240, 360];
const margin = 24;
const lineHeight = 24;
const lines = Math.floor((height - 2 * margin) / lineHeight);

/** Draws the receipt that is attached to a demo payment: bars that resemble a name, items with prices, and a total. */
export const drawReceipt = (): Buffer => {
  /** Returns the color of a pixel as an index of `colours`. */
  const paint = (x: number, y: number) => {
    const line = Math.floor((y - margin) / lineHeight);
    // The bars are 9 pixels high.
    const isWritten = y >= margin && line < lines && (y - margin) % lineHeight < 9;
    if (!isWritten || x < margin || x >= width - margin) return 1;
    if (line === 0) return Math.abs(x - width / 2) < 60 ? 3 : 1;
    // An empty line above the total.
    if (line === lines - 2) return 1;
    // The names have different lengths.
    const isName = x < margin + 60 + ((line * 37) % 50);
    const isPrice = x >= width - margin - 36;
    return isName || isPrice ? (line === lines - 1 ? 3 : 2) : 1;
  };
  // Transparent (unused), paper, grey text, black text.
  const colours = [
    [0, 0, 0],
    [250, 249, 245],
    [150, 150, 156],
    [40, 42, 48],
  ];
  return drawPng({ width, height, colours, paint });
};
