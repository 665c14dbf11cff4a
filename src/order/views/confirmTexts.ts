/** Labels of the confirmation button, with a quantity or a value. */
export const confirmTexts = {
  BUY: { coins: 'order_yes_buy', worth: 'order_yes_buy_for' },
  SELL: { coins: 'order_yes_sell', worth: 'order_yes_sell_for' },
} as const;
