/** The same in light and dark mode. */
export const packetColors = {
  /** Background behind the header of packet pages. */
  band: '#D5322D',
  /** Flap of the envelope. */
  paper: '#D93B36',
  /** Lower half of the envelope. */
  fold: '#BF2E2B',
  /** Background of the received amount. */
  letter: '#FFF6EA',
  seal: '#FFE3B8',
  /** Text on `letter` and `seal`. */
  ink: '#7A2415',
  quietInk: '#8F5A49',
  white: '#FFFFFF',
} as const;
