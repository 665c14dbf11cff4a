/** What the value of an exit means. A new unit is an entry here; the compiler then asks for its format, decimals and texts. */
interface ExitUnit {
  /** A price of the pair. */
  isPrice: boolean;
  /** Money, which depends on the quantity that the exit closes. */
  isMoney: boolean;
  /** A distance from the best price: the exit follows the market, and its closing price isn't known in advance. */
  isTrailing: boolean;
}

export const exitUnits = {
  price: { isPrice: true, isMoney: false, isTrailing: false },
  /** Return on the margin. */
  percent: { isPrice: false, isMoney: false, isTrailing: false },
  amount: { isPrice: false, isMoney: true, isTrailing: false },
  trailing: { isPrice: false, isMoney: false, isTrailing: true },
} as const satisfies Record<string, ExitUnit>;

export type ExitUnitName = keyof typeof exitUnits;
