interface Layout {
  /** Maximum number of figures, most important first. */
  figures: number;
  /** Shows warnings and other hints on the bot's state. */
  tips: boolean;
  /** Tapping the card opens the detail page, and its actions are available. */
  isPressable: boolean;
  /** Shows a row of buttons for the actions, not only the menu. */
  hasActions: boolean;
  /** Shows a small profit chart. The detail page has a larger one. */
  hasChart?: boolean;
}

/** Content of a card by layout. */
const layouts = {
  /** Standard card in lists. */
  list: { figures: 6, tips: true, isPressable: true, hasActions: true, hasChart: true },
  /** Compact row in lists. */
  short: { figures: 0, tips: false, isPressable: true, hasActions: false },
  /** Header of the detail page. */
  overview: { figures: 99, tips: true, isPressable: false, hasActions: false },
  /** For selecting a bot. The list around the card handles taps. */
  choice: { figures: 0, tips: false, isPressable: false, hasActions: false },
} satisfies Record<string, Layout>;
export type CardLayout = keyof typeof layouts;
export const layoutOf = (name: CardLayout): Layout => layouts[name];
