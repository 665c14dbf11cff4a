import type { PlainMessageId, Translate } from '@/base/texts/translate';

const texts = {
  OpenLongShort: ['trading_button_open_long', 'trading_button_open_short'],
  BuySell: ['trading_buy', 'trading_sell'],
  BetUpDown: ['trading_bet_up', 'trading_bet_down'],
} as const satisfies Record<string, readonly [PlainMessageId, PlainMessageId]>;

interface Setting {
  str: Translate;
  /** The words that the user has chosen for the buttons. */
  value: keyof typeof texts;
}

/** Texts of the buttons in the one-click form, buy first. */
export const getTradeButtonMainSetting = ({ str, value }: Setting): [buy: string, sell: string] => {
  const [buy, sell] = texts[value];
  return [str(buy), str(sell)];
};
