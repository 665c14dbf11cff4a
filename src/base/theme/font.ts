/** Text sizes: `{ ...font.body, color: t.accent }`. Use other sizes only in drawings. */
export const font = {
  /** The most important number of a page. */
  hero: { fontSize: 36, lineHeight: 44 },
  figure: { fontSize: 28, lineHeight: 36 },
  title: { fontSize: 20, lineHeight: 28 },
  large: { fontSize: 16, lineHeight: 22 },
  body: { fontSize: 14, lineHeight: 20 },
  label: { fontSize: 12, lineHeight: 16 },
  tag: { fontSize: 11, lineHeight: 15 },
};
