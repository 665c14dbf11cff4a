import type { ArbitrageRouterName } from '@/base/route/names';
import { StakingModuleTag } from '@/earn/terms';

const { staking, fmFlexible, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

/**
 * The order in which earn products are listed, wherever they are: the pages of the earn tab, the plainest first, by the names
 * under which links and the phone keep them, and the kinds of products on each. `earnKinds` takes no kind that is missing here.
 */
export const earnOrder = {
  fm_arbitrage: [fmFlexible, fixedDeposit],
  arbitrage_v2: [fsArbitrageV2],
  dual_investment: [],
  staking: [staking],
  CARD: [],
} as const satisfies Partial<Record<keyof typeof ArbitrageRouterName | 'CARD', readonly StakingModuleTag[]>>;
export type EarnPageName = keyof typeof earnOrder;
export type ListedTag = (typeof earnOrder)[EarnPageName][number];

const isEarnPage = (name: string): name is EarnPageName => Object.hasOwn(earnOrder, name);
export const earnPageNames = Object.keys(earnOrder).filter(isEarnPage);

/** The kinds of products on a page. */
export const tagsOn = (page: EarnPageName): readonly ListedTag[] => earnOrder[page];

/** The page on which a kind is listed. */
export const pageOf = (tag: ListedTag): EarnPageName =>
  earnPageNames.find((page) => tagsOn(page).includes(tag)) ?? 'fm_arbitrage';
