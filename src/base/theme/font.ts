/** The sizes of text: `{ ...font.body, color: t.accent }`. Others only where letters belong to a picture. */
export const font = {
  /** The one figure that a page is about. */
  hero: { fontSize: 36, lineHeight: 44 },
  figure: { fontSize: 28, lineHeight: 36 },
  title: { fontSize: 20, lineHeight: 28 },
  large: { fontSize: 16, lineHeight: 22 },
  body: { fontSize: 14, lineHeight: 20 },
  label: { fontSize: 12, lineHeight: 16 },
  tag: { fontSize: 11, lineHeight: 15 },
};
