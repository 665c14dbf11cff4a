import type { ArbitrageRouterName } from '@/base/route/names';
import { StakingModuleTag } from '@/earn/terms';

const { staking, fmFlexible, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

/**
 * Pages of the earn tab in their order, with the kinds of products on each. The names of the pages are part of links and stored
 * values. A kind that is missing here can't be added to `earnKinds`.
 */
export const earnTabPages = {
  fm_arbitrage: [fmFlexible, fixedDeposit],
  arbitrage_v2: [fsArbitrageV2],
  // Empty lists: these pages show no products of `earnKinds`.
  dual_investment: [],
  staking: [staking],
  CARD: [],
} as const satisfies Partial<Record<keyof typeof ArbitrageRouterName | 'CARD', readonly StakingModuleTag[]>>;
export type EarnPageName = keyof typeof earnTabPages;
export type ListedTag = (typeof earnTabPages)[EarnPageName][number];

const isEarnPage = (name: string): name is EarnPageName => Object.hasOwn(earnTabPages, name);
export const earnPageNames = Object.keys(earnTabPages).filter(isEarnPage);

export const tagsOn = (page: EarnPageName): readonly ListedTag[] => earnTabPages[page];

export const pageOf = (tag: ListedTag): EarnPageName =>
  earnPageNames.find((page) => tagsOn(page).includes(tag)) ?? 'fm_arbitrage';
