// Estimates how much space a text needs, with approximate letter widths of Android's font.

/** A text view, with nested texts. */
interface DrawnText {
  props: Record<string, unknown>;
  text?: string;
  children: DrawnText[];
}

interface Piece {
  text: string;
  fontSize: number;
}

const numberOr = (usual: number, value: unknown) => (typeof value === 'number' ? value : usual);

/** Nested texts inherit the font size. */
const piecesOf = ({ props, text = '', children }: DrawnText, usual = 14): Piece[] => {
  const fontSize = numberOr(usual, props.fontSize);
  return [{ text, fontSize }, ...children.flatMap((child) => piecesOf(child, fontSize))];
};

export const textOf = (node: DrawnText): string =>
  piecesOf(node)
    .map(({ text }) => text)
    .join('');

const wide =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\u3000-\u303f\uff00-\uff60]/u;

/** Letter widths as a fraction of the font size. The first match counts; all other letters have a width of 0.54. */
const widths: [letters: RegExp, width: number][] = [
  [/[\p{M}\p{Cf}]/u, 0],
  [wide, 1],
  [/[\sijlItfr.,:;'|!()[\]/-]/, 0.3],
  [/[mwMW@%]/, 0.85],
  [/\p{Lu}/u, 0.64],
];
const widthOf = (text: string) => {
  let width = 0;
  for (const letter of text) width += widths.find(([letters]) => letters.test(letter))?.[1] ?? 0.54;
  return width;
};

/** Lines break after these parts: a word with its trailing spaces, or a single CJK character. */
const words = new RegExp(`${wide.source}\\s*|(?:(?!${wide.source})\\S)+\\s*|\\s+`, 'gu');
const space = widthOf(' ');

/** Factor of the user's text size setting, as far as the view allows it. */
const scaleOf = ({ allowFontScaling, maxFontSizeMultiplier }: DrawnText['props'], fontScale: number) =>
  allowFontScaling === false ? 1 : Math.min(fontScale, Number(maxFontSizeMultiplier) || Infinity);

/** Returns a function that calculates a text's size for any available width. All sizes are in layout units, like `fontSize`. */
export const measurerOf = (node: DrawnText, fontScale = 1) => {
  const scale = scaleOf(node.props, fontScale);
  const pieces = piecesOf(node).map(({ text, fontSize }) => ({ text, fontSize: fontSize * scale }));
  /** Widths of the words in each paragraph, with and without trailing spaces. */
  const paragraphs: [full: number, bare: number][][] = [[]];
  for (const { text, fontSize } of pieces)
    for (const [place, part] of text.split('\n').entries()) {
      if (place > 0) paragraphs.push([]);
      for (const [word] of part.matchAll(words)) {
        const bare = widthOf(word.trimEnd()) * fontSize;
        paragraphs.at(-1)?.push([bare + (word.length - word.trimEnd().length) * space * fontSize, bare]);
      }
    }
  const { lineHeight, numberOfLines } = node.props;
  const usualHeight = Math.max(...pieces.map(({ fontSize }) => fontSize)) * 1.33;
  const height = typeof lineHeight === 'number' ? lineHeight * scale : usualHeight;
  // 0 lines mean no limit.
  const maxLines = numberOr(0, numberOfLines) || Infinity;

  return (room: number) => {
    let lines = 0;
    let widest = 0;
    for (const paragraph of paragraphs) {
      lines++;
      let line = 0;
      /** Width of the paragraph without line breaks. */
      let unbroken = 0;
      for (const [full, bare] of paragraph) {
        widest = Math.max(widest, unbroken + bare);
        unbroken += full;
        // Tolerates rounding errors of the available width, which can be that of the text itself.
        if (line > 0 && line + bare > room + 0.01) {
          lines++;
          line = 0;
        }
        line += full;
      }
    }
    return { width: Math.min(widest, room), height: Math.min(lines, maxLines) * height };
  };
};
