import { useIsLogin } from '@/account/state/accountHooks';
import type { BotFormProps } from '@/bot/create/BotKind';
import { useFutureGridMoveIndicatorInfo } from '@/bot/futuresGrid/movingRange';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { CateType } from '@/bot/terms';
import { useFormDraft } from '@/component/form/FormScope';
import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { variantOf } from './formVariants';
import { choices, draftOf, fitToPair, type FuturesGridDraft, trendOf } from './futuresDraft';
import { type FuturesGridSettings, modeOf } from './futuresGridRequest';
import { isFullHedge } from './suggestionNames';
import { useShape } from './useShape';

const { long, no_trend } = GridV4FuturesCreatedOrderTrendTab;

/**
 * State of the form for futures grids. It comes in three steps:
 * - `entered`: the values as entered
 * - `draft`: the same, without those that the pair doesn't offer
 * - `grid`: the settings to send. Their price range and leverage (`shape`) are the user's own, or those of a selected suggestion.
 *
 * Two kinds of suggestions differ from regular grids:
 * - "moon": its very wide range always follows the price. Moon grids also have a form of their own.
 * - "fully hedged": the user puts in coins, and the bot sells futures for all of them, so that their value in dollars hardly
 *   changes. It never trades. Only suggested on the tab `hedging` of coin-margined pairs.
 */
export const useFuturesGridSettings = (props: BotFormProps) => {
  const { kind, symbol } = props;
  const { tabs, cateType } = variantOf(props);
  const [entered, setDraft] = useFormDraft(choices, () => draftOf(props));
  const change = (changes: Partial<FuturesGridDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const { realMaxLeverage } = useLeverageConfigRow(symbol.symbol);
  const draft = fitToPair(entered, { tabs, maxLeverage: realMaxLeverage });
  const { tab, isCustom } = draft;
  const trend = trendOf(tab);

  const isDollarMargined = modeOf(symbol) === GridFuturesMode.normal;
  const { isWaiting, ...shapeState } = useShape(draft, {
    botType: kind.type,
    symbol,
    cateType,
    // Includes moon grids among the suggestions.
    hasMoon: isDollarMargined && tab === long,
  });
  const { shape, suggestion } = shapeState;
  const isMoonSelected = suggestion?.risk_type === 'moon';
  const isFullyHedged = isFullHedge(suggestion);

  // For custom ranges, the user switches on whether they follow the price (`draft.isMoving`).
  const hasMovingSwitch = isCustom && isDollarMargined && tab !== no_trend;
  const isMoving = isMoonSelected || (hasMovingSwitch && draft.isMoving);
  const isSignedIn = useIsLogin();
  // The rules by which the range follows the price. The server suggests them.
  const movingQuery = useFutureGridMoveIndicatorInfo(
    { base: symbol.base, quote: symbol.quote, leverage: shape.leverage, trend },
    isSignedIn && isMoving,
  );

  const categoryOfGrid = () => {
    if (isMoonSelected) return CateType.FUTURES_MOON;
    return isFullyHedged ? CateType.FULLY_HEDGING : cateType;
  };
  const { invest, extraMargin, trigger, slippage, takeProfit, stopLoss } = draft;
  const grid: FuturesGridSettings = {
    ...shape,
    invest,
    extraMargin,
    trigger,
    slippage,
    takeProfit,
    stopLoss,
    moving: isMoving ? movingQuery.data : undefined,
    cateType: categoryOfGrid(),
  };
  return {
    /** Directions that the form offers. */
    tabs,
    entered,
    draft,
    change,
    /** Displayed direction. Hedged grids are short. */
    trend,
    grid,
    shapeState,
    /** A suggestion is missing, or the rules of a moving range are loading. */
    isWaiting: isWaiting || movingQuery.isLoading,
    /** The form is for moon grids only. Their range is always a suggested one. */
    isMoonForm: cateType === CateType.FUTURES_MOON,
    isDollarMargined,
    isFullyHedged,
    /** The form has a switch that lets the range follow the price. */
    hasMovingSwitch,
    /** The range will follow the price. */
    isMoving,
    /** The range will follow the price, but the rules for it are loading or have failed to load. */
    areMovingRulesMissing: isMoving && !movingQuery.data,
    refetchMovingRules: movingQuery.refetch,
  };
};
