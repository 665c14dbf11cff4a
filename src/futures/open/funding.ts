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
import { bonusKey, INVEST_COIN, useBonusesFor } from '@/rewards/bonuses/bonuses';

/**
 * Source of the investment: the user's own balance, a bonus, or a prop-trading stage, in which the user trades with funds of the
 * exchange. `kind`: the stage uses the demo currency or real money. `left`: remaining funds of the stage.
 */
export type Funding =
  | { source: 'own' }
  | { source: 'bonus'; id: string; amount: string }
  | { source: 'stage'; kind: MultiRichOrderType; left: string };

export const own = { source: 'own' } as const satisfies Funding;

/** Identifies a funding while its amounts change. */
export const keyOfFunding = (funding: Funding): string =>
  funding.source === 'bonus' ? funding.id : funding.source;

/** Pair to show if the current one can't be traded with this funding. */
export const pairForFunding = (funding: Funding): string =>
  funding.source === 'stage' && funding.kind === MultiRichOrderType.mock
    ? `BTC.PERP/${VIRTUAL_CURRENCY}`
    : defaultFutureSymbol.symbol;

/** Whether a pair can be traded with this funding. */
export const isFundingFor = (funding: Funding, symbol: Partial<ExchangeSymbol>): boolean => {
  if (funding.source === 'bonus') return symbol.quote === INVEST_COIN;
  // The tags of the default pair are unknown until the catalogue is loaded.
  if (funding.source === 'own' || symbol.symbol === pairForFunding(funding)) return true;
  return MultiRichUtils.isValidSymbol(symbol, funding.kind);
};

const maxBonusLeverage = 15;

/** Maximum leverage with this funding. `max`: the limit of the pair. */
export const maxLeverageWith = ({ source }: Funding, max: number): number =>
  source === 'bonus' ? Math.min(maxBonusLeverage, max) : max;

/** Fields of the opening request. */
export const fundingFields = (funding: Funding): { bonus_id?: string; investment_from?: string } => {
  if (funding.source === 'bonus') return { bonus_id: funding.id };
  if (funding.source === 'own') return {};
  const { FUTURES_LITE_PROP_TRADING_REAL: real, FUTURES_LITE_PROP_TRADING_VIRTUAL: virtual } =
    OneClickTerms.InvestmentFrom;
  return { investment_from: funding.kind === MultiRichOrderType.real ? real : virtual };
};

/** Id of the bonus for the next position. A bonus can be used once. */
const chosenBonus = createLiveValue<string | undefined>(undefined);
const useChosenBonus = chosenBonus.use;
userChange$.subscribe(() => chosenBonus.set(undefined));

/** Selects the funding for new positions. Prop trading stays selected after a restart, as a stage lasts for weeks. */
export const chooseFunding = (funding: Funding) => {
  SetAppPreferences('isPropTrading', funding.source === 'stage');
  chosenBonus.set(funding.source === 'bonus' ? funding.id : undefined);
};

/** Key of the selected funding. */
const useChosenKey = (): string => {
  const bonus = useChosenBonus();
  return useAppPreferences('isPropTrading') ? 'stage' : (bonus ?? keyOfFunding(own));
};

/** Called after a position was opened with a bonus or a stage. Deselects the bonus, which can be used once. */
export const refreshFundings = () => {
  chosenBonus.set(undefined);
  void queries.refresh(bonusKey);
  void queries.refresh(propTradingStage.key);
};

/** Type of the user's prop-trading stage. Undefined without one. */
export const usePropTradingType = (isActive: boolean): MultiRichOrderType | undefined => {
  const type = useQuery({ ...propTradingStage, enabled: isActive }).data?.type;
  return MultiRichUtils.isMultiRichType(type) ? type : undefined;
};

/**
 * The user's prop-trading stage with its remaining funds, which include its profit but not open investments. Empty without a
 * stage, undefined while loading.
 */
const useStage = (isActive: boolean): Funding[] | undefined => {
  const { data } = useQuery({
    ...propTradingStage,
    enabled: isActive,
    refetchInterval: 10_000,
  });
  const isStage = MultiRichUtils.isMultiRichType(data?.type);
  const orders = useActiveOrderList(undefined, isActive && isStage);
  if (!data || (isStage && !orders)) return undefined;
  if (!orders || !MultiRichUtils.isMultiRichType(data.type)) return [];
  const investedFunds = orders
    .filter(({ investment_from }) => MultiRichUtils.isRichOrder(investment_from))
    .reduce((sum, { quote_invest }) => sum.plus(orNaN(quote_invest)), new SafeDecimal(0));
  // A new stage has no profit yet.
  const remainingFunds = new SafeDecimal(orNaN(data.funds)).plus(data.profit ?? 0).minus(investedFunds);
  return [{ source: 'stage', kind: data.type, left: SafeDecimal.max(0, remainingFunds).toFixed() }];
};

/**
 * Available fundings, and the one for the next position of a pair. If the selected one can't be used for this pair, `funding` is
 * the user's own balance and `excluded` the selected one, so that the form can point it out. Loads nothing unless `isActive`.
 */
export const useFunding = (symbol: ExchangeSymbol, isActive: boolean) => {
  // `futures_lite`: bonuses for one-click positions.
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
  const selectedFunding = offered.find((funding) => keyOfFunding(funding) === key);
  const requestedFunding = selectedFunding ?? own;
  const isKnown = selectedFunding !== undefined || (key === 'stage' ? stage : bonuses) !== undefined;
  const isUsable = isFundingFor(requestedFunding, symbol);
  return {
    funding: isUsable ? requestedFunding : own,
    excluded: isUsable ? undefined : requestedFunding,
    /** The selected bonus or stage has expired. */
    hasEnded: isKnown && !selectedFunding,
    /** False while the selected bonus or stage is loading. Until then, `funding` is the user's own balance. */
    isKnown,
    offered,
    /** While false, bonuses are missing in `offered`. */
    areBonusesKnown: bonuses !== undefined,
  };
};
