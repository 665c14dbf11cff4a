import { createLiveValue } from '@/base/store/liveValue';
import { useActiveOrderList } from '@/futures/oneClick/orderLists';
import { MultiRichOrderType, MultiRichUtils } from '@/futures/propTrading/multiRich';
import { propTradingStage } from '@/futures/propTrading/propTradingStage';
import { OneClickTerms } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { defaultFutureSymbol } from '@/market/selection/defaultSymbols';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { userChange$ } from '@/network/user/userChange';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { bonusKey, useBonusesFor } from '@/rewards/bonuses/bonuses';

/** Whose money opens a position: the user's own, a bonus, or the funds of a prop-trading stage. */
export type Funding =
  | { source: 'own' }
  | { source: 'bonus'; id: string; amount: string }
  | { source: 'stage'; kind: MultiRichOrderType; left: string };

export const own = { source: 'own' } as const satisfies Funding;

/** By which a choice is known again while its figures change. */
export const keyOfFunding = (funding: Funding): string =>
  funding.source === 'bonus' ? funding.id : funding.source;

/** Whether a pair can be traded with that money. */
export const isFundingFor = (funding: Funding, symbol: Partial<ExchangeSymbol>): boolean => {
  if (funding.source === 'bonus') return symbol.quote === 'USDT';
  return funding.source === 'own' || MultiRichUtils.isValidSymbol(symbol, funding.kind);
};

const mostWithBonus = 15;

/** The highest leverage that a position may have with that money, of what its pair allows. */
export const mostLeverageWith = ({ source }: Funding, max: number): number =>
  source === 'bonus' ? Math.min(mostWithBonus, max) : max;

/** The pair to go to where the shown one can't be traded like that. */
export const pairForFunding = (funding: Funding): string =>
  funding.source === 'stage' && funding.kind === MultiRichOrderType.mock
    ? `BTC.PERP/${VIRTUAL_CURRENCY}`
    : defaultFutureSymbol.symbol;

/** How a request names it. */
export const fundingFields = (funding: Funding): { bonus_id?: string; investment_from?: string } => {
  if (funding.source === 'bonus') return { bonus_id: funding.id };
  if (funding.source === 'own') return {};
  const { FUTURES_LITE_PROP_TRADING_REAL: real, FUTURES_LITE_PROP_TRADING_VIRTUAL: virtual } =
    OneClickTerms.InvestmentFrom;
  return { investment_from: funding.kind === MultiRichOrderType.real ? real : virtual };
};

/** The id of the bonus that pays for the next position. It pays once. */
const chosenBonus = createLiveValue<string | undefined>(undefined);
const useChosenBonus = chosenBonus.use;
userChange$.subscribe(() => chosenBonus.set(undefined));

/** What pays from now on. A stage lasts for weeks, and so does its choice: the phone keeps it. */
export const chooseFunding = (funding: Funding) => {
  SetAppPreferences('isPropTrading', funding.source === 'stage');
  chosenBonus.set(funding.source === 'bonus' ? funding.id : undefined);
};

/** The key of what the user has chosen: a stage, or else a bonus, or else their own money. */
const useChosenKey = (): string => {
  const bonus = useChosenBonus();
  return useAppPreferences('isPropTrading') ? 'stage' : (bonus ?? keyOfFunding(own));
};

/** After a position that a bonus or a stage has paid: what is left of them is asked for. */
export const refreshFundings = () => {
  chosenBonus.set(undefined);
  void queries.refresh(bonusKey);
  void queries.refresh(propTradingStage.key);
};

/** For what money the user trades for the exchange now; nothing where they don't. */
export const useStageKind = (isActive: boolean): MultiRichOrderType | undefined => {
  const type = useQuery({ ...propTradingStage, enabled: isActive }).data?.type;
  return MultiRichUtils.isMultiRichType(type) ? type : undefined;
};

/** What is left of a stage's funds: with its result, less what is invested. Nothing until that is known. */
const useStage = (isActive: boolean): Funding[] | undefined => {
  const { data } = useQuery({
    ...propTradingStage,
    enabled: isActive,
    pollEvery: 10_000,
  });
  const isStage = MultiRichUtils.isMultiRichType(data?.type);
  const orders = useActiveOrderList(undefined, isActive && isStage);
  if (!data || (isStage && !orders)) return undefined;
  if (!orders || !MultiRichUtils.isMultiRichType(data.type)) return [];
  const used = orders
    .filter(({ investment_from }) => MultiRichUtils.isRichOrder(investment_from))
    .reduce((sum, { quote_invest }) => sum.plus(orNaN(quote_invest)), new SafeDecimal(0));
  // A stage that has just begun has no result yet.
  const left = new SafeDecimal(orNaN(data.funds)).plus(data.profit ?? 0).minus(used);
  return [{ source: 'stage', kind: data.type, left: SafeDecimal.max(0, left).toFixed() }];
};

/**
 * What the user can pay with, and what a pair's next position is paid with: their own money unless they say else. What they
 * have chosen may not pay for this pair; nothing else does so in its place without a word.
 */
export const usePayer = (symbol: ExchangeSymbol, isActive: boolean) => {
  const { bonuses } = useBonusesFor('futures_lite', isActive);
  const stage = useStage(isActive);
  const offered: Funding[] = [
    own,
    ...(bonuses ?? []).map(({ bonus_id, bonus_amount }) => ({
      source: 'bonus' as const,
      id: bonus_id,
      amount: bonus_amount,
    })),
    ...(stage ?? []),
  ];
  const key = useChosenKey();
  const found = offered.find((one) => keyOfFunding(one) === key);
  const choice = found ?? own;
  const isKnown = found !== undefined || (key === 'stage' ? stage : bonuses) !== undefined;
  const isFitting = isFundingFor(choice, symbol);
  return {
    funding: isFitting ? choice : own,
    excluded: isFitting ? undefined : choice,
    /** What was to pay is over: a stage, or the time of a bonus. */
    hasEnded: isKnown && !found,
    isKnown,
    offered,
    /** Until then, `offered` lacks them. */
    areBonusesKnown: bonuses !== undefined,
  };
};
