import { createLiveValue } from '@/base/store/liveValue';
import { useActiveOrderList } from '@/futures/oneClick/orderLists';
import { MultiRichOrderType, MultiRichUtils } from '@/futures/propTrading/multiRich';
import { propTradingStage } from '@/futures/propTrading/propTradingStage';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { userChange$ } from '@/network/user/userChange';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { bonusKey, useBonusesFor } from '@/rewards/bonuses/bonuses';
import { type InvestmentSource, ownBalance, keyOfSource, canPayFor } from './investmentSource';

// One-click positions can be paid for by the user's own balance, a bonus, or prop trading. In prop trading, users trade with funds
// of the exchange, in two stages: first in a demo currency, then with real money.

/** Id of the bonus for the next position. A bonus can be used once. */
const chosenBonus = createLiveValue<string | undefined>(undefined);
const useChosenBonus = chosenBonus.use;
userChange$.subscribe(() => chosenBonus.set(undefined));

/** Selects the source for new positions. Prop trading stays selected after a restart, as a stage lasts for weeks. */
export const selectInvestmentSource = (source: InvestmentSource) => {
  SetAppPreferences('isPropTrading', source.type === 'propTrading');
  chosenBonus.set(source.type === 'bonus' ? source.id : undefined);
};

/** Key of the selected source. */
const useChosenKey = (): string => {
  const bonus = useChosenBonus();
  return useAppPreferences('isPropTrading') ? 'propTrading' : (bonus ?? keyOfSource(ownBalance));
};

/** Called after a position was opened with a bonus or a stage. Deselects the bonus, which can be used once. */
export const refreshInvestmentSources = () => {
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
 * The user's prop-trading stage as a source, with its remaining funds: they include its profit, but not open investments. Empty
 * without a stage, undefined while loading.
 */
const useStageSources = (isActive: boolean): InvestmentSource[] | undefined => {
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
  return [{ type: 'propTrading', kind: data.type, left: SafeDecimal.max(0, remainingFunds).toFixed() }];
};

/**
 * Returns the available sources (`offered`), and the one for the next position of a pair (`source`). That is the one that the user
 * has selected. In three cases, it is the user's own balance instead:
 * - The selected bonus or stage is still loading: `isKnown` is false.
 * - It has expired: `hasEnded` is true.
 * - It can't be used for this pair: `excluded` is the selected source, so that the form can point it out.
 *
 * Loads nothing unless `isActive`.
 */
export const useInvestmentSource = (symbol: ExchangeSymbol, isActive = true) => {
  // `futures_lite`: bonuses for one-click positions.
  const { bonuses } = useBonusesFor('futures_lite', isActive);
  const stageSources = useStageSources(isActive);
  const offered: InvestmentSource[] = [
    ownBalance,
    ...(bonuses ?? []).map(({ bonus_id, bonus_amount }) => ({
      type: 'bonus' as const,
      id: bonus_id,
      amount: bonus_amount,
    })),
    ...(stageSources ?? []),
  ];
  const chosenKey = useChosenKey();
  // While inactive, bonuses and stages aren't loaded, so only the user's own balance can be used.
  const key = isActive ? chosenKey : keyOfSource(ownBalance);
  const selectedSource = offered.find((source) => keyOfSource(source) === key);
  const requestedSource = selectedSource ?? ownBalance;
  const loadedSources = key === 'propTrading' ? stageSources : bonuses;
  const isKnown = selectedSource !== undefined || loadedSources !== undefined;
  const isUsable = canPayFor(requestedSource, symbol);
  return {
    source: isUsable ? requestedSource : ownBalance,
    excluded: isUsable ? undefined : requestedSource,
    hasEnded: isKnown && !selectedSource,
    isKnown,
    offered,
    /** While false, bonuses are missing in `offered`. */
    areBonusesKnown: bonuses !== undefined,
  };
};
