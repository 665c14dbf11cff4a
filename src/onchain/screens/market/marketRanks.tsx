/*
 * Builds the list component behind each market tab from a description of its rows, filters, query
 * and columns. `rankList` turns such a `Rank` into a component: the selected filters come in as
 * `chosen` and lead through `queryFor` to the request, and through `columnsOf` to the context for
 * the token rows. The filter header and the button of an empty list both report a new selection
 * through `onChoose`. No selection is stored here, so the caller has to pass it back in as
 * `chosen`. `marketRanks` assigns the finished components to the tabs.
 */
import type { ComponentType } from 'react';
import { usePageFocused } from '@/base/activity/usePageActive';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useUnpagedList } from '@/component/list/useUnpagedList';
import type { ServerQuery } from '@/network/query/cache';
import type { RankedToken } from '@/onchain/records/rankedTokens';
import type { Trader } from '@/onchain/records/traders';
import { WalletAccountService } from '@/onchain/requests';
import type { MarketPageTabName } from '@/onchain/routes';
import { type ListFilter, type SelectedFilters, selectedOptionOf } from '@/onchain/screens/lists/listFilters';
import { type ListKind, WalletList } from '@/onchain/screens/lists/WalletList';
import { MarketFilterHeader } from './MarketFilterHeader';
import {
  age,
  buyPeriod,
  changePeriod,
  columnsFor,
  maxAgeOf,
  sortDirection,
  sorting,
  traderPeriod,
  trendPeriod,
} from './rankFilters';
import { SmartMoneySigns } from './SmartMoneyHints';
import { type RankColumns, RankColumnsContext, TopCoinItem } from './TopCoinItem';
import { TopWalletItem, TraderPeriodContext } from './TopWalletItem';

/** Milliseconds between updates of a visible token ranking. Rankings of traders aren't updated. */
const pollInterval = 12_000;

/**
 * The address serves as the key because a token changes its position between updates, and several
 * tokens can share a symbol.
 */
const tokens: ListKind<RankedToken> = {
  keyOf: ({ token_address }) => token_address,
  Row: ({ item }) => <TopCoinItem token={item} />,
  rowHeight: 95,
};
/**
 * Unlike the token rows, these need the period from `TraderPeriodContext`, which `Traders`
 * provides.
 */
const traders: ListKind<Trader> = {
  keyOf: ({ wallet_address }) => wallet_address,
  Row: ({ item }) => <TopWalletItem wallet={item} />,
  rowHeight: 113,
};

interface RankListProps {
  /** Selected options of the filters. */
  chosen: SelectedFilters;
  /**
   * Gets the complete selection, not just the changed filter: the button of an empty list passes
   * `broadest.chosen`, which drops all other choices.
   */
  onChoose: (selectedFilters: SelectedFilters) => void;
}

/**
 * `Item` ties the query to the rows, so that a query for traders can't be combined with rows for
 * tokens.
 */
interface Rank<Item> {
  kind: ListKind<Item>;
  filters: readonly ListFilter[];
  /**
   * Called on each render of the list, so it should do no more than describe the request.
   */
  queryFor: (selectedFilters: SelectedFilters) => ServerQuery<readonly Item[]>;
  /** Which figures the rows of tokens show, such as the price change of the selected period. Rows of traders don't need it. */
  columnsOf?: (selectedFilters: SelectedFilters) => RankColumns;
  refetchInterval?: number;
  /** Filters with the most results, suggested by a button if the list is empty. */
  broadest?: { chosen: SelectedFilters; title: PlainMessageId };
}

/** Without selected options, all filters have their defaults. */
const unfiltered = { chosen: {}, title: 'onchain_rank_show_all' } as const;

/** Creates the list of a tab: a ranking with its filters above it. */
const rankList = <Item,>({
  kind,
  filters,
  queryFor,
  columnsOf,
  refetchInterval,
  broadest = unfiltered,
}: Rank<Item>) =>
  function RankList({ chosen: selectedFilters, onChoose }: RankListProps) {
    const st = useStr();
    // Stops updates while another page covers this one.
    const enabled = usePageFocused();
    // The query follows from the selection, so another filter option leads to another request
    // without any further step.
    const list = useUnpagedList(queryFor(selectedFilters), { enabled, refetchInterval });
    // Compares the options in effect rather than the stored ones, so an untouched filter equals
    // one that was set to its default by hand. For `smartBuys`, the default '15m' differs from the
    // broadest '24h', and the button is offered; with '24h' selected it would change nothing and
    // is left out.
    const hasBroader = filters.some(
      (filter) => selectedOptionOf(filter, selectedFilters) !== selectedOptionOf(filter, broadest.chosen),
    );
    // The fallback columns are for rankings without `columnsOf`, which also go without
    // `SmartMoneySigns`.
    return (
      // Rows of traders ignore it.
      <RankColumnsContext value={columnsOf?.(selectedFilters) ?? columnsFor('24h')}>
        <WalletList
          kind={kind}
          list={list}
          header={
            <>
              <MarketFilterHeader filters={filters} chosen={selectedFilters} onChoose={onChoose} />
              {columnsOf && <SmartMoneySigns />}
            </>
          }
          {...(hasBroader && {
            emptyState: {
              text: st('onchain_search_none'),
              buttonText: st(broadest.title),
              onPress: () => onChoose(broadest.chosen),
            },
          })}
        />
      </RankColumnsContext>
    );
  };

/** Tokens by price change. */
const byChange = (order: 'asc' | 'desc') =>
  rankList({
    kind: tokens,
    filters: [changePeriod, age],
    // The sort key is fixed to the price change, so these tabs have no sorting filter; `order`
    // alone makes the difference between rising and falling tokens.
    queryFor: (selectedFilters) =>
      WalletAccountService.getHotTrendList(
        selectedOptionOf(changePeriod, selectedFilters),
        'change',
        order,
        maxAgeOf(selectedFilters),
      ),
    // Without a sort key, the figure beside the change is the volume. The period '24h' thus gives
    // `price_24h` and `volume`.
    columnsOf: (selectedFilters) => columnsFor(selectedOptionOf(changePeriod, selectedFilters)),
    refetchInterval: pollInterval,
  });

/**
 * `broadest` is left out, so the button of an empty list returns to the default period of seven
 * days. It appears only if another period is selected.
 */
const TraderList = rankList({
  kind: traders,
  filters: [traderPeriod],
  queryFor: (selectedFilters) =>
    WalletAccountService.getTopWalletList(selectedOptionOf(traderPeriod, selectedFilters)),
});
/**
 * Reads the period from the same selection that `TraderList` sends to the server, so that the
 * title in the rows matches the figures.
 */
const Traders = (props: RankListProps) => {
  const period = selectedOptionOf(traderPeriod, props.chosen);
  // Selecting '30d' finds 'word_30_days'. The fallback is the title of the default period, as
  // `find` can return undefined.
  const title = traderPeriod.choices.find(({ key }) => key === period)?.title ?? 'word_7_days';
  return (
    <TraderPeriodContext value={title}>
      <TraderList {...props} />
    </TraderPeriodContext>
  );
};

/** Tabs of the market, each with its own filters. */
export const marketRanks: Record<
  MarketPageTabName,
  { title: PlainMessageId; List: ComponentType<RankListProps> }
> = {
  hotTrendRecommend: {
    title: 'onchain_market_hot',
    List: rankList({
      kind: tokens,
      filters: [trendPeriod, sorting, sortDirection, age],
      // With nothing selected, this asks for '1h', 'smartmoney' and 'desc' without a maximum age,
      // because `maxAgeOf` turns the option for all ages into undefined.
      queryFor: (selectedFilters) =>
        WalletAccountService.getHotTrendList(
          selectedOptionOf(trendPeriod, selectedFilters),
          selectedOptionOf(sorting, selectedFilters),
          selectedOptionOf(sortDirection, selectedFilters),
          maxAgeOf(selectedFilters),
        ),
      // Needs the sort key as well, so that rows show the value they are sorted by. The period
      // '5m' sorted by 'liquidity' shows the liquidity, and the change within one hour with the
      // title of that period.
      columnsOf: (selectedFilters) =>
        columnsFor(
          selectedOptionOf(trendPeriod, selectedFilters),
          selectedOptionOf(sorting, selectedFilters),
        ),
      refetchInterval: pollInterval,
    }),
  },
  increaseTrendRecommend: { title: 'onchain_market_up', List: byChange('desc') },
  decreaseTrendRecommend: { title: 'onchain_market_down', List: byChange('asc') },
  smartBuys: {
    title: 'onchain_market_smart',
    List: rankList({
      kind: tokens,
      filters: [buyPeriod],
      // There may be no results within minutes.
      broadest: { chosen: { period: '24h' }, title: 'onchain_smart_longer' },
      queryFor: (selectedFilters) =>
        WalletAccountService.getDegenBuyList(selectedOptionOf(buyPeriod, selectedFilters)),
      // Has no sorting filter, so the figure is the volume. For the default '15m', rows show the
      // change within one hour.
      columnsOf: (selectedFilters) => columnsFor(selectedOptionOf(buyPeriod, selectedFilters)),
      refetchInterval: pollInterval,
    }),
  },
  topWallets: { title: 'onchain_people', List: Traders },
};
