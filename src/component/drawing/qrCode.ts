import { toQR } from 'toqr';

/** As the library counts them: a quarter of such a code can be missing, and it is still read. */
const sturdy = 3;

/** The room for a logo, in cells. An odd number, like that of a code's rows: so it stands in the middle. */
export const logoHole = 7;

interface Code {
  /** How many cells it has in a row. */
  side: number;
  cells: Uint8Array;
}

/** A text as the cells of a code that phones scan. `hole` of them in each direction stay light, for a picture in the middle. */
export const qrCode = (text: string, hole = 0): Code => {
  const cells = hole ? toQR(text, sturdy) : toQR(text);
  const side = Math.sqrt(cells.length);
  const first = (side - hole) / 2;
  const isFree = (place: number) => place >= first && place < first + hole;
  return {
    side,
    cells: cells.map((isDark, index) =>
      isFree(index % side) && isFree(Math.floor(index / side)) ? 0 : isDark,
    ),
  };
};

/** The dark cells, each as long as 1. */
export const qrPath = ({ side, cells }: Code): string =>
  Array.from(cells, (isDark, index) =>
    isDark ? `M${index % side} ${Math.floor(index / side)}h1v1h-1z` : '',
  ).join('');
