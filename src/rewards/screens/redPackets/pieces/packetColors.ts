/** A packet is made of the same paper in both themes. */
export const packetColors = {
  /** Behind the head of pages that are about packets. */
  band: '#D5322D',
  paper: '#D93B36',
  /** Where the paper is folded over. */
  fold: '#BF2E2B',
  letter: '#FFF6EA',
  seal: '#FFE3B8',
  /** On the letter and the seal. */
  ink: '#7A2415',
  quietInk: '#8F5A49',
  white: '#FFFFFF',
} as const;
