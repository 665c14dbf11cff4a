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

/** Type of a prop-trading stage ("multi rich" in names). Undefined without one, as the server then returns a record without data. */
const stageTypeOf = (stage?: { type?: string }): MultiRichOrderType | undefined =>
  MultiRichUtils.isMultiRichType(stage?.type) ? stage.type : undefined;

/** Type of the user's prop-trading stage. Undefined without one. */
export const usePropTradingType = (isActive: boolean): MultiRichOrderType | undefined =>
  stageTypeOf(useQuery({ ...propTradingStage, enabled: isActive }).data);

/**
 * The user's prop-trading stage as a source, with its remaining funds: they include its profit, but not open investments. Empty
 * without a stage, undefined while loading.
 */
const useStageSources = (isActive: boolean): InvestmentSource[] | undefined => {
  const { data: stage } = useQuery({
    ...propTradingStage,
    enabled: isActive,
    refetchInterval: 10_000,
  });
  const stageType = stageTypeOf(stage);
  const orders = useActiveOrderList(undefined, isActive && stageType !== undefined);
  if (!stage) return undefined;
  if (!stageType) return [];
  if (!orders) return undefined;
  const investedFunds = orders
    .filter(({ investment_from }) => MultiRichUtils.isRichOrder(investment_from))
    .reduce((sum, { quote_invest }) => sum.plus(orNaN(quote_invest)), new SafeDecimal(0));
  // A new stage has no profit yet.
  const remainingFunds = new SafeDecimal(orNaN(stage.funds)).plus(stage.profit ?? 0).minus(investedFunds);
  return [{ type: 'propTrading', kind: stageType, left: SafeDecimal.max(0, remainingFunds).toFixed() }];
};

/** Returns the sources that the user can select, and the one for the next position of a pair. Loads nothing unless `isActive`. */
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
  const loadedSources = key === 'propTrading' ? stageSources : bonuses;
  const isSourceKnown = selectedSource !== undefined || loadedSources !== undefined;
  const isExcluded = selectedSource !== undefined && !canPayFor(selectedSource, symbol);
  return {
    /** The selected source. In the three cases below, it is the user's own balance instead. */
    source: selectedSource && !isExcluded ? selectedSource : ownBalance,
    /** False while the selected source is loading. */
    isSourceKnown,
    /** The selected bonus or stage doesn't exist any more. */
    hasSourceExpired: isSourceKnown && !selectedSource,
    /** The selected source, if it can't be used for this pair. */
    excludedSource: isExcluded ? selectedSource : undefined,
    offered,
    /** While false, bonuses are missing in `offered`. */
    areBonusesKnown: bonuses !== undefined,
  };
};
