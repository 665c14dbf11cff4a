/*
 * Defines the filters for trades and turns a selection into request parameters. The category
 * becomes wallet tags through `tagsIn`, while side and minimum value become a `TradeFilter`
 * through `tradeFilterIn`. Both resolve options with `selectedOptionOf`, so missing or unknown
 * ones fall back to "all".
 */
import { stringEnum } from '@/network/stringEnum';
import type { DegenTag } from '@/onchain/records/traders';
import type { TradeFilter } from '@/onchain/service/marketRequests';
import { all, type ListFilter, type SelectedFilters, selectedOptionOf } from './listFilters';

/** Categories of traders: `kol` are well-known people and funds, `smartMoney` are wallets that have traded well so far. */
export const FilterListType = stringEnum('all', 'kol', 'smartMoney');
/**
 * A new category also needs a choice in `listType` and its tags in `convertDegenListType`.
 */
export type FilterListType = keyof typeof FilterListType;

const listType: ListFilter<FilterListType> = {
  key: 'listType',
  title: 'onchain_filter_who',
  choices: [
    { key: 'all', title: 'trade_wallet_degen_tab_filter_all' },
    { key: 'kol', title: 'trade_wallet_degen_tab_kol_vc' },
    { key: 'smartMoney', title: 'trade_wallet_degen_tab_smart_degen' },
  ],
  defaultKey: all,
};

const side: ListFilter<'all' | 'buy' | 'sell'> = {
  key: 'side',
  title: 'onchain_filter_side',
  choices: [
    { key: 'all', title: 'trade_wallet_degen_tab_filter_all' },
    { key: 'buy', title: 'trade_wallet_degen_tab_filter_buy' },
    { key: 'sell', title: 'trade_wallet_degen_tab_filter_sell' },
  ],
  defaultKey: all,
};

/** Minimum value of a trade, in dollars. */
const cost: ListFilter<'all' | '1000' | '5000'> = {
  key: 'cost',
  title: 'onchain_filter_size',
  choices: [
    { key: 'all', title: 'trade_wallet_degen_tab_filter_all' },
    { key: '1000', title: 'trade_wallet_degen_tab_filter_over_1k' },
    { key: '5000', title: 'trade_wallet_degen_tab_filter_over_5k' },
  ],
  defaultKey: all,
};

/** Wallet tags of a category. */
export const convertDegenListType = (type: FilterListType): readonly DegenTag[] =>
  ({
    all: ['kol', 'vc', 'smart_degen'] as const,
    kol: ['kol', 'vc'] as const,
    smartMoney: ['smart_degen'] as const,
  })[type];

/** Filters for trades of followed wallets, which need no category. */
export const followedTradeFilters = [side, cost];
/**
 * The category comes first, followed by the same `side` and `cost` objects. `tradeFilterIn`
 * therefore works with a selection from either list.
 */
export const tradeFilters = [listType, ...followedTradeFilters];

/**
 * An empty selection gives the tags of all categories, never an empty list.
 */
export const tagsIn = (selectedFilters: SelectedFilters): readonly DegenTag[] =>
  convertDegenListType(selectedOptionOf(listType, selectedFilters));

/**
 * Reads only side and cost; the category has no effect here.
 */
export const tradeFilterIn = (selectedFilters: SelectedFilters): TradeFilter => {
  const [selectedSide, minCost] = [
    selectedOptionOf(side, selectedFilters),
    selectedOptionOf(cost, selectedFilters),
  ];
  // "all" is expressed by leaving the field out. For example, a side of "buy" with a cost of "all"
  // gives `{ side: 'buy' }`. The cost stays a string.
  return {
    ...(selectedSide !== all && { side: selectedSide }),
    ...(minCost !== all && { cost: minCost }),
  };
};
