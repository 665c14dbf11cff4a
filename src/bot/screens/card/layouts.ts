interface Layout {
  /** How many of its figures it shows, the most important first. */
  figures: number;
  tips: boolean;
  /** It leads to its page, and offers what can be done to the bot. */
  isPressable: boolean;
  /** The actions stand in a row of their own, not only under "more". */
  hasActions: boolean;
  /** Shows how its profit came about. The bot's own page has a larger chart. */
  curve?: boolean;
}

/** What each size of a card shows. */
const layouts = {
  /** In a list. */
  list: { figures: 6, tips: true, isPressable: true, hasActions: true, curve: true },
  /** The smallest in a list. */
  short: { figures: 0, tips: false, isPressable: true, hasActions: false },
  /** At the head of the bot's own page. */
  overview: { figures: 99, tips: true, isPressable: false, hasActions: false },
  /** Where bots are chosen. */
  choice: { figures: 0, tips: false, isPressable: false, hasActions: false },
} satisfies Record<string, Layout>;
export type CardLayout = keyof typeof layouts;
export const layoutOf = (name: CardLayout): Layout => layouts[name];
