import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type BalanceGroup,
  cardGroups,
  type CoinRow,
  MainGroupTypeEnum,
} from '@/wallet/balances/balanceRecords';
import {
  balanceValueOf,
  combineAccountBalances,
  type DisplayRow,
  isCoinDisplayRow,
} from '@/wallet/balances/displayRows';
import type { BalanceSection, BalanceSectionList } from '@/wallet/balances/sections';

// Creates the list of the assets page: the user's coins, bots and earn products, in one section for each group of balances.

/** Items of the list. `more` opens all rows of a section, `convert` converts small balances into USDT. */
export type HoldingItem =
  | { type: 'header'; section: BalanceSection; isOpen: boolean }
  | { type: 'row'; section: BalanceSection; row: DisplayRow }
  | { type: 'more'; section: BalanceSection }
  | { type: 'convert' };

/** Identifies a row within its section: by the coin, or by the id of the bot or earn product in which the money is invested. */
export const keyOfRow = (row: DisplayRow) => (isCoinDisplayRow(row) ? row.coin : String(row.hm_order_id));

const valueOf = (row: DisplayRow) =>
  Number((isCoinDisplayRow(row) ? balanceValueOf(row) : row.totalValue) ?? 0);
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

/**
 * Calculates the totals of card balances if the server omits them. A total (`assets`) is the free and the frozen amount. The value
 * of a row depends on it, so `combineAccountBalances` creates the row again.
 */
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

/**
 * Sections for the selected account tab: only those of the futures account if `tab` is "futures", otherwise those of all accounts.
 * Sections can be empty.
 */
export const sectionsOfTab = (balances: BalanceSectionList, tab: string | null): BalanceSection[] => {
  const otherSections = tab === 'futures' ? [] : balances.list;
  return [...otherSections, ...futuresSections(balances)].map((section) => ({
    ...section,
    data: rowsInOrder(completeCardRows(section, balances).data),
  }));
};

/** Lists the sections with their rows. Folded sections only have a header. `canConvert`: there are small balances to convert. */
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
