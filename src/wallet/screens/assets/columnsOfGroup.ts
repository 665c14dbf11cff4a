import type { PlainMessageId } from '@/base/texts/translate';

type TextOf = (id: PlainMessageId) => string;

/** Titles of the two columns. Several titles are joined by a slash. */
interface Columns {
  left: readonly PlainMessageId[];
  right: readonly PlainMessageId[];
  /** Adds the currency to the title of the value. */
  hasCurrency: boolean;
}

const coinAmount = ['deposit_order_coin_title', 'deposit_order_quantity_title'] as const;
const valueAndProfit = ['balance_total_title', 'statistic_total_profit'] as const;
const valueAndChange = ['balance_total_title', 'market_option_change'] as const;

const botColumns: Columns = {
  left: ['future_history_order', 'trade_investment'],
  right: valueAndProfit,
  hasCurrency: true,
};
const coinColumns: Columns = { left: coinAmount, right: valueAndChange, hasCurrency: true };
const cardColumns: Columns = { left: coinAmount, right: ['balance_total_title'], hasCurrency: true };
const earnColumns: Columns = { left: ['future_history_order'], right: valueAndProfit, hasCurrency: false };
const otherColumns: Columns = {
  left: ['future_history_order'],
  right: ['trade_investment'],
  hasCurrency: false,
};

const columnsByGroup: Partial<Record<string, Columns>> = {
  copy_trade: botColumns,
  trading_bot: botColumns,
  futures_lite: botColumns,
  spot_lite: botColumns,
  bonus_funds: coinColumns,
  spot: coinColumns,
  // Meme coins.
  snar_low: { ...coinColumns, right: ['balance_total_title', 'sc_unrealized_profit'] },
  master_card: cardColumns,
  velkor_card: cardColumns,
  staking: { ...earnColumns, right: ['balance_total_title'] },
  lending: earnColumns,
  arbitrage: earnColumns,
};

/** Whether a group has titles of its own. For all others, `getHeaderTip` returns `otherColumns`. */
export const hasColumns = (group: string) => Object.hasOwn(columnsByGroup, group);

/** Titles of the columns, such as "Coin/Amount". `group`: key of a section in the assets, such as "spot". */
export const getHeaderTip = (group: string, textOf: TextOf, currency: string) => {
  const { left, right, hasCurrency } = columnsByGroup[group] ?? otherColumns;
  const captionOf = (id: PlainMessageId) =>
    hasCurrency && id === 'balance_total_title' ? `${textOf(id)}(${currency})` : textOf(id);
  return { left: left.map(captionOf).join('/'), right: right.map(captionOf).join('/') };
};
