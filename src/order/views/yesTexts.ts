/** The yes to an order says how much it trades: so many coins, or coins of so much worth. */
export const yesTexts = {
  BUY: { coins: 'order_yes_buy', worth: 'order_yes_buy_for' },
  SELL: { coins: 'order_yes_sell', worth: 'order_yes_sell_for' },
} as const;
