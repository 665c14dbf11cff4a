/** Colours of VIP pages and benefits, the same in light and dark mode. */
export const gold = {
  /** Backgrounds of pages and boxes. */
  bg: '#0A0B0D',
  box: '#111214',
  line: '#2A241C',
  /** Text colours, from titles to secondary texts. */
  headline: '#FFD1A1',
  title: '#F8D9B7',
  text: '#FFEAD5',
  quiet: '#B8A48C',
  /** Vertical gradient for texts and borders. */
  shine: ['#F8D9B7', '#D39B73', '#F8D9B7'],
  /** Background and text of buttons. */
  button: '#F0C795',
  onButton: '#2B1B0C',
} as const;
