import type { PlainMessageId } from '@/base/texts/translate';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type BalanceGroup,
  cardGroups,
  type CoinRow,
  MainGroupTypeEnum,
} from '@/wallet/balances/balanceRecords';
import { combineAccountBalances, type DisplayRow, isCoinDisplayRow } from '@/wallet/balances/displayRows';
import type { BalanceSection, BalanceSectionList } from '@/wallet/balances/sections';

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

/** Other groups have the titles of the spot account if they list coins: see `SectionHeader`. */
export const hasColumns = (group: string) => Object.hasOwn(columnsByGroup, group);

export const getHeaderTip = (group: string, textOf: TextOf, currency: string) => {
  const { left, right, hasCurrency } = columnsByGroup[group] ?? otherColumns;
  const captionOf = (id: PlainMessageId) =>
    hasCurrency && id === 'balance_total_title' ? `${textOf(id)}(${currency})` : textOf(id);
  return { left: left.map(captionOf).join('/'), right: right.map(captionOf).join('/') };
};

/** Items of the list. `more` opens all rows of a section, `convert` converts small balances into USDT. */
export type HoldingItem =
  | { type: 'header'; section: BalanceSection; isOpen: boolean }
  | { type: 'row'; section: BalanceSection; row: DisplayRow }
  | { type: 'more'; section: BalanceSection }
  | { type: 'convert' };

export const keyOfRow = (row: DisplayRow) => (isCoinDisplayRow(row) ? row.coin : String(row.hm_order_id));

/** Value of the whole row: for coins, `price_in_usd` is the value of the balance, not the price of one coin. */
const valueOf = (row: DisplayRow) => Number((isCoinDisplayRow(row) ? row.price_in_usd : row.totalValue) ?? 0);
/** Sorts rows by descending value, and removes empty balances. */
export const rowsInOrder = (rows: DisplayRow[]) =>
  rows
    .filter((row) => !isCoinDisplayRow(row) || row.totalAmount !== '0')
    .toSorted((a, b) => valueOf(b) - valueOf(a));

/** Sections of the futures account. */
const futuresSections = ({ futuresAccount, prices }: BalanceSectionList): BalanceSection[] =>
  (futuresAccount?.detail ?? [])
    .map(({ type, title, list, count, total_in_usdt }: BalanceGroup) => ({
      key: type,
      title,
      data: combineAccountBalances(prices, list as CoinRow[] | undefined),
      has_more: false,
      count,
      total_in_usdt,
    }))
    .filter(({ data }) => data.length);

/** Calculates the totals of card balances if the server omits them. */
const completeCardRows = (section: BalanceSection, { prices }: BalanceSectionList): BalanceSection =>
  cardGroups.has(section.key)
    ? {
        ...section,
        data: section.data.flatMap((row) => {
          if (!isCoinDisplayRow(row) || row.totalAmount !== undefined) return [row];
          const assets = new SafeDecimal(orNaN(row.free)).plus(orNaN(row.frozen)).toFixed();
          return combineAccountBalances(prices, [{ ...row, assets }]);
        }),
      }
    : section;

/** Sections of all accounts, or only of the futures account on its tab. Some can be empty. Their values add up to the total. */
export const accountsIn = (list: BalanceSectionList, tab: string | null): BalanceSection[] =>
  [...(tab === 'futures' ? [] : list.list), ...futuresSections(list)].map((section) => ({
    ...section,
    data: rowsInOrder(completeCardRows(section, list).data),
  }));

/** `canConvert`: there are small balances to convert. */
export const toItems = (
  sections: BalanceSection[],
  folded: ReadonlySet<string>,
  canConvert: boolean,
): HoldingItem[] =>
  sections
    .filter(({ data }) => data.length)
    .flatMap((section): HoldingItem[] => {
      const isOpen = !folded.has(section.key);
      if (!isOpen) return [{ type: 'header', section, isOpen }];
      return [
        { type: 'header', section, isOpen },
        ...section.data.map((row) => ({ type: 'row' as const, section, row })),
        ...(section.has_more ? [{ type: 'more' as const, section }] : []),
        ...(section.key === MainGroupTypeEnum.spot && canConvert ? [{ type: 'convert' as const }] : []),
      ];
    });

/** Finds coins by name in all sections. */
export const findCoins = (sections: BalanceSection[], word: string): HoldingItem[] => {
  const searchText = word.trim().toLowerCase();
  return sections.flatMap((section) =>
    section.data
      .filter(
        (row) =>
          isCoinDisplayRow(row) &&
          [row.coin, SymbolDataProvider.getCoinDisplay(row.coin), row.full_name].some((name) =>
            name?.toLowerCase().includes(searchText),
          ),
      )
      .map((row) => ({ type: 'row' as const, section, row })),
  );
};
