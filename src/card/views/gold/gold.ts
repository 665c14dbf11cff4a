/** The one palette of VIP pages and benefits, the same in both themes. */
export const gold = {
  /** Pages, and the boxes on them. */
  bg: '#0A0B0D',
  box: '#111214',
  line: '#2A241C',
  /** Titles, texts and what is quieter. */
  headline: '#FFD1A1',
  title: '#F8D9B7',
  text: '#FFEAD5',
  quiet: '#B8A48C',
  /** From the top of a letter or an edge to its bottom. */
  shine: ['#F8D9B7', '#D39B73', '#F8D9B7'],
  /** Under `onButton`. */
  button: '#F0C795',
  onButton: '#2B1B0C',
} as const;
