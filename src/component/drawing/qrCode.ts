import { toQR } from 'toqr';

/** Error correction level of the library: the code stays readable if a quarter is missing. */
const errorCorrection = 3;

/** Size of the logo in cells. Odd, like the number of cells per row, so that it can be centred. */
export const logoCells = 7;

interface Code {
  /** Number of cells per row. */
  side: number;
  cells: Uint8Array;
}

/** Converts a text to the cells of a QR code. `hole`: size of an empty square in the centre for a picture, in cells. */
export const qrCode = (text: string, hole = 0): Code => {
  const cells = hole ? toQR(text, errorCorrection) : toQR(text);
  const side = Math.sqrt(cells.length);
  const holeStart = (side - hole) / 2;
  const isInHole = (position: number) => position >= holeStart && position < holeStart + hole;
  return {
    side,
    cells: cells.map((isDark, index) =>
      isInHole(index % side) && isInHole(Math.floor(index / side)) ? 0 : isDark,
    ),
  };
};

/** SVG path of the dark cells, which have the size 1. */
export const qrPath = ({ side, cells }: Code): string =>
  Array.from(cells, (isDark, index) =>
    isDark ? `M${index % side} ${Math.floor(index / side)}h1v1h-1z` : '',
  ).join('');
